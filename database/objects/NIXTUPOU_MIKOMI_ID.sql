create or alter trigger NIXTUPOU_MIKOMI_ID          for NIXTUPOU_MIKOMI before insert as begin new.NO_ID = next value for NIXTUPOU_MIKOMI_ID; end
