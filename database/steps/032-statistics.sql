-- The server chooses by the indexes' statistics which table a query reads first. They must all be as old.
set term ^ ;
execute block as
  declare NAME varchar(63);
begin
  for select trim(RDB$INDEX_NAME) from RDB$INDICES where RDB$SYSTEM_FLAG = 0 into NAME do
    execute statement 'set statistics index "' || NAME || '"';
end^
set term ; ^
