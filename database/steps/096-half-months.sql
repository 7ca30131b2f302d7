-- Half a month that was chosen is kept for its month, though the rental moves into another and back.
alter table DEN_MAIN add HANTUKI_DAY date;
