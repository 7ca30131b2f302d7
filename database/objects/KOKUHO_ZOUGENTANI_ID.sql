create or alter trigger KOKUHO_ZOUGENTANI_ID        for KOKUHO_ZOUGENTANI before insert as begin new.NO_ID = next value for KOKUHO_ZOUGENTANI_ID; end
