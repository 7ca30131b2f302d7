-- Until an inspection says otherwise, what came is taxed as what was expected.
update KAIGAKE_URIAGE_MASTER set ZEIRITU2 = ZEIRITU;

-- One supplier has one name in the lists of orders.
update HAXTUTIXYU_T set SIIRESAKI_NAME = left(SIIRESAKI_NAME, char_length(SIIRESAKI_NAME) - 1)
  where T_F = 1 and SIIRESAKI_NAME like '%様';
