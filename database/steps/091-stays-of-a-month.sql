-- Each stay keeps what was agreed for it: of two in one month they may differ.
alter table HON_KYUSI add KYUSI_KIKAN_F bigint, add SAIKAI_KIKAN_F bigint;
