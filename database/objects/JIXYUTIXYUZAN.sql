-- Orders that are not completed. KANRIXYOU_DAY is the day they are due.
create or alter view JIXYUTIXYUZAN as select * from DEN_MIKANRYOU where MITUMORI_F = 12;
