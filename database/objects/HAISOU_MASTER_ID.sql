create or alter trigger HAISOU_MASTER_ID            for HAISOU_MASTER before insert as begin new.NO_ID = next value for HAISOU_MASTER_ID; end
