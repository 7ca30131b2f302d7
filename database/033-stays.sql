-- When a user was away from home: each stay. His card and his lines show the last one.
create table HON_KYUSI (
  HON_CODE      bigint not null,
  KYUSI_DAY     date not null,     -- he left
  SAIKAI_DAY    date,              -- he is back
  KIXYUSI_RIYU  varchar(80),
  KIXYUSI_CODE  bigint,
  constraint HON_KYUSI_KEY primary key (HON_CODE, KYUSI_DAY)
);

-- The days that the office has typed, less those that were counted; and what a stay's month is charged as.
alter table HON_RENTARU_DAY add TE_NISUU bigint default 0, add RENTARU_KIKAN_F bigint;
