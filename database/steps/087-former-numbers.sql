-- What waits on a voucher of its own was ordered under another number: its supplier knows it by that one.
alter table HAXTUTIXYUSYO add MOTO_DEN_NO bigint;
