-- New purchases that wait for their inspection
create or alter view SIIRE_KENSYU_MATI as select * from KAIGAKE_URIAGE_MASTER where KAKUNIN_F = 1 and K_F = 1;
