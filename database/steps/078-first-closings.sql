-- A supplier who was registered while an older month was still open for purchases counted as closed in it: what he
-- had delivered then could not be inspected. Whoever was never closed begins with the month that is open.
merge into SIIRE_T S using (
    select T.SIIRESAKICODE, iif(T.SIME_DAY > 28, M.LAST, M.LAST - extract(day from M.LAST) + T.SIME_DAY) CLOSED
    from SIIRE_T T
      cross join (
        select cast(HON_SIME_NEN || '-' || HON_SIME_TUKI || '-1' as date) - 1 LAST from KAIGAKE_DAY
        where HON_SIME_NEN > 0 and HON_SIME_TUKI > 0) M
    where T.SIME_DAY > 0
      and not exists (select 1 from KAIGAKE_SIIRE_MASTER where SIIRE_CODE = T.SIIRESAKICODE and SIME_F = 2)) O
  on O.SIIRESAKICODE = S.SIIRESAKICODE and S.SAISIN_SIME_DAY > O.CLOSED
  when matched then update set SAISIN_SIME_DAY = O.CLOSED;
