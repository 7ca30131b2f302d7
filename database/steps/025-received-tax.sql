-- What a supplier delivered has its own rate of tax, as it has its own class.
alter table KAIGAKE_URIAGE_MASTER add ZEIRITU2 numeric(18,4);
