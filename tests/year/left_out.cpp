#include "left_out.h"

namespace year {

const QMap<QString, QStringList> leftOut{
    {"No book knows what they save: mail, plans, prospects, targets and the other masters",
        {"activity", "analytics", "app"}},
    {"They mark what was printed, or store a letter or a report",
        {"Trendeninsatufrm", "Trentaru_keiyaku_infrm", "Trennoufrm2", "TRENTARU_JIXYURIXYOU_INFRM",
            "TrentarukeiyakuINfrm2", "Trennouhin_infrm2", "TRENTARU_JIXYURIXYOUIN22", "TRIYOURIXYOUKINFRM",
            "TMONITARING_MASTER_FRM", "TMONITARING_MASTER_HEN_FRM", "TSENTEI_HOUKOKU_FRM",
            "TSENTEI_HOUKOKU_HEN_FRM", "TTOIAWASE_FRM", "TTOIAWASE_ZOUGENFRM", "TKAGO_IRAI_FRM",
            "TSYUSEI_IRAIFRM", "TSYUSEI_IRAI_ZOUGEN_FRM", "TKAGO_KANRI_FRM", "Tyouhin_nouhin_itiranFRM"}},
    {"They show what another screen saves, or ask whether it can",
        {"TSERVISE_RIFRMDENWA2", "Tserviceyofrm", "Tservicefrm_kZEN", "Tservicefrm_k", "TSERVICE_JIGIXYOUFRM",
            "Trentarugen_DENFRM", "TMONITARING_MASTER_DEN_FRM", "TSENTEI_HOUKOKU_DEN_FRM",
            "TRIYOU_SEIKYU_TEISEI_DEN_FRM", "TJIXYUKAI_denwa_frm", "ThaxtutixyDENFRM",
            "Thaxtutixyu_main_frm"}},
    {"They only hand a decision of the review to its list",
        {"Tservice_master_frm", "THORIXYU_FUXTUKI_INFRM", "TZOUGEN_T_FRM", "TKAGO_SIN_TFRM",
            "THEN_HORIYU_TOUROKU_FRM", "THEN_HORIYU_HEN_FRM", "TZOUGEN_SINKI_FRM", "TZOUGEN_HENKOU_FRM",
            "THORIXYU_FUXTUKI_FRM", "TKIXYUFU_SAITIXYOUSA_TOUROKU", "TKADO_TOUROKU_FRM", "TKADO_HEN_FRM"}},
    {"No menu opens them: the short voucher, and the one that only adds claim data that are missing",
        {"Tyohinhenkoufrm1", "TSYUSEI_FRM"}},
};

}  // namespace year
