-- What the screens let the database work out. A procedure refills its work table; the caller reads it straight after.

set term ^ ;

-- The rental lines that run in a month, whose first and last day are given. Counters, lists, units and claims all
-- ask here, so that they always agree:  from RENTARU_TYU(:F, :L) r join DEN_SUB s on s.NO_ID = r.NO_ID
create procedure RENTARU_TYU (V_DATEFROM date, V_DATETO date)
  returns (NO_ID bigint, HON_CODE bigint, HIYOU_F bigint, YOBOU_F bigint, TANI2 bigint) as
begin
  for select NO_ID, HON_CODE, HIYOU_F, YOBOU_F, TANI2 from DEN_SUB
      where KENMEI_F = 1 and KANRIXYOU_F = 2 and KANRIXYOU_DAY <= :V_DATETO
        and (RENTARU_KAISIDAY is null or RENTARU_KAISIDAY <= :V_DATETO)
        and (RENTARU_SYURIXYOU_DAY is null or RENTARU_SYURIXYOU_DAY >= :V_DATEFROM)
      into NO_ID, HON_CODE, HIYOU_F, YOBOU_F, TANI2 do
    suspend;
end^

-- Units in use against the user's limit; what users pay themselves doesn't count. No staff member means all users.
create procedure TANI_KEISAN (V_DATEFROM date, V_DATETO date, V_SYAIN bigint) as
begin
  delete from TANI_WORK;
  insert into TANI_WORK (HON_CODE, TANI, KEIKAKU_TANI)
    select h.HON_CODE, sum(r.TANI2), h.GENDO_TANI
    from RENTARU_TYU(:V_DATEFROM, :V_DATETO) r join HON_MASTER h on h.HON_CODE = r.HON_CODE
    where r.HIYOU_F < 3 and (:V_SYAIN is null or h.SYAINCODE = :V_SYAIN)
    group by h.HON_CODE, h.GENDO_TANI;
end^

create procedure TANI_KEISAN_ZEN (V_DATEFROM date, V_DATETO date) as
begin
  execute procedure TANI_KEISAN(V_DATEFROM, V_DATETO, null);
end^

-- Rentals that can't be claimed as they are (不備). Mind the order of the days: the last one comes first.
create procedure FUBI_TANTOU (V_DATETO date, V_DATEFROM date, V_SYAIN_CODE bigint) as
  declare HON_CODE bigint;
  declare KIGEN bigint;
  declare YOBOU bigint;
  declare SINSEI bigint;
begin
  delete from KIGEN_WORK;
  delete from YOBOU_FUBI;
  delete from SINSEI_FUBI;
  for select h.HON_CODE,
             max(iif(r.HIYOU_F = 1 and h.KAIGONINTEI_DAY2 < :V_DATETO, 1, 0)),
             max(iif(r.HIYOU_F < 3 and r.YOBOU_F = 1 and h.YOBOU_F = 2, 1, 0)),
             max(iif(r.HIYOU_F = 1 and h.NIN_SINSEI_F = 2, 1, 0))
      from RENTARU_TYU(:V_DATEFROM, :V_DATETO) r join HON_MASTER h on h.HON_CODE = r.HON_CODE
      where :V_SYAIN_CODE is null or h.SYAINCODE = :V_SYAIN_CODE
      group by h.HON_CODE
      into HON_CODE, KIGEN, YOBOU, SINSEI do
  begin
    if (KIGEN = 1) then insert into KIGEN_WORK (HON_CODE) values (:HON_CODE);
    if (YOBOU = 1) then insert into YOBOU_FUBI (HON_CODE) values (:HON_CODE);
    if (SINSEI = 1) then insert into SINSEI_FUBI (HON_CODE) values (:HON_CODE);
  end
  execute procedure TANI_KEISAN(V_DATEFROM, V_DATETO, V_SYAIN_CODE);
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

set term ; ^
