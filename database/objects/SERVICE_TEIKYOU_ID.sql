create or alter trigger SERVICE_TEIKYOU_ID          for SERVICE_TEIKYOU before insert as begin new.NO_ID = next value for SERVICE_TEIKYOU_ID; end
