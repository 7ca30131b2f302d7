set term ^ ;

-- What changes a balance between two builds: write-offs, and what was corrected or deleted in the months billed so far.
alter procedure RIYOU_TYOUSEI (V_STARTDAY date, V_CODE bigint) returns (V_TYOUSEI bigint) as
begin
  V_TYOUSEI =
    (select coalesce(sum(SON_SEIKYU), 0) from RENTARU_URIAGE
      where HON_CODE = :V_CODE and FIRSTDAY >= :V_STARTDAY and KENMEI_F = 10
      plan (RENTARU_URIAGE index (RENTARU_URIAGE_HON)))
    + (select coalesce(sum(RIYOUSA_SEIKYU), 0) from SERVICE_TEIKYOU
      where HON_CODE = :V_CODE and RIYOU_SEIKYU_DAY >= :V_STARTDAY
        and NEN * 12 + TUKI < extract(year from :V_STARTDAY) * 12 + extract(month from :V_STARTDAY)
      plan (SERVICE_TEIKYOU index (SERVICE_TEIKYOU_HON)));
  suspend;
end^

set term ; ^
