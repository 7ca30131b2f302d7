-- Vouchers that are completed
create or alter view DEN_KANRYOU as select * from DEN_MAIN where KANRIXYOU_F = 2;
