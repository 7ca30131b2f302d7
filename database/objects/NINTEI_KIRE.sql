-- Whether a certification ends before a month, whose last day it is: for the lists, as endsBefore says it for all that
-- is saved (customers/certificate.h).
create or alter function NINTEI_KIRE (KAIGONINTEI_DAY2 date, LAST_DAY date) returns boolean as
begin
  return KAIGONINTEI_DAY2 is null or KAIGONINTEI_DAY2 < LAST_DAY - 1;
end
