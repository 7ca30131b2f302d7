-- A user's next bill as it stands: what was carried in and changed since, what he has paid, what is due.
create or alter procedure RIYOU_MISYUU (V_HON_CODE bigint) returns (V_SEIKYU bigint, V_NYUKIN bigint, V_ZAN bigint) as
  declare V_KAISI_DAY date;
  declare V_TYOUSEI bigint;
begin
  select dateadd(1 day to SIMEDAY) from SERVICEDAY into V_KAISI_DAY;
  execute procedure RIYOUSEIKYU_INSAKU(V_HON_CODE, V_KAISI_DAY, date '9999-12-31', null)
    returning_values V_TYOUSEI, V_NYUKIN, V_SEIKYU, V_ZAN;
  V_SEIKYU = V_SEIKYU + V_TYOUSEI;
  suspend;
end
