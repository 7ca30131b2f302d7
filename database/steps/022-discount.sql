-- A discount can lower the insured total, unless the firm has said otherwise.

update KOUMOKU_T set SIKIXYU_TAI_F = 1 where KOUMOKU_CODE = 14 and KOUMOKU = '値引' and SIKIXYU_TAI_F = 0;
