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
