-- Which lines of the daily reports were taken from an appointment, and the appointments of an inspection
create index NIXTUPOU_MASTER_YOTEI on NIXTUPOU_MASTER (YOTEI_NOID);
create index NIXTUPOU_YOTEI_TENKEN on NIXTUPOU_YOTEI (TENKEN_NO);
