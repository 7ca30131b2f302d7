-- The sales rows of a period, summed. Those without a staff member stand under 0.
create or alter procedure URIAGE_KIKAN (V_DATEFROM date, V_DATETO date)
  returns (SYAIN_CODE bigint, KENMEI_F bigint, URIAGE bigint, RIEKI bigint) as
begin
  for select coalesce(SYAIN_CODE, 0), coalesce(KENMEI_F, 0), sum(M_URIAGE), sum(M_RIEKI) from RENTARU_URIAGE
      where FIRSTDAY between :V_DATEFROM and :V_DATETO group by 1, 2
      into SYAIN_CODE, KENMEI_F, URIAGE, RIEKI
  do suspend;
end
