create or alter trigger SINSA_ZOUGEN_MASTER_ID      for SINSA_ZOUGEN_MASTER before insert as begin new.NO_ID = next value for SINSA_ZOUGEN_MASTER_ID; end
