-- Purchases that are owed. Nearly all are: the index of those that wait is no help.
create or alter view SIIRE_KENSYU_ZUMI as select * from KAIGAKE_URIAGE_MASTER where KAKUNIN_F + 0 = 2;
