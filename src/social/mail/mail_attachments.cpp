/*
 * Tells how the content of a mail is presented, from one constant table. Of searches it by item
 * type and SlotOf by button; both take the first row that matches, so the order of rows counts
 * wherever several share a button. A new kind of attachment needs a row here, or Of treats it as
 * unknown.
 */
#include "social/mail/mail_attachments.h"

// The table is static, so the references and pointers taken from it stay valid for the whole run.
// What a row leaves out keeps the default of MailAttachment. Many rows share Slot_Gift, but only
// the first names the slot "gift": SlotOf stops there, so Item_Parts must stay ahead of the
// others.
static std::span<const MailAttachment> AllAttachments() {
    using enum eItemType;
    using enum eMailMenuButtons;
    using Data = USERINFO_TYPE;
    // clang-format off
    static constexpr MailAttachment ROWS[] = {
        {Item_Parts,       Slot_Gift,       Data::PARTS_INVEN,     true,  "gift"},
        {Item_Acce,        Slot_Gift,       Data::ACC_INVEN},
        {Item_Gene,        Slot_Gift,       Data::GENERAL_INVEN},
        {Item_Set,         Slot_Gift,       Data::SET_INVEN},
        {Item_Material,    Slot_Gift,       Data::MATERIAL_INVEN},
        {Item_Blueprint,   Slot_Gift,       Data::BLUEPRINT_INVEN},
        {Item_QuestBook,   Slot_Gift,       Data::QUESTBOOK_INVEN},
        {Item_Coupon,      Slot_Gift,       Data::DISCOUNT_COUPON},
        {Item_Coupon_ALL,  Slot_Gift,       Data::DISCOUNT_COUPON},
        {Item_Couple,      Slot_Gift,       Data::NONE,            false},
        {Item_FamProfile,  Slot_Gift,       Data::NONE,            false},
        {Item_Profile,     Slot_Gift,       Data::NONE,            false},
        {Item_Quest,       Button_Exit,     Data::QUEST_INVEN},
        {Item_Fam,         Button_Exit,     Data::NONE,            false},
        {Item_Beat,        Slot_Beat,       Data::CASH_INFO,       false, "beat",        "mail_popup_icon_beat",      "mail_popup_tag_beat"},
        {Item_Cash,        Slot_Cash,       Data::CASH_INFO,       false, "cash",        "mail_popup_icon_cash",      "mail_popup_tag_cash"},
        {Item_Gold,        Slot_Gold,       Data::CASH_INFO,       false, "gold",        "mail_popup_icon_gold",      "mail_popup_tag_gold"},
        {Item_LuckyCoin,   Slot_LuckyCoin,  Data::CASH_INFO,       false, "lucky",       "mail_popup_icon_lucky",     "mail_popup_tag_lucky"},
        {item_BonusCash,   Slot_BonusCash,  Data::CASH_INFO,       true,  "BonusCash",   "mail_popup_icon_bonuscash", "shop_icon_bonuscash"},
        {Item_Exp,         Slot_Exp,        Data::BASE_INFO,       false, "exp",         "mail_popup_icon_exp",       "mail_popup_tag_exp", 40},
        {Item_Love,        Slot_Love,       Data::NONE,            false, "lovepoint",   "mail_popup_icon_lovepoint", "mail_popup_tag_lovepoint"},
        {Item_FamCash,     Slot_Fam_Cash,   Data::NONE,            false, "famcash",     "mail_popup_icon_famcash",   "mail_popup_tag_famcash", 34},
        {Item_FamBeat,     Slot_Fam_Beat,   Data::NONE,            false, "fambeat",     "mail_popup_icon_fambeat",   "mail_popup_tag_fambeat", 34},
        {Item_RecycleCoin, Slot_Recycle,    Data::NONE,            true,  "RecycleCoin", "icon_RecycleCoin",          "js_coin"},
        {Item_NpcCoin,     Slot_NpcCoin,    Data::NONE,            true,  "NpcCoin",     "icon_NpcCoin",              "TS_coin"},
        {Item_ThanksCoin,  Slot_ThankCoin,  Data::NONE,            true,  "ThanksCoin",  "icon_ThanksCoin",           "ms_coin"},
        {Item_WhaleCoin,   Slot_WhaleCoin,  Data::NONE,            true,  "Whale",       "icon_whaleCoin",            "whale_coin"},
        {Item_ArcadeCoin,  Slot_ArcadeCoin, Data::NONE,            true,  "ArcadeCoin",  "ArcadeCoinIcon",            "ArcadeCoin"},
        {Item_PetCoin,     Slot_PetCoin,    Data::NONE,            true,  "Pet",         "icon_PetCoin",              "pet_coin"},
        // Rows that look like their kind of mail, whatever it brings.
        {.button = Slot_Letter,  .slot = "letter"},
        {.button = Slot_Pester,  .slot = "pester"},
        {.button = Slot_Breakup, .slot = "farewell"},
        {.button = Tab_Market,   .slot = "market"},
    };
    // clang-format on
    return ROWS;
}

// Always gives a row, so callers need no check for null: Item_Gold leads to the row with the slot
// "gold", a type that isn't listed to UNKNOWN, which holds only defaults.
const MailAttachment& MailAttachment::Of(eItemType type) {
    // Static, because a reference to it is returned.
    static constexpr MailAttachment UNKNOWN;
    auto row = std::ranges::find(AllAttachments(), type, &MailAttachment::type);
    // None is turned away by name. The last rows of the table state no type, and a search for None
    // must not end at one that merely has the default.
    return type == eItemType::None || row == AllAttachments().end() ? UNKNOWN : *row;
}

// Gives null for a button that no row has, so callers must check. Slot_Breakup gives "farewell",
// from the rows at the end that are chosen by the kind of mail. Market mail is found under
// Tab_Market, the one tab among the buttons here.
const char* MailAttachment::SlotOf(eMailMenuButtons button) {
    auto row = std::ranges::find(AllAttachments(), button, &MailAttachment::button);
    return row == AllAttachments().end() ? nullptr : row->slot;
}
