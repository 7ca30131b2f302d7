-- Whose a service record's user was in its month stands on its lines. Of one without lines his card tells it.
create or alter view SERVICE_SISETU as
  select M.NO_ID D_N,
    iif(T.NO_ID is null, H.SYISETU_CODE, T.SYISETU_CODE) SYISETU_CODE,
    iif(T.NO_ID is null, H.SISETU_NAME, T.SISETU_NAME) SISETU_NAME,
    iif(T.NO_ID is null, H.KEA_KODE, T.KEA_KODE) KEA_KODE,
    iif(T.NO_ID is null, H.KEA_NAME, T.KEA_NAME) KEA_NAME
  from SERVICE_MASTER M
    left join HON_MASTER H on H.HON_CODE = M.HON_CODE
    left join SERVICE_TEIKYOU T on T.NO_ID = (select min(X.NO_ID) from SERVICE_TEIKYOU X where X.D_N = M.NO_ID);
