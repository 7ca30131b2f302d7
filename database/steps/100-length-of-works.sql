-- How long works take is kept, wherever their items are moved.
alter table DEN_MAIN add KOUJI_NISUU bigint;
