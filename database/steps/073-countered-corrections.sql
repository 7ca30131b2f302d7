-- A line that belongs to no record (D_N is empty): a record has said what a person had corrected on the bill of the month
-- TEISEI_DAY, so the next bill takes that back.
alter table SERVICE_TEIKYOU add TEISEI_DAY date;
