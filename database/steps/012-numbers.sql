-- Rows that give numbers. The triggers are in the file of triggers.

-- Vouchers, payments, orders, reports
create table DENWORK (
  ID    bigint not null primary key,
  "DAY" date,
  NO_ID bigint,
  "No"  bigint
);

-- Users, offices, care managers, suppliers
create table CODEWORK (
  NO_ID   bigint not null primary key,
  "DAY"   date,
  CODE_NO bigint
);

-- Lines of action plans
create table JNOWORK (
  "NO"  bigint not null primary key,
  "day" date,
  J_NO  bigint
);

-- Care managers registered in passing
create table CODE_T (
  ID   bigint not null primary key,
  CODE bigint
);

-- Codes of masters and staff
create table MENTE_CODE (
  "NO"        bigint not null primary key,
  KOUDOU_CODE bigint,  -- the next code
  SYAIN_CODE  bigint
);

-- Products
create table SYOU_NO (
  "No"      bigint not null primary key,
  SYOU_CODE bigint  -- the next code
);

-- Inspections
create table TENKEN_NO (
  "NO" bigint not null primary key,
  CODE bigint  -- the next number
);
