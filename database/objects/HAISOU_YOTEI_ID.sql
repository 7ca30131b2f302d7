create or alter trigger HAISOU_YOTEI_ID             for HAISOU_YOTEI before insert as begin new.CODE = next value for HAISOU_YOTEI_ID; end
