-- The offices whose cards are not deleted
create or alter view SISETU_YUKOU as select * from SISETU_T where SAKUJIXYO_F = 1;
