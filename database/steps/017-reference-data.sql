-- Every bank, branch and postal code of Japan.

load 'reference/banks.tsv' into BANK_T (BANK_CODE, MANK_NAME, FURIKANA);
load 'reference/bank-branches.tsv' into BANK_SITENT (BANK_CODE, SITEN_CODE, SITEN_NAME, FURIKANA);
load 'reference/postal-codes.tsv' into YUBIN_T (YUBINBANGOU, ADRESS1, ADRESS2);

update BANK_T set BANK_CODE2 = cast(BANK_CODE as bigint);
update BANK_SITENT set BANK_CODDE2 = cast(BANK_CODE as bigint);
