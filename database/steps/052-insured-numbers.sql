-- The federation's result files name each claim by its insured number.
create index SEIKYU_DATA_HIHOKENNNO on SEIKYU_DATA (HIHOKENNNO);
