create or alter trigger SINSA_ZOUGEN_NAIYOU_ID      for SINSA_ZOUGEN_NAIYOU before insert as begin new.NO_ID = next value for SINSA_ZOUGEN_NAIYOU_ID; end
