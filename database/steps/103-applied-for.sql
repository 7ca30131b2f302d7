-- 費用負担 says 申請中 only while 区分 does. Whoever had said it there alone waits, and whoever has been certified
-- since is insured, with all that he rents.

update HON_MASTER set NIN_SINSEI_F = 2 where HIYOU_F = 2 and coalesce(NIN_SINSEI_F, 0) = 0;

update HON_MASTER set HIYOU_F = 1 where HIYOU_F = 2 and NIN_SINSEI_F = 1;

update DEN_SUB set HIYOU_F = 1
  where HIYOU_F = 2 and HON_CODE in (select HON_CODE from HON_MASTER where HIYOU_F = 1 and NIN_SINSEI_F = 1);
