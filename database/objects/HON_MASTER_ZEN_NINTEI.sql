-- A certification is replaced by one of a later month. If it had not begun itself, its first day is only corrected.
create or alter trigger HON_MASTER_ZEN_NINTEI for HON_MASTER after update as
begin
  if (new.KAIGONINTEI_DAY1 - extract(day from new.KAIGONINTEI_DAY1) >= coalesce(old.KAIGONINTEI_DAY1, date '0001-01-01')
      and coalesce(old.KAIGONINTEI_DAY1, KYOU()) <= KYOU()) then
    update or insert into HON_ZEN_NINTEI values (old.HON_CODE,
      old.NINTEI_F, old.NIN_SINSEI_F, old.YOBOU_F, old.YOBOU, old.GENDO_TANI, old.KEIKAKU_TANI,
      old.NINTEI_NEN, old.NINTEI_TUKI, old.KAIGONINTEI_DAY1, old.KAIGONINTEI_DAY2);
end
