-- The last stay of everybody who is away now, or has been since he rents.
insert into HON_KYUSI (HON_CODE, KYUSI_DAY, SAIKAI_DAY, KIXYUSI_RIYU, KIXYUSI_CODE)
  select HON_CODE, RENTARU_KIYUSI_DAY, iif(STOP_F = 2, RENTARU_SAIKAI_DAY, null), KIXYUSI_RIYU, KIXYUSI_CODE
  from HON_MASTER where STOP_F in (1, 2) and RENTARU_KIYUSI_DAY is not null;

