-- On which day and from which account the bank was asked to draw a bill: the card may say otherwise by now.
alter table RIYOU_SEIKYUWORK add HIKIOTOSI_SAKI varchar(240);
