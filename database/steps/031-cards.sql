-- What the owner opens every morning reads only the cards and plans of its days.

create index HON_MASTER_TOUROKU on HON_MASTER (TOUROKU_DAY);
create index HON_MASTER_SAKUJIXYO on HON_MASTER (SAKUJIXYO_DAY);
create index JIXTUSIKEIKAKU_MAIN_DAY on JIXTUSIKEIKAKU_MAIN (FIRSTDAY);
