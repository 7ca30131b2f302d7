create or alter trigger KAIGAKE_SIIRE_MASTER_ID     for KAIGAKE_SIIRE_MASTER before insert as begin new.NO_ID = next value for KAIGAKE_SIIRE_MASTER_ID; end
