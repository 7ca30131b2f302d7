-- The voucher lines that one or several whole months are charged for, each once for each of these months: all that run
-- in it, but for those that are suspended throughout. A line without charge has zeros, whatever it still holds. Half a
-- month, or none, holds for the month that is to be confirmed. With a staff member only his lines, with 0 those of
-- nobody; with a user only that user's, without a look at the others.
create or alter procedure RENTARU_JISSEKI (V_DATEFROM date, V_DATETO date, V_SYAIN_CODE bigint = null,
    V_HON_CODE bigint = null)
  returns (SUBNO_ID bigint, HON_CODE bigint, SYAINCODE bigint, HAJIME date,
    TANI2 bigint, M_KINGAKU bigint, M_ZEIGAKU bigint, M_SEIKYU bigint, M_SIIREGAKU bigint, M_RIEKI bigint,
    KOKUHO_SEIKYU bigint, KOUHI_SEIKYU bigint, RIYOUSA_SEIKYU bigint, FIRST_DAY date, RENTARU_KIKAN_F bigint) as
  declare HENKOU_F bigint;
  declare LAST_DAY date;
  declare LAST_OWARI date;  -- up to which everybody's lines are read: before the first of them, for one user
  declare IS_KEPT boolean;
  declare NEXT_DAY date;  -- with which the month after the one to be confirmed begins
begin
  select dateadd(iif(ZEN_KAKU_F = 2 and SIME_F is distinct from 2, 2, 1) month to M_DAY - extract(day from M_DAY) + 1)
    from SERVICEDAY into NEXT_DAY;
  FIRST_DAY = V_DATEFROM;
  while (FIRST_DAY <= V_DATETO) do
  begin
    LAST_DAY = dateadd(1 month to FIRST_DAY) - 1;
    IS_KEPT = exists(select * from HON_GETUMATU where FIRST_DAY > :LAST_DAY);
    LAST_OWARI = iif(V_HON_CODE is null, date '9999-12-31', FIRST_DAY - 1);
    for select NO_ID, HON_CODE, SYAINCODE, HAJIME, RENTARU_KIKAN_F, HENKOU_F, coalesce(TANI2, 0), coalesce(M_KINGAKU, 0),
          coalesce(M_ZEIGAKU, 0), coalesce(M_SEIKYU, 0), coalesce(M_SIIREGAKU, 0), coalesce(M_RIEKI, 0),
          coalesce(KOKUHO_SEIKYU, 0), coalesce(KOUHI_SEIKYU, 0), coalesce(RIYOUSA_SEIKYU, 0)
        from RENTARU_TYU
        where HAJIME <= :LAST_DAY
          and (ZEN_OWARI between :FIRST_DAY and :LAST_OWARI or HON_CODE = :V_HON_CODE and OWARI >= :FIRST_DAY)
          and (NYUIN_DAY < :FIRST_DAY and (STOP_F = 1 or STOP_F = 2 and TAIIN_DAY > :LAST_DAY)) is not true
        into SUBNO_ID, HON_CODE, SYAINCODE, HAJIME, RENTARU_KIKAN_F, HENKOU_F, TANI2, M_KINGAKU,
          M_ZEIGAKU, M_SEIKYU, M_SIIREGAKU, M_RIEKI, KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOUSA_SEIKYU
    do begin
      if (RENTARU_KIKAN_F > 1) then
      begin
        if (HAJIME < NEXT_DAY and FIRST_DAY >= NEXT_DAY and (RENTARU_KIKAN_F = 2 or HENKOU_F is distinct from 3)) then
          select 1, TANI2, M_KINGAKU, M_ZEIGAKU, M_SEIKYU, M_SIIREGAKU, M_RIEKI,
              KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOUSA_SEIKYU
            from RENTARU_ZENGETU where NO_ID = :SUBNO_ID
            into RENTARU_KIKAN_F, TANI2, M_KINGAKU, M_ZEIGAKU, M_SEIKYU, M_SIIREGAKU, M_RIEKI,
              KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOUSA_SEIKYU;
        else if (RENTARU_KIKAN_F = 3) then
          select 0, 0, 0, 0, 0, 0, 0, 0, 0 from RDB$DATABASE
            into TANI2, M_KINGAKU, M_ZEIGAKU, M_SEIKYU, M_SIIREGAKU, M_RIEKI, KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOUSA_SEIKYU;
      end
      if (IS_KEPT) then  -- a month that has ended keeps its staff members
        select first 1 coalesce(nullif(SYAINCODE, 0), :SYAINCODE) from HON_GETUMATU
          where HON_CODE = :HON_CODE and FIRST_DAY > :LAST_DAY order by HON_CODE, FIRST_DAY into SYAINCODE;
      if (V_SYAIN_CODE is null or coalesce(SYAINCODE, 0) = V_SYAIN_CODE) then suspend;
    end
    FIRST_DAY = LAST_DAY + 1;
  end
end
