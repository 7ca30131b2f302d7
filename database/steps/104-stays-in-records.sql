-- What a record says of a stay is looked for among its user's own from now on. Those that only records know are added. All
-- of them are over before the first month that is not confirmed, so nobody is charged otherwise. Without a return they
-- end with the month in which they began: who was away longer has no record.
insert into HON_KYUSI (HON_CODE, KYUSI_DAY, SAIKAI_DAY, KIXYUSI_RIYU, KIXYUSI_CODE, SUITEI_F)
  select HON_CODE, LEFT_DAY, minvalue(coalesce(BACK_DAY, MONTHS_END), NEXT_DAY), REASON, REASON_CODE,
    iif(BACK_DAY <= NEXT_DAY, null, 1)
  from (
    select R.*, dateadd(1 month to LEFT_DAY - extract(day from LEFT_DAY) + 1) - 1 MONTHS_END,
      minvalue(
        coalesce(lead(LEFT_DAY) over (partition by HON_CODE order by LEFT_DAY), date '9999-12-31'),
        coalesce((select min(KYUSI_DAY) from HON_KYUSI K where K.HON_CODE = R.HON_CODE and K.KYUSI_DAY > R.LEFT_DAY),
          date '9999-12-31')) NEXT_DAY
    from (
      select HON_CODE, RENTARU_KIYUSI_DAY LEFT_DAY, max(KIXYUSI_RIYU) REASON, max(KIXYUSI_CODE) REASON_CODE,
        max(iif(RENTARU_SAIKAI_DAY between RENTARU_KIYUSI_DAY and LAST_DAY, RENTARU_SAIKAI_DAY, null)) BACK_DAY
      from (
        select M.*, dateadd(1 month to cast(NEN || '-' || TUKI || '-1' as date)) - 1 LAST_DAY
        from SERVICE_MASTER M where MUKOU_F = 1 and NEN > 0 and RENTARU_KIYUSI_DAY is not null)
      where RENTARU_KIYUSI_DAY <= LAST_DAY
      group by 1, 2) R) S
  where not exists (
    select * from HON_KYUSI K where K.HON_CODE = S.HON_CODE
      and S.LEFT_DAY between K.KYUSI_DAY and coalesce(K.SAIKAI_DAY, date '9999-12-31'));

-- Within a longer stay a temporary voucher may tell of a return: he had left again by the end of its month. Who is still
-- away is charged nothing, and stays so until somebody types when he was back.
insert into HON_KYUSI (HON_CODE, KYUSI_DAY, SAIKAI_DAY, KIXYUSI_RIYU, KIXYUSI_CODE, SUITEI_F, SAIKAI_KIKAN_F)
  select K.HON_CODE, M.LAST_DAY, K.SAIKAI_DAY, K.KIXYUSI_RIYU, K.KIXYUSI_CODE, K.SUITEI_F, K.SAIKAI_KIKAN_F
  from SERVICEDAY C cross join HON_KYUSI K join (
    select HON_CODE, RENTARU_KIYUSI_DAY, max(RENTARU_SAIKAI_DAY) BACK_DAY,
      max(dateadd(1 month to cast(NEN || '-' || TUKI || '-1' as date)) - 1) LAST_DAY
    from SERVICE_MASTER where MUKOU_F = 1 and SAI_GEN_F = 1 and NEN > 0 and RENTARU_SAIKAI_DAY >= RENTARU_KIYUSI_DAY
    group by 1, 2) M
  on M.HON_CODE = K.HON_CODE and M.RENTARU_KIYUSI_DAY = K.KYUSI_DAY
  where M.BACK_DAY <= M.LAST_DAY and M.LAST_DAY < K.SAIKAI_DAY and K.SAIKAI_DAY <= C.M_DAY - extract(day from C.M_DAY);
merge into HON_KYUSI K using (
  select HON_CODE, RENTARU_KIYUSI_DAY, max(RENTARU_SAIKAI_DAY) BACK_DAY
  from SERVICE_MASTER where MUKOU_F = 1 and SAI_GEN_F = 1 and RENTARU_SAIKAI_DAY >= RENTARU_KIYUSI_DAY
  group by 1, 2) M
on M.HON_CODE = K.HON_CODE and M.RENTARU_KIYUSI_DAY = K.KYUSI_DAY and exists (
  select * from HON_KYUSI N where N.HON_CODE = K.HON_CODE and N.KYUSI_DAY > M.BACK_DAY and N.SAIKAI_DAY = K.SAIKAI_DAY)
when matched then update set SAIKAI_DAY = M.BACK_DAY, SUITEI_F = null, SAIKAI_KIKAN_F = null;
