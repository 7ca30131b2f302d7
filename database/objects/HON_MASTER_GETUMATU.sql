-- A month's first change of a card keeps it as that month found it, in HON_GETUMATU. Names are not compared: they
-- follow their masters in both.
create or alter trigger HON_MASTER_GETUMATU for HON_MASTER after update as
  declare BEGINS date;
begin
  BEGINS = KYOU() - extract(day from KYOU()) + 1;
  if (BEGINS is not null and (
      new.SYAINCODE is distinct from old.SYAINCODE or new.SYISETU_CODE is distinct from old.SYISETU_CODE
      or new.KEA_KODE is distinct from old.KEA_KODE or new.KEAPLAN_SAKUSEI_F is distinct from old.KEAPLAN_SAKUSEI_F
      or new.HOKENNO is distinct from old.HOKENNO or new.HIHOKENNNO is distinct from old.HIHOKENNNO
      or new.NINTEI_F is distinct from old.NINTEI_F or new.NIN_SINSEI_F is distinct from old.NIN_SINSEI_F
      or new.YOBOU_F is distinct from old.YOBOU_F or new.YOBOU is distinct from old.YOBOU
      or new.GENDO_TANI is distinct from old.GENDO_TANI or new.KEIKAKU_TANI is distinct from old.KEIKAKU_TANI
      or new.NINTEI_NEN is distinct from old.NINTEI_NEN or new.NINTEI_TUKI is distinct from old.NINTEI_TUKI
      or new.KAIGONINTEI_DAY1 is distinct from old.KAIGONINTEI_DAY1
      or new.KAIGONINTEI_DAY2 is distinct from old.KAIGONINTEI_DAY2
      or new.HIYOU_F is distinct from old.HIYOU_F or new.HOKEN_RITU is distinct from old.HOKEN_RITU
      or new.SEIKATUHOGO_F is distinct from old.SEIKATUHOGO_F
      or new.KOUHI_RITU1 is distinct from old.KOUHI_RITU1 or new.KOUHI_RITU2 is distinct from old.KOUHI_RITU2
      or new.JIXYUKIXYUUSYA_NO is distinct from old.JIXYUKIXYUUSYA_NO or new.FUTANSYA_NO is distinct from old.FUTANSYA_NO)
      and not exists (select * from HON_GETUMATU where HON_CODE = old.HON_CODE and FIRST_DAY = :BEGINS)) then
    insert into HON_GETUMATU values (old.HON_CODE, :BEGINS, old.SYAINCODE, old.SYAIN,
      old.SYISETU_CODE, old.SISETU_NAME, old.JIGYOSHANO, old.KEA_KODE, old.KEA_NAME,
      old.KEAPLAN_SAKUSEI_F, old.HOKENNO, old.HIHOKENNNO,
      old.NINTEI_F, old.NIN_SINSEI_F, old.YOBOU_F, old.YOBOU, old.GENDO_TANI, old.KEIKAKU_TANI,
      old.NINTEI_NEN, old.NINTEI_TUKI, old.KAIGONINTEI_DAY1, old.KAIGONINTEI_DAY2,
      old.HIYOU_F, old.HOKEN_RITU, old.SEIKATUHOGO_F, old.KOUHI_RITU1, old.KOUHI_RITU2,
      old.JIXYUKIXYUUSYA_NO, old.FUTANSYA_NO, old.HONRAI_RITU);
end
