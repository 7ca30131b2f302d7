-- Pickups that are done. Nearly all are: the index of those that wait is no help.
create or alter view HIKIAGE_ZUMI as select * from HIKIAGE_DATA where HIKI_F + 0 = 2;
