-- A black voucher's line corrects one that was bought before. (A contract copies whole lines.)
alter table DEN_SUB add MOTO_SUB_NO bigint;
alter table DEN_SUB_KEIYAKU add MOTO_SUB_NO bigint;
