-- What a visit still collects after a correction is reckoned where it is shown, and no longer noted on it.
update NIXTUPOU_YOTEI set YOTEI_NAIYOU = null where YOTEI_NAIYOU starting with '訂正前の入金を差し引いて、';
update NIXTUPOU_YOTEI_ZUMI set YOTEI_NAIYOU = null where YOTEI_NAIYOU starting with '訂正前の入金を差し引いて、';
