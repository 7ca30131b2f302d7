-- What a daily report uses up or overwrites stays beside it: a line that goes gives it back.

-- Schedule items that a line has carried out, under their old numbers
create table NIXTUPOU_YOTEI_ZUMI (
  NO_ID             bigint not null primary key,
  YOTEI_COUDOU_CODE bigint,
  TAISXYOU_CODE     bigint,
  YOTEI_DAY         date,
  YOTEI_NAIYOU      varchar(500),
  CODE              bigint,
  NAME              party_name,
  HIHOKENNNO        insured_no,
  SYAIN             staff_name,
  SYAIN_CODE        bigint,
  DEN_NO            bigint,
  KENMEI_F          bigint,
  YOTEI             varchar(80),
  BUNRUI_F          bigint,
  NYURIXYOKU_DAY    date,
  J_F               bigint,
  RENDAN_F          bigint,
  N_F               bigint,
  TENKEN_NO         bigint,
  TENKEN_F          bigint,
  M_NEN             bigint,
  M_TUKI            bigint,
  J_NO              bigint,
  NIXTUPOU_NO       bigint
);

-- The goal as it was planned, while a report's prospect stands in its place
alter table JIXTUSIKEIKAKU_SUB add KEIKAKU_GAKU bigint, add KEIKAKU_NAIYOU varchar(500);

-- The visits of an office and its care managers
create index NIXTUPOU_MASTER_SISETU on NIXTUPOU_MASTER (SISETU_CODE);

-- What corrections bring to the months that are still to be built: the sums of their records as the build would book
-- them now, and temporary vouchers that were deleted after they had been booked.
create view RENTARU_TEISEI as
  select D.DEN_NO, D.RIYUU, cast(null as bigint) SAKU_F, D.CODE HON_CODE, D.SYAIN_CODE, D.NYURIXYOKU_DAY FIRSTDAY,
    G.TANI, G.URIAGE, G.KOKUHO_SEIKYU, G.KOUHI_SEIKYU, G.RIYOU_SEIKYU, G.ZEI, G.SEIKYU, G.RIEKI
  from RENTARU_SAGAKU D left join TEIKYOU_GOUKEI G on G.D_N = D.DEN_NO
  where D.URIAGE_F = 1
    and not exists (select 1 from RENTARU_URIAGE U where U.DEN_NO = D.DEN_NO and U.KENMEI_F + 0 = 1)
  union all
  select U.DEN_NO, '伝票削除赤伝', 1, U.HON_CODE, U.SYAIN_CODE, U.FIRSTDAY, M.TANI, U.M_URIAGE, U.KOKUHO_SEIKYU,
    U.KOUHI_SEIKYU, U.RIYOUSA_SEIKYU, U.M_ZEIGOUKEI, U.M_SEIKYU, U.M_RIEKI
  from RENTARU_URIAGE U left join SERVICE_MASTER M on M.NO_ID = U.DEN_NO
  where U.KENMEI_F = 1 and U.AKA_KURO_F = 10;
