-- As the program rounds: halves go to the even neighbour.
create or alter function MARUME (GAKU numeric(18,4)) returns bigint as
begin
  return round(GAKU) - iif(abs(GAKU - trunc(GAKU)) = 0.5 and mod(round(GAKU), 2) <> 0, sign(GAKU), 0);
end
