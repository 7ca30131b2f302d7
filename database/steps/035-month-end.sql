-- What belongs to a month stays with it, and what is copied from a card or a master follows it.

-- A user's card as a month found it: kept by the month's first change. Until the month before is confirmed, its record
-- is made from here, completed by what has come since (customers/month_end.h). One row a user and month.
create table HON_GETUMATU (
  HON_CODE bigint not null, FIRST_DAY date not null,
  SYAINCODE bigint, SYAIN staff_name,
  SYISETU_CODE bigint, SISETU_NAME party_name, JIGYOSHANO varchar(40), KEA_KODE bigint, KEA_NAME party_name,
  KEAPLAN_SAKUSEI_F bigint, HOKENNO insurer_no, HIHOKENNNO insured_no,
  NINTEI_F varchar(8), NIN_SINSEI_F bigint, YOBOU_F bigint, YOBOU varchar(40), GENDO_TANI bigint, KEIKAKU_TANI bigint,
  NINTEI_NEN bigint, NINTEI_TUKI bigint, KAIGONINTEI_DAY1 date, KAIGONINTEI_DAY2 date,
  HIYOU_F bigint, HOKEN_RITU bigint, SEIKATUHOGO_F bigint, KOUHI_RITU1 bigint, KOUHI_RITU2 bigint,
  JIXYUKIXYUUSYA_NO varchar(40), FUTANSYA_NO varchar(40),
  primary key (HON_CODE, FIRST_DAY));

create index HON_GETUMATU_DAY on HON_GETUMATU (FIRST_DAY);

-- The certification before the card's own, as it was last corrected: it holds until the month in which that one begins.
create table HON_ZEN_NINTEI (
  HON_CODE bigint not null primary key,
  NINTEI_F varchar(8), NIN_SINSEI_F bigint, YOBOU_F bigint, YOBOU varchar(40), GENDO_TANI bigint, KEIKAKU_TANI bigint,
  NINTEI_NEN bigint, NINTEI_TUKI bigint, KAIGONINTEI_DAY1 date, KAIGONINTEI_DAY2 date);

set term ^ ;

-- The day of the program's clock, which it tells with its first transaction of a day.
create function KYOU returns date as
begin return cast(rdb$get_context('USER_SESSION', 'KYOU') as date); end^

-- Names are not compared: they follow their masters in both.
create trigger HON_MASTER_GETUMATU for HON_MASTER after update as
  declare BEGINS date;
begin
  BEGINS = KYOU() - extract(day from KYOU()) + 1;
  if (BEGINS is not null and (
      new.SYAINCODE is distinct from old.SYAINCODE or new.SYISETU_CODE is distinct from old.SYISETU_CODE
      or new.KEA_KODE is distinct from old.KEA_KODE or new.KEAPLAN_SAKUSEI_F is distinct from old.KEAPLAN_SAKUSEI_F
      or new.HOKENNO is distinct from old.HOKENNO or new.HIHOKENNNO is distinct from old.HIHOKENNNO
      or new.NINTEI_F is distinct from old.NINTEI_F or new.NIN_SINSEI_F is distinct from old.NIN_SINSEI_F
      or new.YOBOU_F is distinct from old.YOBOU_F or new.YOBOU is distinct from old.YOBOU
      or new.GENDO_TANI is distinct from old.GENDO_TANI or new.KEIKAKU_TANI is distinct from old.KEIKAKU_TANI
      or new.NINTEI_NEN is distinct from old.NINTEI_NEN or new.NINTEI_TUKI is distinct from old.NINTEI_TUKI
      or new.KAIGONINTEI_DAY1 is distinct from old.KAIGONINTEI_DAY1
      or new.KAIGONINTEI_DAY2 is distinct from old.KAIGONINTEI_DAY2
      or new.HIYOU_F is distinct from old.HIYOU_F or new.HOKEN_RITU is distinct from old.HOKEN_RITU
      or new.SEIKATUHOGO_F is distinct from old.SEIKATUHOGO_F
      or new.KOUHI_RITU1 is distinct from old.KOUHI_RITU1 or new.KOUHI_RITU2 is distinct from old.KOUHI_RITU2
      or new.JIXYUKIXYUUSYA_NO is distinct from old.JIXYUKIXYUUSYA_NO or new.FUTANSYA_NO is distinct from old.FUTANSYA_NO)
      and not exists (select * from HON_GETUMATU where HON_CODE = old.HON_CODE and FIRST_DAY = :BEGINS)) then
    insert into HON_GETUMATU values (old.HON_CODE, :BEGINS, old.SYAINCODE, old.SYAIN,
      old.SYISETU_CODE, old.SISETU_NAME, old.JIGYOSHANO, old.KEA_KODE, old.KEA_NAME,
      old.KEAPLAN_SAKUSEI_F, old.HOKENNO, old.HIHOKENNNO,
      old.NINTEI_F, old.NIN_SINSEI_F, old.YOBOU_F, old.YOBOU, old.GENDO_TANI, old.KEIKAKU_TANI,
      old.NINTEI_NEN, old.NINTEI_TUKI, old.KAIGONINTEI_DAY1, old.KAIGONINTEI_DAY2,
      old.HIYOU_F, old.HOKEN_RITU, old.SEIKATUHOGO_F, old.KOUHI_RITU1, old.KOUHI_RITU2,
      old.JIXYUKIXYUUSYA_NO, old.FUTANSYA_NO);
