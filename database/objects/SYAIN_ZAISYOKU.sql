-- The staff who are employed
create or alter view SYAIN_ZAISYOKU as select * from SYAIN where TAISYA_F = 1;
