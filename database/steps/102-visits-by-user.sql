-- Whether somebody was there already is asked of a user's visits.
create index NIXTUPOU_YOTEI_ZUMI_CODE on NIXTUPOU_YOTEI_ZUMI (CODE);
