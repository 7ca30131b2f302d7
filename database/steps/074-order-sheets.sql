-- What suppliers were told on order sheets: the next sheet is a change of it, and names what was called off.
create table HAXTUTIXYUSYO (
  DEN_NO         bigint not null,
  SUB_NO         bigint not null,
  MITUMORI_F     bigint,
  KAI            bigint not null,
  SIIRE_CODE     bigint,
  SIIRESAKI_NAME party_name,
  SYOU_CODE      bigint,
  HINMEI         product_name,
  KATASIKI       product_name,
  TAISU_CODE     product_code,
  M_SUURIXYOU    bigint,
  NYUKA_YO_DAY   date,
  YOTEI_DAY      date,
  H_ADRESS       address
);
create index HAXTUTIXYUSYO_DEN on HAXTUTIXYUSYO (DEN_NO);
