-- What ended after a month is fetched after it: its record, in which it runs, had the pickup's day all the same.
update SERVICE_TEIKYOU set HIKIAGE_DAY = null, HIKIAGE_TIME = null
  where HIKIAGE_DAY is not null and END_F is distinct from 1;
