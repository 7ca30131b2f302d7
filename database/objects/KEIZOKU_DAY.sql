-- The day that goes with the word of KEIZOKU_KUBUN
create or alter function KEIZOKU_DAY (KUBUN varchar(40), KAISIDAY date, NYUIN_DAY date, TAIIN_DAY date, SYURIXYOU_DAY date)
  returns varchar(40) as
begin
  return replace(decode(KUBUN, '終了', SYURIXYOU_DAY, '休止', NYUIN_DAY, '再開', TAIIN_DAY, KAISIDAY), '-', '/')
    || iif(KUBUN = '終了', 'まで', 'から');
end
