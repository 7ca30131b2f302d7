-- RENTARU_FUBI, and who is in which list. Mind the order of the days: the last one comes first.
create or alter procedure FUBI_TANTOU (V_DATETO date, V_DATEFROM date, V_SYAIN_CODE bigint) as
  declare HON_CODE bigint;
  declare TANI bigint;
  declare GENDO_TANI bigint;
  declare KIGEN bigint;
  declare YOBOU bigint;
  declare SINSEI bigint;
begin
  delete from KIGEN_WORK;
  delete from YOBOU_FUBI;
  delete from SINSEI_FUBI;
  delete from TANI_WORK;
  for select * from RENTARU_FUBI(:V_DATEFROM, :V_DATETO, :V_SYAIN_CODE)
      into HON_CODE, TANI, GENDO_TANI, KIGEN, YOBOU, SINSEI do
  begin
    insert into TANI_WORK (HON_CODE, TANI, KEIKAKU_TANI) values (:HON_CODE, :TANI, :GENDO_TANI);
    if (KIGEN = 1) then insert into KIGEN_WORK (HON_CODE) values (:HON_CODE);
    if (YOBOU = 1) then insert into YOBOU_FUBI (HON_CODE) values (:HON_CODE);
    if (SINSEI = 1) then insert into SINSEI_FUBI (HON_CODE) values (:HON_CODE);
  end
end
