-- The units of a user's plan in a month, by his card's certification. Until that begins, the former one's hold.
create or alter function TUKI_KEIKAKU (HON_CODE bigint, KAIGONINTEI_DAY1 date, GENDO_TANI bigint, V_DATETO date)
  returns bigint as
begin
  if (KAIGONINTEI_DAY1 > V_DATETO) then
    return coalesce((
      select first 1 Z.GENDO_TANI from HON_ZEN_NINTEI Z where Z.HON_CODE = :HON_CODE and Z.FIRST_DAY > :V_DATETO
      order by Z.FIRST_DAY), GENDO_TANI);
  return GENDO_TANI;
end
