-- Pickups that were done late
create or alter view HIKIAGE_TYOUKA as select * from HIKIAGE_DATA where TIXYOUKA_F = 5;
