create or alter trigger JIXTUSIKEIKAKU_SUB_HOZON_ID for JIXTUSIKEIKAKU_SUB_HOZON before insert as begin new.NO_ID = next value for JIXTUSIKEIKAKU_SUB_HOZON_ID; end
