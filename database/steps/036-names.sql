-- An older database: names that were left behind are put right. A card takes them from the masters whenever it is written.
update SISETU_T set SYAIN = SYAIN;
update KEAMANETABLE set SYAIN = SYAIN;
update HON_MASTER set SYAIN = SYAIN;
update SYOHIN_T set SIIRE = SIIRE;
