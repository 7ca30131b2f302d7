create or alter trigger CODE_T_NO for CODE_T before update as begin new.CODE = next value for CODEWORK_NO; end
