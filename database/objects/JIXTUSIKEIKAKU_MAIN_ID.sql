create or alter trigger JIXTUSIKEIKAKU_MAIN_ID      for JIXTUSIKEIKAKU_MAIN before insert as begin new.J_MNO = next value for JIXTUSIKEIKAKU_MAIN_ID; end
