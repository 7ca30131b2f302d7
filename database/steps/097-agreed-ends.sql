-- The end of a demo that was agreed, and isn't a week after its delivery
alter table DEN_MAIN add HIKIAGE_YAKUSOKU_DAY date;
