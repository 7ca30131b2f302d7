create or alter trigger CODEWORK_NO for CODEWORK before update as begin new.CODE_NO = next value for CODEWORK_NO; end
