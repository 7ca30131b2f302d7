-- Whoever won a rental had lost it when its user was handed over. Who he was, its delivery still says.
merge into DEN_MAIN V using (
    select M.DEN_NO, min(Y.SYAIN_CODE) SYAINCODE, min(Y.SYAIN) SYAIN
    from DEN_MAIN M join HAISOU_YOTEI Y on Y.DEN_NO = M.DEN_NO and Y.C_F = 1
    where M.KENMEI_F = 1 and M.KANRIXYOU_F = 2 and M.MITUMORI_F = 12 and Y.SYAIN_CODE > 0
    group by 1 having min(Y.SYAIN_CODE) = max(Y.SYAIN_CODE)
  ) D on V.DEN_NO = D.DEN_NO and V.SYAINCODE is distinct from D.SYAINCODE
  when matched then update set SYAINCODE = D.SYAINCODE, SYAIN = D.SYAIN;
