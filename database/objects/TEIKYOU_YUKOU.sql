-- The lines of service records that no correction has superseded
create or alter view TEIKYOU_YUKOU as select * from SERVICE_TEIKYOU where MUKOU_F = 1;
