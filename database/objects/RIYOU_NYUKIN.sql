-- What users paid on their share of the rentals. M_NYUKINGAKU is the money in M_NYUKINGOUKEI; the rest was discounted
-- or set off. SINKI_NYUKIN is what came in on that day: neither the correction of an older payment nor paid back.
create or alter view RIYOU_NYUKIN as
  select HON_CODE, NYUKIN_DAY2, M_NYUKINGOUKEI, coalesce(M_NYUKINGAKU, 0) M_NYUKINGAKU,
    iif(AKAKURO_F in (2, 3), 0, maxvalue(M_NYUKINGOUKEI, 0)) SINKI_NYUKIN
  from "NYUKIN-MASTER" where KENMEI_F = 1 and KOKUHO_F is distinct from 2;
