create or alter trigger FURIKOMI_KINYU_T_ID         for FURIKOMI_KINYU_T before insert as begin new.CODE = next value for FURIKOMI_KINYU_T_ID; end
