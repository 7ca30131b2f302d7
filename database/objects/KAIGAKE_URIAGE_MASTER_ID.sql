create or alter trigger KAIGAKE_URIAGE_MASTER_ID    for KAIGAKE_URIAGE_MASTER before insert as begin new.NO_ID = next value for KAIGAKE_URIAGE_MASTER_ID; end
