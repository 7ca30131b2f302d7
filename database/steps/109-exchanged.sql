-- What was said of an exchange stands on the goods that it was said of.
alter table DEN_SUB add KOUKAN_F bigint, add KOUKAN_DAY date;
alter table DEN_SUB_KEIYAKU add KOUKAN_F bigint, add KOUKAN_DAY date;
alter table SERVICE_TEIKYOU add KOUKAN_F bigint, add KOUKAN_DAY date;