end^

-- A certification is replaced by one of a later month. If it had not begun itself, its first day is only corrected.
create trigger HON_MASTER_ZEN_NINTEI for HON_MASTER after update as
begin
  if (new.KAIGONINTEI_DAY1 - extract(day from new.KAIGONINTEI_DAY1) >= coalesce(old.KAIGONINTEI_DAY1, date '0001-01-01')
      and coalesce(old.KAIGONINTEI_DAY1, KYOU()) <= KYOU()) then
    update or insert into HON_ZEN_NINTEI values (old.HON_CODE,
      old.NINTEI_F, old.NIN_SINSEI_F, old.YOBOU_F, old.YOBOU, old.GENDO_TANI, old.KEIKAKU_TANI,
      old.NINTEI_NEN, old.NINTEI_TUKI, old.KAIGONINTEI_DAY1, old.KAIGONINTEI_DAY2);
end^

-- A card takes the names that belong to its codes from the masters, whatever a screen still shows. Who gets a care
-- manager gets her office: she may have moved while his card was open.
create trigger HON_MASTER_NAMAE for HON_MASTER before insert or update as
begin
  if (inserting or new.KEA_KODE is distinct from old.KEA_KODE) then
    select coalesce(SYSETU_CODE, new.SYISETU_CODE) from KEAMANETABLE where KEAMANECODE = new.KEA_KODE into new.SYISETU_CODE;
  select SYSSETU_NME, JIGYOSHANO from SISETU_T where SYSETU_CODE = new.SYISETU_CODE into new.SISETU_NAME, new.JIGYOSHANO;
  select KEAMANENAME from KEAMANETABLE where KEAMANECODE = new.KEA_KODE into new.KEA_NAME;
  select SYAIN from SYAIN where SYAINCODE = new.SYAINCODE into new.SYAIN;
end^
create trigger KEAMANETABLE_NAMAE for KEAMANETABLE before insert or update as
begin
  select SYSSETU_NME from SISETU_T where SYSETU_CODE = new.SYSETU_CODE into new.SYSETUNAME;
  select SYAIN from SYAIN where SYAINCODE = new.SYAINCODE into new.SYAIN;
end^
create trigger SISETU_T_NAMAE for SISETU_T before insert or update as
begin select SYAIN from SYAIN where SYAINCODE = new.SYAINCODE into new.SYAIN; end^
create trigger SYOHIN_T_NAMAE for SYOHIN_T before insert or update as
begin
  select SIIRESAKI_NAME from SIIRE_T where SIIRESAKICODE = new.SIIRESAKICODE into new.SIIRE;
  select SERVICE_NAME from SERVICE_T where SERVICE_CODE = new.SERVICE_CODE into new.SERVICE_NAME;
end^

