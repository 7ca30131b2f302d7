-- A plan's line to inspect a user knows the inspection: nobody drives for one that is done.
alter table JIXTUSIKEIKAKU_SUB add TENKEN_NO bigint;
