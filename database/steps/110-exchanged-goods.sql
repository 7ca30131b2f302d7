-- Whoever exchanged goods was asked so far. What was free for new ones stays so, as it was agreed with its end.
update DEN_SUB set KOUKAN_F = 1 where KENMEI_F = 1 and END_F = 1;
update SERVICE_TEIKYOU set KOUKAN_F = 1 where END_F = 1;

-- What came was marked where only the former goods were charged (-3, with what somebody had chosen before as tens). That
-- holds for the first month that is not confirmed, or for that of its start.
update DEN_SUB set KOUKAN_DAY = maxvalue(RENTARU_KAISIDAY - extract(day from RENTARU_KAISIDAY) + 1, coalesce((
      select dateadd(iif(ZEN_KAKU_F = 2 and SIME_F is distinct from 2, 1, 0) month to M_DAY - extract(day from M_DAY) + 1)
      from SERVICEDAY), date '1900-01-01'))
  where KOBETU_KIKAN_F in (-3, -13, -23);
update SERVICE_TEIKYOU set KOUKAN_DAY = FIRST_DAY where KOBETU_KIKAN_F in (-3, -13, -23);

-- For itself it costs what had been chosen, or what the contract says.
update DEN_SUB set KOBETU_KIKAN_F = decode(KOBETU_KIKAN_F, -13, 1, -23, 2,
    iif(extract(day from RENTARU_KAISIDAY) > 15 and RENTARU_KAISIDAY > KOUKAN_DAY, 2, 1))
  where KOUKAN_DAY is not null;
update SERVICE_TEIKYOU set KOBETU_KIKAN_F = decode(KOBETU_KIKAN_F, -13, 1, -23, 2,
    iif(extract(day from RENTARU_KAISIDAY) > 15 and RENTARU_KAISIDAY > KOUKAN_DAY, 2, 1))
  where KOUKAN_DAY is not null;
