-- The share by which he is insured stays on his card while he pays all himself, or public funds do.
create or alter trigger HON_MASTER_RITU for HON_MASTER before insert or update as
begin
  if (new.HIYOU_F < 3 and coalesce(new.SEIKATUHOGO_F, 1) < 2 and new.HOKEN_RITU > 0) then new.HONRAI_RITU = new.HOKEN_RITU;
end
