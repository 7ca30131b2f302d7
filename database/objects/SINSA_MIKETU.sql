-- The cases that are still open: confirmed returns, holds and unit changes that are not paid, over/under applications,
-- and the decisions on wrong claims, also while their re-claim waits for its review.
create or alter view SINSA_MIKETU as
  select * from SINSA_ZOUGEN_NAIYOU
  where NYUKIN_F = 1 and H_F = 1 and KAKUNIN_F >= 2
    or HENREI_F = 8 and KAGO_KANRIXYOU_F = 1
    or HENREI_F = 4 and KAGO_KANRIXYOU_F = 1 and KAGO_J_CODE = 2 and (KAKUNIN_F = 2 or AKA_KURO_F = 2);
