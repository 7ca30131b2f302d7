-- What a user owed on a day's morning: the balance of his latest bill of a month that was over, and what was charged and
-- paid since.
create or alter function TOUJI_ZAN (V_HON_CODE bigint, V_DAY date) returns bigint as
  declare V_FIRST_DAY date;
begin
  select max(FIRST_DAY) from RIYOU_SEIKYUWORK
    where HON_CODE = :V_HON_CODE and FIRST_DAY <= dateadd(-1 month to :V_DAY) into V_FIRST_DAY;
  return (
    select V_SEIKYU_GOUKEI
    from RIYOUSEIKYU_INSAKU(:V_HON_CODE, dateadd(1 month to :V_FIRST_DAY), :V_DAY - 1, null));
end
