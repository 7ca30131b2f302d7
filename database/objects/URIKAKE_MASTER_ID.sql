create or alter trigger URIKAKE_MASTER_ID           for URIKAKE_MASTER before insert as begin new.NO_ID = next value for URIKAKE_MASTER_ID; end
