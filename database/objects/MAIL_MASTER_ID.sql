create or alter trigger MAIL_MASTER_ID              for MAIL_MASTER before insert as begin new.M_NO = next value for MAIL_MASTER_ID; end
