create or alter trigger DEN_SUB_ID                  for DEN_SUB before insert as begin new.NO_ID = next value for DEN_SUB_ID; end
