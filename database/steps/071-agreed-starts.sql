-- The day from which a line is rented, where that is not the day of its delivery
alter table DEN_SUB add KAISI_YAKUSOKU_DAY date;
alter table DEN_SUB_KEIYAKU add KAISI_YAKUSOKU_DAY date;
-- and that of the first plan, since a move of its delivery has changed it.
alter table DEN_SUB add KAISI_YOTEI_DAY date;
alter table DEN_SUB_KEIYAKU add KAISI_YOTEI_DAY date;
