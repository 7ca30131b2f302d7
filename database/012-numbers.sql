-- Rows that give numbers. The triggers are in the file of triggers.

-- Vouchers, payments, orders, reports
create table DENWORK (
  ID    bigint not null primary key,  -- row 1
  "DAY" date,                         -- update advances NO_ID
  NO_ID bigint,                       -- voucher/payment/order/
  "No"  bigint
);

-- Users, offices, care managers, suppliers
create table CODEWORK (
  NO_ID   bigint not null primary key,  -- row 1
  "DAY"   date,                         -- update advances CODE_NO
  CODE_NO bigint                        -- user/office/care-manager/supplier codes
);

-- Lines of action plans
create table JNOWORK (
  "NO"  bigint not null primary key,  -- row 1
  "day" date,                         -- update advances J_NO
  J_NO  bigint                        -- action-plan numbers
);

-- Care managers registered in passing
create table CODE_T (
  ID   bigint not null primary key,  -- row 1
  CODE bigint                        -- plain counter, caller adds 1
);

-- Codes of masters and staff
create table MENTE_CODE (
  "NO"        bigint not null primary key,
  KOUDOU_CODE bigint,  -- next code for six tables
  SYAIN_CODE  bigint
);

-- Products
create table SYOU_NO (
  "No"      bigint not null primary key,  -- row 1 ()
  SYOU_CODE bigint                        -- next product code
);

-- Inspections
create table TENKEN_NO (
  "NO" bigint not null primary key,  -- row 1
  CODE bigint                        -- next inspection number
);
