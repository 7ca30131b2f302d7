-- Who seems to be away all month has no record of it. What was agreed for his rentals is kept, should he have been at home.
create table KYUSI_TEIKYOU (
  SUBNO_ID        bigint not null,
  FIRST_DAY       date not null,
  STANI           bigint,
  M_TANKA         bigint,
  M_GENKA         bigint,
  M_SURIXYOU      bigint,
  KOBETU_KIKAN_F  bigint,
  constraint KYUSI_TEIKYOU_KEY primary key (SUBNO_ID, FIRST_DAY)
);
