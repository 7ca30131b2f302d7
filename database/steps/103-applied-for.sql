-- 費用負担 says 申請中 only while 区分 does: whoever has been certified since is insured.

update DEN_SUB set HIYOU_F = 1
  where HIYOU_F = 2 and HON_CODE in (select HON_CODE from HON_MASTER where HIYOU_F = 2 and NIN_SINSEI_F = 1);

update HON_MASTER set HIYOU_F = 1 where HIYOU_F = 2 and NIN_SINSEI_F = 1;
