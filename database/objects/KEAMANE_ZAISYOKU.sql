-- The care managers who have not retired
create or alter view KEAMANE_ZAISYOKU as select * from KEAMANETABLE where TAISYA_F = 1;
