-- An older database: names that were left behind are put right.
update HON_MASTER set SYAIN = SYAIN;
update KEAMANETABLE set SYAIN = SYAIN;
update SISETU_T set SYAIN = SYAIN;
update SYOHIN_T set SIIRE = SIIRE;
delete from HON_GETUMATU;
