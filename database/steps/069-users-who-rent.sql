-- Who rents is asked of all running lines in one go, for a staff member too. A line that changes has an index less.

set term ^ ;

-- Users who rent in a month, with the units that the insurance counts and with what keeps their rentals from being
-- claimed (不備). Without a staff member: of all.
alter procedure RENTARU_FUBI (V_DATEFROM date, V_DATETO date, V_SYAIN_CODE bigint)
  returns (HON_CODE bigint, TANI bigint, GENDO_TANI bigint, KIGEN bigint, YOBOU bigint, SINSEI bigint) as
begin
  for select H.HON_CODE, R.TANI, H.GENDO_TANI, iif(H.KAIGONINTEI_DAY2 < :V_DATETO, R.HOKEN, 0),
        iif(H.YOBOU_F = 2, R.KAIGO, 0), iif(H.NIN_SINSEI_F = 2, R.HOKEN, 0)
      from (select HON_CODE, sum(iif(HIYOU_F < 3, TANI2, 0)) TANI, max(iif(HIYOU_F = 1, 1, 0)) HOKEN,
              max(iif(HIYOU_F < 3 and YOBOU_F = 1, 1, 0)) KAIGO
            from RENTARU_TYU where HAJIME <= :V_DATETO and ZEN_OWARI >= :V_DATEFROM group by HON_CODE) R
        join HON_MASTER H on H.HON_CODE = R.HON_CODE
      where R.TANI is not null and (:V_SYAIN_CODE is null or H.SYAINCODE = :V_SYAIN_CODE)
      into HON_CODE, TANI, GENDO_TANI, KIGEN, YOBOU, SINSEI
  do suspend;
end^

set term ; ^

drop procedure RENTARU_TANI;
alter view RENTARU_TYU as
  select S.*,
    maxvalue(KANRIXYOU_DAY, coalesce(RENTARU_KAISIDAY, KANRIXYOU_DAY)) as HAJIME,
    coalesce(RENTARU_SYURIXYOU_DAY, date '9999-12-31') as OWARI,
    iif(KENMEI_F = 1 and KANRIXYOU_DAY is not null, coalesce(RENTARU_SYURIXYOU_DAY, date '9999-12-31'), null) as ZEN_OWARI
  from DEN_SUB S where KENMEI_F = 1 and KANRIXYOU_F = 2 and KANRIXYOU_DAY is not null;
drop index DEN_SUB_HON_OWARI;
