-- What a service's name and code feed, as in SISETU_T_SAKI. The code is typed, and may be corrected.
create or alter trigger SERVICE_T_SAKI for SERVICE_T after update as
begin
  if (new.SERVICE_CODE = old.SERVICE_CODE and new.SERVICE_NAME is not distinct from old.SERVICE_NAME) then exit;
  update SYOHIN_T set SERVICE_CODE = new.SERVICE_CODE, SERVICE_NAME = new.SERVICE_NAME where SERVICE_CODE = old.SERVICE_CODE;
  update DEN_SUB set SERVISE_CODE = new.SERVICE_CODE, SERVICE_NAME = new.SERVICE_NAME
    where SERVISE_CODE = old.SERVICE_CODE and (KENMEI_F = 1 or KANRIXYOU_F is distinct from 2);
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and T.SERVISE_CODE = old.SERVICE_CODE
    when matched then update set SERVISE_CODE = new.SERVICE_CODE, SERVICE_NAME = new.SERVICE_NAME;
end
