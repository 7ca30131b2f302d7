-- A decision whose claim was corrected to nothing (KAKUNIN_F 10) is settled. Older programs hid it, and left it unpaid.
merge into SINSA_ZOUGEN_NAIYOU L using SEIKYU_DATA D
on D.HON_CODE = L.HON_CODE and D.NEN = L.NEN and D.TUKI = L.TUKI
when matched and L.KAKUNIN_F = 10 and L.NYUKIN_F = 1 and abs(D.KOKUKOUHI_ZAN) < 10
    and (L.HENREI_F in (1, 2) or L.HENREI_F = 3 and L.KAKUTEI_TANI = D.TANI2)
  then update set NYUKIN_F = 2;
