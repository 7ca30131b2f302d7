create or alter trigger MONITARING_SUB_ID           for MONITARING_SUB before insert as begin new.SUB_NO = next value for MONITARING_SUB_ID; end
