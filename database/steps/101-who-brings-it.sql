update HAXTUTIXYUSYO S set HAISOU_F = (select max(O.HAISOU_F) from HAXTUTIXYU_T O where O.SUB_NO = S.SUB_NO);
