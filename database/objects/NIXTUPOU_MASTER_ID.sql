create or alter trigger NIXTUPOU_MASTER_ID          for NIXTUPOU_MASTER before insert as begin new.SUB_NO = next value for NIXTUPOU_MASTER_ID; end
