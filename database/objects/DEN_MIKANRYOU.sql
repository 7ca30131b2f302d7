-- Vouchers that are not yet completed
create or alter view DEN_MIKANRYOU as select * from DEN_MAIN where KANRIXYOU_F = 1;
