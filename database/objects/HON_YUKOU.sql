-- The users whose cards are not deleted
create or alter view HON_YUKOU as select * from HON_MASTER where SAKUJIXYO_F = 1;
