-- So far the last that was typed had told what a line's month is charged as, and its stay's month what was agreed for it.
update HON_KYUSI K set
  KYUSI_KIKAN_F = (select RENTARU_KIKAN_F from HON_RENTARU_DAY D
    where D.HON_CODE = K.HON_CODE and D.FIRST_DAY = K.KYUSI_DAY - extract(day from K.KYUSI_DAY) + 1),
  SAIKAI_KIKAN_F = (select RENTARU_KIKAN_F from HON_RENTARU_DAY D
    where D.HON_CODE = K.HON_CODE and D.FIRST_DAY = K.SAIKAI_DAY - extract(day from K.SAIKAI_DAY) + 1);

-- Whoever charges less than the whole month for what has ended, has agreed so with its end; unless the user was away all
-- that month, and is charged nothing anyway.
update DEN_SUB set KOBETU_KIKAN_F = 1, SYURIXYOU_KIKAN_F = iif(RENTARU_KIKAN_F = 3 and STOP_F = 1
    and NYUIN_DAY <= RENTARU_SYURIXYOU_DAY - extract(day from RENTARU_SYURIXYOU_DAY), null, RENTARU_KIKAN_F)
  where KENMEI_F = 1 and END_F = 1 and RENTARU_KIKAN_F > 1 and KOBETU_KIKAN_F is null;
update SERVICE_TEIKYOU set KOBETU_KIKAN_F = 1, SYURIXYOU_KIKAN_F = RENTARU_KIKAN_F
  where END_F = 1 and RENTARU_KIKAN_F > 1 and KOBETU_KIKAN_F is null
    and extract(year from RENTARU_SYURIXYOU_DAY) = NEN and extract(month from RENTARU_SYURIXYOU_DAY) = TUKI;

-- Of what runs on, it was agreed for a stay of that month. Only who is away has anything for nothing.
merge into DEN_SUB S using (
  select distinct L.NO_ID
  from DEN_SUB L join HON_KYUSI K on K.HON_CODE = L.HON_CODE and K.KYUSI_DAY >= coalesce(L.RENTARU_KAISIDAY, L.KANRIXYOU_DAY)
    cross join (
      select dateadd(iif(ZEN_KAKU_F = 2 and SIME_F is distinct from 2, 1, 0) month to M_DAY - extract(day from M_DAY) + 1)
        FIRST_DAY from SERVICEDAY) M
  where L.KENMEI_F = 1 and L.KANRIXYOU_F = 2 and L.END_F is distinct from 1 and L.RENTARU_KIKAN_F > 1
    and L.KOBETU_KIKAN_F is null and L.HENKOU_F is distinct from 3
    and (K.SAIKAI_DAY is null and L.RENTARU_KIKAN_F = 3
      or K.KYUSI_DAY >= M.FIRST_DAY and L.RENTARU_KIKAN_F in (3, K.KYUSI_KIKAN_F)
      or K.SAIKAI_DAY >= M.FIRST_DAY and L.RENTARU_KIKAN_F in (3, K.SAIKAI_KIKAN_F))) A on A.NO_ID = S.NO_ID
when matched then update set KOBETU_KIKAN_F = 1;
merge into SERVICE_TEIKYOU S using (
  select distinct L.NO_ID
  from SERVICE_TEIKYOU L join HON_KYUSI K on K.HON_CODE = L.HON_CODE and K.KYUSI_DAY >= L.RENTARU_KAISIDAY
  where L.RENTARU_KIKAN_F > 1 and L.KOBETU_KIKAN_F is null and L.HENKOU_F is distinct from 3
    and (extract(year from K.KYUSI_DAY) = L.NEN and extract(month from K.KYUSI_DAY) = L.TUKI
        and L.RENTARU_KIKAN_F in (3, K.KYUSI_KIKAN_F)
      or extract(year from K.SAIKAI_DAY) = L.NEN and extract(month from K.SAIKAI_DAY) = L.TUKI
        and L.RENTARU_KIKAN_F in (3, K.SAIKAI_KIKAN_F))) A on A.NO_ID = S.NO_ID
when matched then update set KOBETU_KIKAN_F = 1;