-- Each master, and what it feeds: cards, rentals, whatever is open or planned, and records that are not booked. What is
-- booked and what was sent keep the name that they were made with.
create trigger SISETU_T_SAKI for SISETU_T after update as
begin
  if (new.SYSSETU_NME is not distinct from old.SYSSETU_NME and new.JIGYOSHANO is not distinct from old.JIGYOSHANO) then exit;
  update HON_MASTER set SISETU_NAME = new.SYSSETU_NME where SYISETU_CODE = new.SYSETU_CODE;
  update HON_GETUMATU set SISETU_NAME = new.SYSSETU_NME, JIGYOSHANO = new.JIGYOSHANO where SYISETU_CODE = new.SYSETU_CODE;
  update KEAMANETABLE set SYSETUNAME = new.SYSSETU_NME where SYSETU_CODE = new.SYSETU_CODE;
  update DEN_MAIN set SYSSETU_NME = new.SYSSETU_NME, JIGYOSHANO = new.JIGYOSHANO
    where SYSETU_CODE = new.SYSETU_CODE and (KENMEI_F = 1 or KANRIXYOU_F = 1);
  update RENTARU_TENKEN set SISETU_NAME = new.SYSSETU_NME
    where SISETU_CODE = new.SYSETU_CODE and MUKOU_F = 0 and KANRIXYOU_F = 0;
  update NIXTUPOU_YOTEI set NAME = new.SYSSETU_NME where CODE = new.SYSETU_CODE and TAISXYOU_CODE = 2;
  update NIXTUPOU_MIKOMI set NAME = new.SYSSETU_NME where CODE = new.SYSETU_CODE and TAISYOU_CODE = 2;
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and T.SYISETU_CODE = new.SYSETU_CODE
    when matched then update set SISETU_NAME = new.SYSSETU_NME, JIGYOSHANO = new.JIGYOSHANO;
end^
create trigger KEAMANETABLE_SAKI for KEAMANETABLE after update as
begin
  if (new.KEAMANENAME is not distinct from old.KEAMANENAME) then exit;
  update HON_MASTER set KEA_NAME = new.KEAMANENAME where KEA_KODE = new.KEAMANECODE;
  update HON_GETUMATU set KEA_NAME = new.KEAMANENAME where KEA_KODE = new.KEAMANECODE;
  update DEN_MAIN set KEAMANENAME = new.KEAMANENAME
    where KEAMANECODE = new.KEAMANECODE and (KENMEI_F = 1 or KANRIXYOU_F = 1);
  update RENTARU_TENKEN set KEA_NAME = new.KEAMANENAME
    where KEA_CODE = new.KEAMANECODE and MUKOU_F = 0 and KANRIXYOU_F = 0;
  update NIXTUPOU_YOTEI set NAME = new.KEAMANENAME where CODE = new.KEAMANECODE and TAISXYOU_CODE = 3;
  update NIXTUPOU_MIKOMI set NAME = new.KEAMANENAME where CODE = new.KEAMANECODE and TAISYOU_CODE = 3;
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and T.KEA_KODE = new.KEAMANECODE
    when matched then update set KEA_NAME = new.KEAMANENAME;
end^
create trigger SYAIN_SAKI for SYAIN after update as
begin
  if (new.SYAIN is not distinct from old.SYAIN) then exit;
  update HON_MASTER set SYAIN = new.SYAIN where SYAINCODE = new.SYAINCODE;
  update HON_GETUMATU set SYAIN = new.SYAIN where SYAINCODE = new.SYAINCODE;
  update SISETU_T set SYAIN = new.SYAIN where SYAINCODE = new.SYAINCODE;
  update KEAMANETABLE set SYAIN = new.SYAIN where SYAINCODE = new.SYAINCODE;
  update DEN_MAIN set SYAIN = new.SYAIN where SYAINCODE = new.SYAINCODE and (KENMEI_F = 1 or KANRIXYOU_F = 1);
  update DEN_SUB set SYAIN = new.SYAIN where SYAINCODE = new.SYAINCODE and (KENMEI_F = 1 or KANRIXYOU_F is distinct from 2);
  update HIKIAGE_DATA set SYAIN = new.SYAIN where SYAIN_CODE = new.SYAINCODE and HIKI_F = 1;
  update HAISOU_YOTEI set SYAIN = new.SYAIN where SYAIN_CODE = new.SYAINCODE and C_F < 3;
  update RENTARU_TENKEN set SYAIN = new.SYAIN where SYAIN_CODE = new.SYAINCODE and MUKOU_F = 0 and KANRIXYOU_F = 0;
  update NIXTUPOU_YOTEI set SYAIN = new.SYAIN where SYAIN_CODE = new.SYAINCODE;
  update NIXTUPOU_MIKOMI set SYAIN = new.SYAIN where SYAIN_CODE = new.SYAINCODE;
  merge into SERVICE_MASTER R using SERVICE_MIKEIJOU M on R.NO_ID = M.NO_ID and M.SYAIN_CODE = new.SYAINCODE
    when matched then update set SYAIN = new.SYAIN;
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and T.SYAINCODE = new.SYAINCODE
    when matched then update set SYAIN = new.SYAIN;
