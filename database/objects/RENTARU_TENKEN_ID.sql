create or alter trigger RENTARU_TENKEN_ID           for RENTARU_TENKEN before insert as begin new.NO_ID = next value for RENTARU_TENKEN_ID; end
