-- Texts that are copied from table to table have one width everywhere: no copy is ever too long for its place.

create domain staff_name     as varchar(60);
create domain party_name     as varchar(100);  -- users, offices, care managers, suppliers
create domain reading        as varchar(80);   -- フリガナ
create domain postal         as varchar(20);   -- 000-0000
create domain address        as varchar(120);  -- also the building
create domain phone          as varchar(40);

create domain insured_no     as varchar(40);   -- 被保険者番号, ten digits
create domain insurer_no     as varchar(40);
create domain insurer_name   as varchar(100);

create domain product_name   as varchar(100);  -- also the model and the maker
create domain product_code   as varchar(60);   -- TAIS, service and maker codes

create domain bank_name      as varchar(80);   -- also the branch
create domain bank_code      as varchar(20);
create domain account_kind   as varchar(20);   -- 普通, 当座
create domain account_no     as varchar(40);
create domain account_holder as varchar(100);
