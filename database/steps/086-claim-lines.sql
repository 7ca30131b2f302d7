-- Lines are asked for by their claim month only of one user, whose own index finds them.
drop index SERVICE_TEIKYOU_M_TUKI;
