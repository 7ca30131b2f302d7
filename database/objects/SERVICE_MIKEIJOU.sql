-- Records that are not booked yet: they have no sales row. Only these are changed in place.
create or alter view SERVICE_MIKEIJOU as
  select M.* from SERVICEDAY C left join SERVICE_MASTER M on M.FIRST_DAY > C.SIMEDAY
  where M.NO_ID + 0 is not null
    and not exists (select 1 from RENTARU_URIAGE U where U.DEN_NO = M.NO_ID and U.KENMEI_F + 0 = 1);
