-- What the bank was asked for by an older program, in the months that were over when step 38 changed how that is reckoned
update RIYOU_SEIKYUWORK set HIKIOTOSI_GAKU = maxvalue(0, minvalue(SEIKYU_GOUKEI, ZAN_GAKU))
  where SIHARAI_F = 2 and HIKIOTOSI_GAKU is null
    and dateadd(2 month to FIRST_DAY) <= (select cast(DONE as date) from SCHEMA_STEP where NUMBER = 38);
