create or alter trigger HIKIAGE_DATA_ID             for HIKIAGE_DATA before insert as begin new.NO_ID = next value for HIKIAGE_DATA_ID; end
