-- The insurers and service months that a review month has claims or decisions for.
create or alter procedure HOKENSYA (V_M_NEN bigint, V_M_TUKI bigint, V_KN_NEN bigint, V_KN_TUKI bigint) as
begin
  delete from TMP_HOKEN_KAKUNIN;
  insert into TMP_HOKEN_KAKUNIN (HOKENNO, NEN, TUKI)
    select trim(HOKENO), NEN, TUKI from SEIKYU_DATA where M_NEN = :V_M_NEN and M_TUKI = :V_M_TUKI and NYUKIN_F <> 5
    union
    select trim(HOKENNO), NEN, TUKI from SINSA_ZOUGEN_NAIYOU
    where SINSA_NEN = :V_M_NEN and SINSA_TUKI = :V_M_TUKI or FU_NEN = :V_KN_NEN and FU_TUKI = :V_KN_TUKI;
end
