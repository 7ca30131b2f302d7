create or alter trigger KAIGAKE_SIME_MASTER_ID      for KAIGAKE_SIME_MASTER before insert as begin new.NO_ID = next value for KAIGAKE_SIME_MASTER_ID; end
