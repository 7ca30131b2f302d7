create or alter trigger KOKUHO_SAITIXYOUSA_ID       for KOKUHO_SAITIXYOUSA before insert as begin new.NO_ID = next value for KOKUHO_SAITIXYOUSA_ID; end
