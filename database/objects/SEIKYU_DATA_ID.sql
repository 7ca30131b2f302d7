create or alter trigger SEIKYU_DATA_ID              for SEIKYU_DATA before insert as begin new.NO_ID = next value for SEIKYU_DATA_ID; end
