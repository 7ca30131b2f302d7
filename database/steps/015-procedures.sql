-- What the screens let the database work out. A procedure refills its work table; the caller reads it straight after.

-- Vouchers that are not yet completed, and those that are
create view DEN_MIKANRYOU as select * from DEN_MAIN where KANRIXYOU_F = 1;
create view DEN_KANRYOU as select * from DEN_MAIN where KANRIXYOU_F = 2;

-- Completed sales and renovations, unpaid, whose invoice is still to be issued; none whose bill a red one takes back
create view SEIKYU_MATI as
  select * from DEN_KANRYOU M where KENMEI_F > 1 and NYUKIN_F = 1 and NOUHIN_INF = 1 and SEIKYU_F = 1
    and not exists (select * from DEN_MAIN where MOTO_DEN_NO = M.DEN_NO and KANRIXYOU_F + 0 = 2 and NYUKIN_F is not null);

-- Pickups that are planned, done, and done late
create view HIKIAGE_MATI as select * from HIKIAGE_DATA where HIKI_F = 1;
create view HIKIAGE_ZUMI as select * from HIKIAGE_DATA where HIKI_F = 2;
create view HIKIAGE_TYOUKA as select * from HIKIAGE_DATA where TIXYOUKA_F = 5;

-- The lines of service records that no correction has superseded
create view TEIKYOU_YUKOU as select * from SERVICE_TEIKYOU where MUKOU_F = 1;

set term ^ ;

-- What users rent, from HAJIME to OWARI. Whatever is told of a month, whose first and last day are F and L, asks for
--   HAJIME <= :L and OWARI >= :F
-- so that counters, lists, units and claims agree. A delivered demo is completed too, but has no KANRIXYOU_DAY.
create view RENTARU_TYU as
  select S.*,
    maxvalue(KANRIXYOU_DAY, coalesce(RENTARU_KAISIDAY, KANRIXYOU_DAY)) as HAJIME,
    coalesce(RENTARU_SYURIXYOU_DAY, date '9999-12-31') as OWARI
  from DEN_SUB S where KENMEI_F = 1 and KANRIXYOU_F = 2 and KANRIXYOU_DAY is not null^

-- Users who rent in a month, with the units that the insurance counts and with what keeps their rentals from being
-- claimed (不備). Without a staff member: of all.
create procedure RENTARU_FUBI (V_DATEFROM date, V_DATETO date, V_SYAIN_CODE bigint)
  returns (HON_CODE bigint, TANI bigint, GENDO_TANI bigint, KIGEN bigint, YOBOU bigint, SINSEI bigint) as
  declare NINTEI_END date;
  declare YOBOU_F bigint;
  declare NIN_SINSEI_F bigint;
begin
  for select HON_CODE, GENDO_TANI, KAIGONINTEI_DAY2, YOBOU_F, NIN_SINSEI_F from HON_MASTER
      where :V_SYAIN_CODE is null or SYAINCODE = :V_SYAIN_CODE
      into HON_CODE, GENDO_TANI, NINTEI_END, YOBOU_F, NIN_SINSEI_F do
  begin
    select sum(iif(HIYOU_F < 3, TANI2, 0)),
           max(iif(HIYOU_F = 1 and :NINTEI_END < :V_DATETO, 1, 0)),
           max(iif(HIYOU_F < 3 and YOBOU_F = 1 and :YOBOU_F = 2, 1, 0)),
           max(iif(HIYOU_F = 1 and :NIN_SINSEI_F = 2, 1, 0))
      from RENTARU_TYU where HON_CODE = :HON_CODE and HAJIME <= :V_DATETO and OWARI >= :V_DATEFROM
      into TANI, KIGEN, YOBOU, SINSEI;
    if (TANI is not null) then suspend;
  end
end^

-- Units in use against the user's limit.
create procedure TANI_KEISAN (V_DATEFROM date, V_DATETO date, V_SYAIN bigint) as
begin
  delete from TANI_WORK;
  insert into TANI_WORK (HON_CODE, TANI, KEIKAKU_TANI)
    select HON_CODE, TANI, GENDO_TANI from RENTARU_FUBI(:V_DATEFROM, :V_DATETO, :V_SYAIN);
end^

