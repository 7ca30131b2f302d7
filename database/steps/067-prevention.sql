-- Whoever was certified as 要支援 after he had applied may have kept the service for care. What he rents, and what is not
-- booked yet, is prevention; prices stay. Lines go before their card or record: it still tells which are wrong.

merge into DEN_SUB L using (
    select R.NO_ID, S.SERVICE_CODE, S.SERVICE_NAME
    from HON_MASTER H
      join RENTARU_TYU R on R.HON_CODE = H.HON_CODE and R.OWARI > (select SIMEDAY from SERVICEDAY)
      join SERVICE_T S on S.SERVICE_CODE = '67' || substring(trim(R.SERVISE_CODE) from 3)
    where H.HIYOU_F in (1, 2) and H.NINTEI_F between '11' and '21' and H.YOBOU_F is distinct from 2
      and R.SERVISE_CODE starting with '17'
  ) N on L.NO_ID = N.NO_ID
  when matched then update set SERVISE_CODE = N.SERVICE_CODE, SERVICE_NAME = N.SERVICE_NAME, YOBOU_F = 2, SYURUI = 67;

update HON_MASTER set YOBOU_F = 2, YOBOU = '介護予防福祉用具貸与'
  where HIYOU_F in (1, 2) and NINTEI_F between '11' and '21' and YOBOU_F is distinct from 2;
update HON_GETUMATU set YOBOU_F = 2, YOBOU = '介護予防福祉用具貸与'
  where HIYOU_F in (1, 2) and NINTEI_F between '11' and '21' and YOBOU_F is distinct from 2;

merge into SERVICE_TEIKYOU L using (
    select T.NO_ID, S.SERVICE_CODE, S.SERVICE_NAME
    from SERVICE_MIKEIJOU M
      join SERVICE_TEIKYOU T on T.D_N = M.NO_ID
      join SERVICE_T S on S.SERVICE_CODE = '67' || substring(trim(T.SERVISE_CODE) from 3)
    where M.MUKOU_F = 1 and M.HIYOU_F in (1, 2) and M.NINTEI_F between '11' and '21' and M.YOBOU_F is distinct from 2
      and T.SERVISE_CODE starting with '17'
  ) N on L.NO_ID = N.NO_ID
  when matched then update set SERVISE_CODE = N.SERVICE_CODE, SERVICE_NAME = N.SERVICE_NAME, YOBOU_F = 2, SYURUI = 67;

merge into SERVICE_MASTER R using SERVICE_MIKEIJOU M on R.NO_ID = M.NO_ID
  and M.MUKOU_F = 1 and M.HIYOU_F in (1, 2) and M.NINTEI_F between '11' and '21' and M.YOBOU_F is distinct from 2
  when matched then update set YOBOU_F = 2, YOBOU = '介護予防福祉用具貸与';
