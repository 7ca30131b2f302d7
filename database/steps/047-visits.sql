-- A visit knows for which trip's day it was planned, wherever a person moves it in the schedule.
alter table NIXTUPOU_YOTEI
  add MOTO_YOTEI_DAY date,
  add HAISOU_DAY computed by (coalesce(MOTO_YOTEI_DAY, YOTEI_DAY));
alter table NIXTUPOU_YOTEI_ZUMI
  add MOTO_YOTEI_DAY date,
  add HAISOU_DAY computed by (coalesce(MOTO_YOTEI_DAY, YOTEI_DAY));
