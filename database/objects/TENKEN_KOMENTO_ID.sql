create or alter trigger TENKEN_KOMENTO_ID           for TENKEN_KOMENTO before insert as begin new.CODE = next value for TENKEN_KOMENTO_ID; end
