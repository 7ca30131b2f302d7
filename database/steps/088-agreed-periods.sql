-- What a line is charged as follows from what was agreed for it alone, with its end, and for its user's last stay.
alter table DEN_SUB add KOBETU_KIKAN_F bigint;
alter table DEN_SUB add SYURIXYOU_KIKAN_F bigint;
alter table DEN_SUB_KEIYAKU add KOBETU_KIKAN_F bigint;
alter table DEN_SUB_KEIYAKU add SYURIXYOU_KIKAN_F bigint;
alter table SERVICE_TEIKYOU add KOBETU_KIKAN_F bigint;
alter table SERVICE_TEIKYOU add SYURIXYOU_KIKAN_F bigint;
