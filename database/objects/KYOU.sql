-- The day of the program's clock, which it tells with its first transaction of a day.
create or alter function KYOU returns date as
begin return cast(rdb$get_context('USER_SESSION', 'KYOU') as date); end
