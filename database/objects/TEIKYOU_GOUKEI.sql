-- The sums of each record's lines, under the names of the record's columns. Sales are what is billed less the tax.
-- Ask with "left join … on D_N = …": then only that record's lines are read.
create or alter view TEIKYOU_GOUKEI as
  select D_N, min(NO_ID) FIRST_LINE, sum(TANI2) TANI, sum(M_SEIKYU) SEIKYU, sum(M_SIIREGAKU) SIIRE,
    sum(ZEI) ZEI, sum(M_SEIKYU - ZEI) URIAGE, sum(M_SEIKYU - ZEI - coalesce(M_SIIREGAKU, 0)) RIEKI,
    sum(KOKUHO_SEIKYU) KOKUHO_SEIKYU, sum(KOUHI_SEIKYU) KOUHI_SEIKYU, sum(RIYOUSA_SEIKYU) RIYOU_SEIKYU,
    sum(iif(ZEI_F = 1, ZEI, 0)) UTI_ZEI, sum(iif(ZEI_F = 2, ZEI, 0)) SOTO_ZEI,
    sum(iif(ZEI_F = 1, M_SEIKYU - ZEI, 0)) UTI_URIAGE, sum(iif(ZEI_F = 2, M_SEIKYU - ZEI, 0)) SOTO_URIAGE,
    sum(iif(ZEI_F in (1, 2), 0, M_SEIKYU - ZEI)) HIKAZEI_URIAGE
  from (select T.*, coalesce(M_ZEIGAKU, 0) ZEI from SERVICE_TEIKYOU T) group by D_N;
