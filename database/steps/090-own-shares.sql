-- Who pays all himself, or has public funds, was insured by the share of his latest record that says one.
update HON_MASTER H set HONRAI_RITU =
    iif(HIYOU_F < 3 and coalesce(SEIKATUHOGO_F, 1) < 2 and HOKEN_RITU > 0, HOKEN_RITU, (
      select first 1 M.HOKEN_RITU from SERVICE_MASTER M
      where M.HON_CODE = H.HON_CODE and M.MUKOU_F = 1 and M.HIYOU_F < 3 and coalesce(M.SEIKATUHOGO_F, 1) < 2
        and M.HOKEN_RITU > 0
      order by M.NEN desc, M.TUKI desc, M.NO_ID desc));
update HON_GETUMATU G set HONRAI_RITU =
    iif(HIYOU_F < 3 and coalesce(SEIKATUHOGO_F, 1) < 2 and HOKEN_RITU > 0, HOKEN_RITU,
      (select H.HONRAI_RITU from HON_MASTER H where H.HON_CODE = G.HON_CODE));
update HON_ZEN_NINTEI Z set FIRST_DAY = (
    select H.KAIGONINTEI_DAY1 - extract(day from H.KAIGONINTEI_DAY1) + 1 from HON_MASTER H where H.HON_CODE = Z.HON_CODE);
delete from HON_ZEN_NINTEI where FIRST_DAY is null or KAIGONINTEI_DAY1 >= FIRST_DAY;  -- it was taken back since
