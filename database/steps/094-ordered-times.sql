-- The time at which the goods are to be delivered is on an order sheet, too: the next is a change of it.
alter table HAXTUTIXYUSYO add NOHIN_TIME varchar(20);
