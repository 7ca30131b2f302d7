create or alter trigger NIXTUPOU_YOTEI_ID           for NIXTUPOU_YOTEI before insert as begin new.NO_ID = next value for NIXTUPOU_YOTEI_ID; end
