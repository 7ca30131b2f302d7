-- What each save leaves here tells whether it was stored, should its answer be lost.
create table SAVE_RECEIPT (
  NUMBER bigint not null primary key,
  MADE   date not null
);
