-- The firm's accounts that are in use
create or alter view FURIKOMI_YUKOU as select * from FURIKOMI_KINYU_T where SAKUJIXYO_F = 1;
