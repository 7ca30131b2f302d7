create or alter trigger JNOWORK_NO for JNOWORK before update as begin new.J_NO = next value for JNOWORK_NO; end
