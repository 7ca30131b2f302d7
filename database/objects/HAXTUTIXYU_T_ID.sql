create or alter trigger HAXTUTIXYU_T_ID             for HAXTUTIXYU_T before insert as begin new.NO_ID = next value for HAXTUTIXYU_T_ID; end
