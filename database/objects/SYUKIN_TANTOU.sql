-- Who collects what is owed on a sale or works: whoever has sold it, else whoever looks after its user by now. Nobody
-- where neither is employed any more.
create or alter function SYUKIN_TANTOU (V_SYAINCODE bigint, V_HON_CODE bigint) returns bigint as
begin
  return coalesce(
    (select SYAINCODE from SYAIN_ZAISYOKU where SYAINCODE = :V_SYAINCODE),
    (select S.SYAINCODE from HON_MASTER H join SYAIN_ZAISYOKU S on S.SYAINCODE = H.SYAINCODE
      where H.HON_CODE = :V_HON_CODE));
end
