-- Users who rent in a month, with the units that the insurance counts and with what keeps their rentals from being
-- claimed (不備). Without a staff member: of all.
create or alter procedure RENTARU_FUBI (V_DATEFROM date, V_DATETO date, V_SYAIN_CODE bigint)
  returns (HON_CODE bigint, TANI bigint, GENDO_TANI bigint, KIGEN bigint, YOBOU bigint, SINSEI bigint) as
begin
  for select H.HON_CODE, R.TANI, TUKI_KEIKAKU(H.HON_CODE, H.KAIGONINTEI_DAY1, H.GENDO_TANI, :V_DATETO),
        iif(NINTEI_KIRE(H.KAIGONINTEI_DAY2, :V_DATETO)
          and (H.KAIGONINTEI_DAY2 is not null or H.NIN_SINSEI_F is distinct from 2), R.HOKEN, 0),
        iif(H.YOBOU_F = 2, R.KAIGO, 0), iif(H.NIN_SINSEI_F = 2, R.HOKEN, 0)
      from (select HON_CODE, sum(iif(HIYOU_F < 3, TANI2, 0)) TANI, max(iif(HIYOU_F < 3, 1, 0)) HOKEN,
              max(iif(HIYOU_F < 3 and YOBOU_F = 1, 1, 0)) KAIGO
            from RENTARU_TYU where HAJIME <= :V_DATETO and ZEN_OWARI >= :V_DATEFROM group by HON_CODE) R
        join HON_MASTER H on H.HON_CODE = R.HON_CODE
      where R.TANI is not null and (:V_SYAIN_CODE is null or H.SYAINCODE = :V_SYAIN_CODE)
      into HON_CODE, TANI, GENDO_TANI, KIGEN, YOBOU, SINSEI
  do suspend;
end
