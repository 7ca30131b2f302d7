-- An order sheet says who brings the goods, too: where that changes, the next is a change of it.
alter table HAXTUTIXYUSYO add HAISOU_F bigint;
