-- A first inspection goes with the goods that it was planned for: their vouchers name it.
alter table DEN_MAIN add TENKEN_NO bigint;
