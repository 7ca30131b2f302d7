-- Pickups that are planned
create or alter view HIKIAGE_MATI as select * from HIKIAGE_DATA where HIKI_F = 1;
