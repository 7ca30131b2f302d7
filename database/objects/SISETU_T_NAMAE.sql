-- An office takes the name that belongs to its code from the master.
create or alter trigger SISETU_T_NAMAE for SISETU_T before insert or update as
begin select SYAIN from SYAIN where SYAINCODE = new.SYAINCODE into new.SYAIN; end
