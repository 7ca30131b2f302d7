-- What users paid on their share of the rentals. M_NYUKINGAKU is the money in M_NYUKINGOUKEI; the rest was discounted
-- or set off.
create or alter view RIYOU_NYUKIN as
  select HON_CODE, NYUKIN_DAY2, M_NYUKINGOUKEI, coalesce(M_NYUKINGAKU, 0) M_NYUKINGAKU
  from "NYUKIN-MASTER" where KENMEI_F = 1 and KOKUHO_F is distinct from 2;
