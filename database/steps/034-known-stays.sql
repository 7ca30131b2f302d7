-- The last stay of everybody who is away now, or has been since he rents. Older ones stand in their months' records.
insert into HON_KYUSI (HON_CODE, KYUSI_DAY, SAIKAI_DAY, KIXYUSI_RIYU, KIXYUSI_CODE)
  select HON_CODE, RENTARU_KIYUSI_DAY, iif(STOP_F = 2, maxvalue(RENTARU_SAIKAI_DAY, RENTARU_KIYUSI_DAY), null),
    KIXYUSI_RIYU, KIXYUSI_CODE
  from HON_MASTER where STOP_F in (1, 2) and RENTARU_KIYUSI_DAY is not null;

-- The days of the month under way may have been typed. They stay as they are: typed is what no count explains.
merge into HON_RENTARU_DAY D using (
  with recursive HI as (select 0 N from RDB$DATABASE union all select N + 1 from HI where N < 30)
  select M.HON_CODE, M.FIRST_DAY, count(distinct HI.N) NISUU
  from SERVICEDAY C join HON_RENTARU_DAY M on M.FIRST_DAY > C.M_DAY - extract(day from C.M_DAY) cross join HI
    join RENTARU_TYU R on R.HON_CODE = M.HON_CODE and R.NEBIKI_F is distinct from 2
      and coalesce(R.RENTARU_KAISIDAY, R.HAJIME) <= M.FIRST_DAY + HI.N
      and (R.OWARI > M.FIRST_DAY + HI.N or R.OWARI = M.FIRST_DAY + HI.N and exists (
        select * from RENTARU_TYU N where N.HON_CODE = R.HON_CODE and N.RENTARU_KAISIDAY = R.OWARI + 1))
  where extract(month from M.FIRST_DAY + HI.N) = extract(month from M.FIRST_DAY)
    and not exists (
      select * from HON_KYUSI K where K.HON_CODE = R.HON_CODE and K.KYUSI_DAY <= M.FIRST_DAY + HI.N
        and coalesce(K.SAIKAI_DAY, date '9999-12-31') >= M.FIRST_DAY + HI.N
        and coalesce(R.RENTARU_KAISIDAY, R.HAJIME) <= K.KYUSI_DAY)
  group by 1, 2) K on D.HON_CODE = K.HON_CODE and D.FIRST_DAY = K.FIRST_DAY
when matched and D.NIXTUSUU > 0 then update set TE_NISUU = D.NIXTUSUU - K.NISUU;

-- Who is away for nothing is charged in full again from the next month on, should he be back. A month that is confirmed
-- already has left him free: he gets the amounts of his last full month.
merge into DEN_SUB S using (
  select T.* from SERVICEDAY C
    join RENTARU_TYU R on C.ZEN_KAKU_F = 2 and C.SIME_F is distinct from 2 and R.STOP_F = 1 and R.RENTARU_KIKAN_F = 3
      and R.NYUIN_DAY < dateadd(1 month to C.M_DAY - extract(day from C.M_DAY) + 1)
    join SERVICE_TEIKYOU T on T.NO_ID = (
      select max(NO_ID) from SERVICE_TEIKYOU
      where HON_CODE = R.HON_CODE and SUBNO_ID = R.NO_ID and RENTARU_KIKAN_F = 1 and M_KINGAKU > 0)) T
on S.NO_ID = T.SUBNO_ID
when matched then update set RENTARU_KIKAN_F = 1, RENTARU_KIKAN = '全月', KIXYUSI_DAY = null, TANI2 = T.TANI2,
  M_KINGAKU = T.M_KINGAKU, M_ZEIGAKU = T.M_ZEIGAKU, M_SEIKYU = T.M_SEIKYU, M_SIIREGAKU = T.M_SIIREGAKU,
  M_RIEKI = T.M_RIEKI, RIEKI_RITU = T.RIEKI_RITU, KOKUHO_SEIKYU = T.KOKUHO_SEIKYU, KOUHI_SEIKYU = T.KOUHI_SEIKYU,
  RIYOUSA_SEIKYU = T.RIYOUSA_SEIKYU, UTI_ZEI = T.UTI_ZEI, SOTO_ZEI = T.SOTO_ZEI, UTI_URIAGE = T.UTI_URIAGE,
  SOTO_URIAGE = T.SOTO_URIAGE, HIKAZEI_URIAGE = T.HIKAZEI_URIAGE;
