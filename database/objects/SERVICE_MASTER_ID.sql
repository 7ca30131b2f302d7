create or alter trigger SERVICE_MASTER_ID           for SERVICE_MASTER before insert as begin new.NO_ID = next value for SERVICE_MASTER_ID; end
