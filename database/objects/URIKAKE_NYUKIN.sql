-- Payments by debtor and part. One by card is in no part: the card company's money is. Reductions are left out,
-- because their black record has lowered the sale.
create or alter view URIKAKE_NYUKIN as
  select NYUKIN_DAY2, iif(KOKUHO_F = 2, 1, HON_CODE) HON_CODE, M_NYUKINGAKU, M_SYUKINNEBIKI, M_SYUKINNSOUSAI, M_NYUKINGOUKEI,
    iif(PART = 'Y', M_NYUKINGOUKEI, 0) YOU, iif(PART = 'R', M_NYUKINGOUKEI, 0) RIYOU, iif(PART = 'C', M_NYUKINGOUKEI, 0) CRE,
    iif(PART = 'K', M_NYUKINGOUKEI - coalesce(KOUHI_NYUKIN, 0), 0) KOKU, iif(PART = 'K', coalesce(KOUHI_NYUKIN, 0), 0) KOU
  from (select N.*, case when KOKUHO_F = 2 then 'K' when KENMEI_F = 1 then 'R' when CRE_F = 1 then 'C' else 'Y' end PART
        from "NYUKIN-MASTER" N where AKAKURO_F is distinct from 9);
