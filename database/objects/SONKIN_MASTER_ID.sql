create or alter trigger SONKIN_MASTER_ID            for SONKIN_MASTER before insert as begin new.NO_ID = next value for SONKIN_MASTER_ID; end
