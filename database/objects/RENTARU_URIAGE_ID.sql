create or alter trigger RENTARU_URIAGE_ID           for RENTARU_URIAGE before insert as begin new.NO_ID = next value for RENTARU_URIAGE_ID; end
