-- Who leaves again without a noted return was home in between. That return is only supposed, and shown nowhere.
alter table HON_KYUSI add SUITEI_F bigint;