create procedure TANI_KEISAN_ZEN (V_DATEFROM date, V_DATETO date) as
begin
  execute procedure TANI_KEISAN(V_DATEFROM, V_DATETO, null);
end^

-- The same, and who is in which list. Mind the order of the days: the last one comes first.
create procedure FUBI_TANTOU (V_DATETO date, V_DATEFROM date, V_SYAIN_CODE bigint) as
  declare HON_CODE bigint;
  declare TANI bigint;
  declare GENDO_TANI bigint;
  declare KIGEN bigint;
  declare YOBOU bigint;
  declare SINSEI bigint;
begin
  delete from KIGEN_WORK;
  delete from YOBOU_FUBI;
  delete from SINSEI_FUBI;
  delete from TANI_WORK;
  for select * from RENTARU_FUBI(:V_DATEFROM, :V_DATETO, :V_SYAIN_CODE)
      into HON_CODE, TANI, GENDO_TANI, KIGEN, YOBOU, SINSEI do
  begin
    insert into TANI_WORK (HON_CODE, TANI, KEIKAKU_TANI) values (:HON_CODE, :TANI, :GENDO_TANI);
    if (KIGEN = 1) then insert into KIGEN_WORK (HON_CODE) values (:HON_CODE);
    if (YOBOU = 1) then insert into YOBOU_FUBI (HON_CODE) values (:HON_CODE);
    if (SINSEI = 1) then insert into SINSEI_FUBI (HON_CODE) values (:HON_CODE);
  end
end^

create procedure FUBI_TANTOU_ZEN (V_DATETO date, V_DATEFROM date) as
begin
  execute procedure FUBI_TANTOU(V_DATETO, V_DATEFROM, null);
end^

-- Inspections that the daily reports of a period tell of.
create procedure RENTARU_HOUKOKU (V_DATEFROM date, V_DATETO date) as
begin
  delete from TMP_RENTARU_TENKEN;
  insert into TMP_RENTARU_TENKEN (NO_ID, HON_CODE, NAME, HIHOKENNNO, SISETU_CODE, SISETU_NAME, KEA_CODE, KEA_NAME,
      KOUDOU_CODE, KOUDOU_NAIYOU, NYURIXYOKU_DAY, SYAIN, SYAIN_CODE, FIRSTDAY, ENDDAY)
    select n.NO_ID, h.HON_CODE, h.NAME, h.HIHOKENNNO, h.SYISETU_CODE, h.SISETU_NAME, h.KEA_KODE, h.KEA_NAME,
      n.KOUDOU_CODE, n.KOUDOU_NAIYOU, n.NYURIXYOKU_DAY, n.SYAIN, n.SYAINCODE, :V_DATEFROM, :V_DATETO
    from NIXTUPOU_MASTER n join HON_MASTER h on h.HON_CODE = n.CODE
    where n.TAISXYOU_CODE = 1 and n.KOUDOU_CODE in (7, 38) and n.NYURIXYOKU_DAY between :V_DATEFROM and :V_DATETO;
end^

-- Keeps a voucher's lines as they stand now: the contract.
create procedure DEN_SUBKEIYAKU (V_DEN_NO bigint) as
begin
  delete from DEN_SUB_KEIYAKU where DEN_NO = :V_DEN_NO;
  insert into DEN_SUB_KEIYAKU select * from DEN_SUB where DEN_NO = :V_DEN_NO;
end^

-- The insurers and service months that a review month has claims or decisions for.
create procedure HOKENSYA (V_M_NEN bigint, V_M_TUKI bigint, V_KN_NEN bigint, V_KN_TUKI bigint) as
begin
  delete from TMP_HOKEN_KAKUNIN;
  insert into TMP_HOKEN_KAKUNIN (HOKENNO, NEN, TUKI)
    select trim(HOKENO), NEN, TUKI from SEIKYU_DATA where M_NEN = :V_M_NEN and M_TUKI = :V_M_TUKI and NYUKIN_F <> 5
    union
    select trim(HOKENNO), NEN, TUKI from SINSA_ZOUGEN_NAIYOU
    where SINSA_NEN = :V_M_NEN and SINSA_TUKI = :V_M_TUKI or FU_NEN = :V_KN_NEN and FU_TUKI = :V_KN_TUKI;
end^

set term ; ^
