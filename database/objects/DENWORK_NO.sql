create or alter trigger DENWORK_NO for DENWORK before update as begin new.NO_ID = next value for DENWORK_NO; end
