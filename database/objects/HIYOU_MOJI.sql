-- Who bears a line's cost, in a word.
create or alter function HIYOU_MOJI (HIYOU_F bigint, SEIKATUHOGO_F bigint) returns varchar(40) as
begin
  if (HIYOU_F = 1) then return iif(SEIKATUHOGO_F = 2, '国保公費', '介護保険');
  if (HIYOU_F = 2) then return '申請中';
  if (HIYOU_F = 3) then return iif(SEIKATUHOGO_F = 3, '公費のみ', '自己負担');
  return null;
end
