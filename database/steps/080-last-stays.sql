-- Who was away when all his rentals ended is away still, should that end be taken back. His card has forgotten it; the
-- lines that ended with it know.
insert into HON_KYUSI (HON_CODE, KYUSI_DAY, KIXYUSI_RIYU, KIXYUSI_CODE)
  select H.HON_CODE, S.LEFT_DAY, iif(H.RENTARU_KIYUSI_DAY = S.LEFT_DAY, H.KIXYUSI_RIYU, null),
    iif(H.RENTARU_KIYUSI_DAY = S.LEFT_DAY, H.KIXYUSI_CODE, null)
  from HON_MASTER H join (
    select HON_CODE, RENTARU_SYURIXYOU_DAY, max(NYUIN_DAY) LEFT_DAY
    from DEN_SUB where KENMEI_F = 1 and END_F = 1 and STOP_F = 1 and NYUIN_DAY is not null
    group by 1, 2) S on S.HON_CODE = H.HON_CODE and S.RENTARU_SYURIXYOU_DAY = H.RENTARU_END_DAY
  where H.REN_F = 1 and not exists (
    select * from HON_KYUSI K
    where K.HON_CODE = H.HON_CODE and coalesce(K.SAIKAI_DAY, date '9999-12-31') >= S.LEFT_DAY);

-- The days of the month under way stay as they are: what the office has typed is what no count explains.
merge into HON_RENTARU_DAY D using (
  with recursive HI as (select 0 N from RDB$DATABASE union all select N + 1 from HI where N < 30)
  select M.HON_CODE, M.FIRST_DAY, count(distinct iif(
      coalesce(S.RENTARU_KAISIDAY, S.KANRIXYOU_DAY) <= M.FIRST_DAY + HI.N
      and S.RENTARU_SYURIXYOU_DAY > M.FIRST_DAY + HI.N
      and not (coalesce(S.RENTARU_KAISIDAY, S.KANRIXYOU_DAY) <= K.KYUSI_DAY and K.KYUSI_DAY <= M.FIRST_DAY + HI.N),
      HI.N, null)) NISUU
  from SERVICEDAY C join HON_RENTARU_DAY M on M.FIRST_DAY > C.M_DAY - extract(day from C.M_DAY)
    join HON_MASTER H on H.HON_CODE = M.HON_CODE and H.REN_F = 1
    join HON_KYUSI K on K.HON_CODE = M.HON_CODE and K.SAIKAI_DAY is null
    join DEN_SUB S on S.HON_CODE = M.HON_CODE and S.KENMEI_F = 1 and S.KANRIXYOU_F = 2 and S.NEBIKI_F is distinct from 2
    cross join HI
  where extract(month from M.FIRST_DAY + HI.N) = extract(month from M.FIRST_DAY)
  group by 1, 2) K on D.HON_CODE = K.HON_CODE and D.FIRST_DAY = K.FIRST_DAY
when matched and D.NIXTUSUU > 0 then update set TE_NISUU = D.NIXTUSUU - K.NISUU;
