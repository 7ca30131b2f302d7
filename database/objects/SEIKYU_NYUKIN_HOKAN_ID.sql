create or alter trigger SEIKYU_NYUKIN_HOKAN_ID      for SEIKYU_NYUKIN_HOKAN before insert as begin new.NO_ID = next value for SEIKYU_NYUKIN_HOKAN_ID; end
