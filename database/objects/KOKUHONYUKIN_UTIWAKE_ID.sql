create or alter trigger KOKUHONYUKIN_UTIWAKE_ID     for KOKUHONYUKIN_UTIWAKE before insert as begin new.NO_ID = next value for KOKUHONYUKIN_UTIWAKE_ID; end
