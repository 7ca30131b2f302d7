create or alter trigger RENTARU_SAGAKU_ID           for RENTARU_SAGAKU before insert as begin new.NO_ID = next value for RENTARU_SAGAKU_ID; end
