-- Keeps a voucher's lines as they stand now: the contract.
create or alter procedure DEN_SUBKEIYAKU (V_DEN_NO bigint) as
begin
  delete from DEN_SUB_KEIYAKU where DEN_NO = :V_DEN_NO;
  insert into DEN_SUB_KEIYAKU select * from DEN_SUB where DEN_NO = :V_DEN_NO;
end
