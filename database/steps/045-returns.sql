-- Who was away for nothing when an older firm was updated between a confirmation and its build is charged in full
-- should he have been back, even if no month before was. What his lines cost is reckoned then.
merge into DEN_SUB S using (
  select R.NO_ID from SERVICEDAY C
    join RENTARU_TYU R on C.ZEN_KAKU_F = 2 and C.SIME_F is distinct from 2 and R.STOP_F = 1 and R.RENTARU_KIKAN_F = 3
      and R.END_F is distinct from 1 and R.NYUIN_DAY < dateadd(1 month to C.M_DAY - extract(day from C.M_DAY) + 1)) R
on S.NO_ID = R.NO_ID
when matched then update set RENTARU_KIKAN_F = 1, RENTARU_KIKAN = '全月', KIXYUSI_DAY = null;
