-- What the bank may draw for a bill on a day, past or to come: the bill's new charges, as far as he owes them. What was
-- charged since, by a raised month or the next build, is on the next bill and its request, even on the same day.
create or alter function HIKIOTOSI_ZAN (V_HON_CODE bigint, V_FIRST_DAY date, V_DAY date) returns bigint as
  declare V_NEW bigint;
  declare V_OWED bigint;
  declare V_ON_NEXT_BILL bigint;
begin
  V_NEW = SINKI_ZAN(V_HON_CODE, V_FIRST_DAY, V_DAY);
  V_OWED = TOUJI_ZAN(V_HON_CODE, V_DAY);
  V_ON_NEXT_BILL = (select V_SEIKYU from RIYOU_SINKI(dateadd(1 month to :V_FIRST_DAY), :V_DAY - 1, :V_HON_CODE));
  return maxvalue(0, minvalue(V_NEW, V_OWED - V_ON_NEXT_BILL));
end
