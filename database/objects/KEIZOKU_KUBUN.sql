-- What a rental line is called in the month that begins on V_DATEFROM. An end wins.
create or alter function KEIZOKU_KUBUN (KAISIDAY date, END_F bigint, STOP_F bigint, TAIIN_DAY date, V_DATEFROM date)
  returns varchar(40) as
begin
  if (END_F = 1) then return '終了';
  if (STOP_F = 1) then return '休止';
  if (STOP_F = 2 and TAIIN_DAY >= V_DATEFROM) then return '再開';
  return iif(KAISIDAY >= V_DATEFROM, '開始', '継続');
end
