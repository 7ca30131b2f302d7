-- What one user paid on his share of the rentals in a period
create or alter procedure NYUKIN_RIYOUGOUKEI (V_STARTDAY date, V_END_DAY date, V_CODE bigint) returns (V_NYUKIN bigint) as
begin
  select coalesce(sum(M_NYUKINGOUKEI), 0) from RIYOU_NYUKIN
    where HON_CODE = :V_CODE and NYUKIN_DAY2 between :V_STARTDAY and :V_END_DAY
    plan (RIYOU_NYUKIN "NYUKIN-MASTER" index (NYUKIN_MASTER_HON)) into V_NYUKIN;
  suspend;
end