end^
create trigger SIIRE_T_SAKI for SIIRE_T after update as
begin
  if (new.SIIRESAKI_NAME is not distinct from old.SIIRESAKI_NAME) then exit;
  update SYOHIN_T set SIIRE = new.SIIRESAKI_NAME where SIIRESAKICODE = new.SIIRESAKICODE;
  update DEN_SUB set SIIRESAKI_NAME = new.SIIRESAKI_NAME
    where SIIRESAKI_CODE = new.SIIRESAKICODE and (KENMEI_F = 1 or KANRIXYOU_F is distinct from 2);
  update HAXTUTIXYU_T set SIIRESAKI_NAME = new.SIIRESAKI_NAME where SIIRE_CODE = new.SIIRESAKICODE and H_F = 0;
  update HIKIAGE_DATA set SIIRESAKI_NAME = new.SIIRESAKI_NAME where SIIRESAKI_CODE = new.SIIRESAKICODE and HIKI_F = 1;
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and T.SIIRESAKI_CODE = new.SIIRESAKICODE
    when matched then update set SIIRESAKI_NAME = new.SIIRESAKI_NAME;
end^
create trigger HOKEN_T_SAKI for HOKEN_T after update as
begin
  if (new.HOKENNO = old.HOKENNO) then exit;
  update HON_MASTER set HOKENNO = new.HOKENNO where HOKENNO = old.HOKENNO;
  update HON_GETUMATU set HOKENNO = new.HOKENNO where HOKENNO = old.HOKENNO;  -- after the cards, which have just kept the old one
end^
create trigger SERVICE_T_SAKI for SERVICE_T after update as
begin
  if (new.SERVICE_CODE = old.SERVICE_CODE and new.SERVICE_NAME is not distinct from old.SERVICE_NAME) then exit;
  update SYOHIN_T set SERVICE_CODE = new.SERVICE_CODE, SERVICE_NAME = new.SERVICE_NAME where SERVICE_CODE = old.SERVICE_CODE;
end^
create trigger NINTEI_T_SAKI for NINTEI_T after update as  -- a limit that was typed stays
begin
  if (new.KEIKAKU_TANI is not distinct from old.KEIKAKU_TANI) then exit;
  update HON_MASTER set GENDO_TANI = new.KEIKAKU_TANI where NINTEI_F = new.NINTEI_F and GENDO_TANI = old.KEIKAKU_TANI;
end^

set term ; ^

-- What the months that are still to be built bring beside their running lines: every record that is not booked, as the
-- build would book it now, and temporary vouchers that were deleted after they had been booked. A month's own records
-- are among them as soon as it is confirmed; from then on its lines belong to the next month.
alter view RENTARU_TEISEI as
  select M.NO_ID DEN_NO,
    (select first 1 D.RIYUU from RENTARU_SAGAKU D where D.DEN_NO = M.NO_ID and D.URIAGE_F = 1 order by D.NO_ID desc) RIYUU,
    cast(null as bigint) SAKU_F, M.HON_CODE, M.SYAIN_CODE, M.FIRST_DAY FIRSTDAY,
    G.TANI, G.URIAGE, G.KOKUHO_SEIKYU, G.KOUHI_SEIKYU, G.RIYOU_SEIKYU, G.ZEI, G.SEIKYU, G.RIEKI
  from SERVICE_MIKEIJOU M left join TEIKYOU_GOUKEI G on G.D_N = M.NO_ID
  union all
  select U.DEN_NO, '伝票削除赤伝', 1, U.HON_CODE, U.SYAIN_CODE, U.FIRSTDAY, M.TANI, U.M_URIAGE, U.KOKUHO_SEIKYU,
    U.KOUHI_SEIKYU, U.RIYOUSA_SEIKYU, U.M_ZEIGOUKEI, U.M_SEIKYU, U.M_RIEKI
  from RENTARU_URIAGE U left join SERVICE_MASTER M on M.NO_ID = U.DEN_NO
  where U.KENMEI_F = 1 and U.AKA_KURO_F = 10;

