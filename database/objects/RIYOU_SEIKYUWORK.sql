-- What a bill tells beside what is stored on it. Booking a payment changes no bill: M_NYUKINGOUKEI is what was paid since
-- it was built, M_TYOUSEI what was corrected, M_SEIKYUZAN what is open; NYUKIN_F is 1 while it is open, 2 when it is paid.
-- TOU_SEIKYU is what it charges for the first time, GOUKEI_TIXYOUSEI what it changes on older months: corrections that
-- lower them, and write-offs. SEIKYU_GOUKEI is both. The procedures read only the user's rows.
alter table RIYOU_SEIKYUWORK
  alter M_NYUKINGOUKEI computed by ((
    select V_NYUKIN from NYUKIN_RIYOUGOUKEI(
      dateadd(1 month to RIYOU_SEIKYUWORK.FIRST_DAY), date '9999-12-31', RIYOU_SEIKYUWORK.HON_CODE))),
  alter M_TYOUSEI computed by ((
    select V_TYOUSEI from RIYOU_TYOUSEI(dateadd(1 month to RIYOU_SEIKYUWORK.FIRST_DAY), RIYOU_SEIKYUWORK.HON_CODE))),
  alter M_SEIKYUZAN computed by (ZAN_GAKU + M_TYOUSEI - M_NYUKINGOUKEI),
  alter NYUKIN_F computed by (iif(M_SEIKYUZAN > 0, 1, 2)),
  alter TOU_SEIKYU computed by ((
    select V_SEIKYU from RIYOU_SINKI(
      RIYOU_SEIKYUWORK.FIRST_DAY, dateadd(1 month to RIYOU_SEIKYUWORK.FIRST_DAY) - 1, RIYOU_SEIKYUWORK.HON_CODE))),
  alter GOUKEI_TIXYOUSEI computed by (SEIKYU_GOUKEI - (
    select V_SEIKYU from RIYOU_SINKI(
      RIYOU_SEIKYUWORK.FIRST_DAY, dateadd(1 month to RIYOU_SEIKYUWORK.FIRST_DAY) - 1, RIYOU_SEIKYUWORK.HON_CODE)));