set term ^ ;

-- The voucher lines that one or several whole months are charged for, each once for each of these months. As before, but
-- a month that has ended keeps its staff members: those of HON_GETUMATU.
alter procedure RENTARU_JISSEKI (V_DATEFROM date, V_DATETO date, V_SYAIN_CODE bigint = null)
  returns (SUBNO_ID bigint, HON_CODE bigint, SYAINCODE bigint, HAJIME date,
    TANI2 bigint, M_KINGAKU bigint, M_ZEIGAKU bigint, M_SEIKYU bigint, M_SIIREGAKU bigint, M_RIEKI bigint,
    KOKUHO_SEIKYU bigint, KOUHI_SEIKYU bigint, RIYOUSA_SEIKYU bigint, FIRST_DAY date) as
  declare OWARI date;
  declare STOP_F bigint;
  declare NYUIN_DAY date;
  declare TAIIN_DAY date;
  declare OWN_CODE bigint;
  declare LAST_DAY date;
  declare KEPT_DAY date;
begin
  select max(FIRST_DAY) from HON_GETUMATU into KEPT_DAY;
  for select NO_ID, HON_CODE, SYAINCODE, HAJIME, OWARI, STOP_F, NYUIN_DAY, TAIIN_DAY,
        coalesce(ARI * TANI2, 0), coalesce(ARI * M_KINGAKU, 0), coalesce(ARI * M_ZEIGAKU, 0), coalesce(ARI * M_SEIKYU, 0),
        coalesce(ARI * M_SIIREGAKU, 0), coalesce(ARI * M_RIEKI, 0), coalesce(ARI * KOKUHO_SEIKYU, 0),
        coalesce(ARI * KOUHI_SEIKYU, 0), coalesce(ARI * RIYOUSA_SEIKYU, 0)
      from (select R.*, iif(RENTARU_KIKAN_F = 3, 0, 1) ARI from RENTARU_TYU R
            where HAJIME <= :V_DATETO and ZEN_OWARI >= :V_DATEFROM)
      into SUBNO_ID, HON_CODE, OWN_CODE, HAJIME, OWARI, STOP_F, NYUIN_DAY, TAIIN_DAY, TANI2, M_KINGAKU, M_ZEIGAKU, M_SEIKYU,
        M_SIIREGAKU, M_RIEKI, KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOUSA_SEIKYU
  do begin
    FIRST_DAY = V_DATEFROM;
    while (FIRST_DAY <= V_DATETO) do
    begin
      LAST_DAY = dateadd(1 month to FIRST_DAY) - 1;
      if (HAJIME <= LAST_DAY and OWARI >= FIRST_DAY
          and (NYUIN_DAY < FIRST_DAY and (STOP_F = 1 or STOP_F = 2 and TAIIN_DAY > LAST_DAY)) is not true) then
      begin
        SYAINCODE = OWN_CODE;
        if (KEPT_DAY > LAST_DAY) then
          select first 1 coalesce(nullif(SYAINCODE, 0), :OWN_CODE) from HON_GETUMATU
            where HON_CODE = :HON_CODE and FIRST_DAY > :LAST_DAY order by HON_CODE, FIRST_DAY into SYAINCODE;
        if (V_SYAIN_CODE is null or coalesce(SYAINCODE, 0) = V_SYAIN_CODE) then suspend;
      end
      FIRST_DAY = dateadd(1 month to FIRST_DAY);
    end
  end
end^

set term ; ^
