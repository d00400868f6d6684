/*
 * Keeps one table row for each currency and answers from it how an amount is written and whether
 * an item can be paid for. A row holds a function for the balance, not a number, so each question
 * sees what the player has at that moment. AmountText and Refusal both find their row through Of.
 */
#include "shop/prices/currency.h"

#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/device/culture.h"
#include "social/fam/fam_manager.h"

// The getter is a template argument, so each currency gets a plain function that fits into the
// table. Without player data the balance is 0.
template <auto Balance>
static int64_t OfPlayer() {
    return PlayerInfo::Inst() ? (*PlayerInfo::Inst().*Balance)() : 0;
}

// Here the argument is a field, not a getter. Players outside a fam have 0.
template <auto Balance>
static int64_t OfFam() {
    bool isMember = PlayerInfo::Inst() && PlayerInfo::Inst()->m_IsFam;
    return isMember && FamManager::Inst() ? FamManager::Inst()->m_FamInfo.*Balance : 0;
}

static constexpr TextEnum RecycleCoin{1074};

// Rows are found by type, so their order is free. The pointer leads into a static table and stays
// valid.
const Currency* Currency::Of(PRICE_TYPE type) {
    using enum TextEnum;
    using P = PlayerInfo;
    // clang-format off
    static constexpr Currency ROWS[] = {
        {PRICE_TYPE::GAMEMONEY,  "shop_icon_beat",   "mail_popup_tag_beat",    Beat,        OfPlayer<&P::GameMoney>,     Shop_Buy_Error_Money},
        {PRICE_TYPE::CASH,       "shop_icon_cash",   "mail_popup_tag_cash",    Cash,        OfPlayer<&P::TotalCash>,     Shop_Buy_Error_Money},
        {PRICE_TYPE::GOLD,       "shop_icon_gold",   "mail_popup_tag_gold",    Gold,        OfPlayer<&P::Gold>,          Shop_Buy_Error_Money},
        {PRICE_TYPE::FAMBEAT,    "fam_icon_FamBeat", "mail_popup_tag_fambeat", FamBeat,     OfFam<&FamInfo::FamBeat>,    UnKnown_Error, false},
        {PRICE_TYPE::FAMCASH,    "fam_icon_FamCash", "mail_popup_tag_famcash", FamCash,     OfFam<&FamInfo::FamCash>,    Attendance_Error_FamCash},
        {PRICE_TYPE::RecyleCoin, "js_coin",          "js_coin",                RecycleCoin, OfPlayer<&P::RecycleCoin>,   UnKnown_Error, false},
        {PRICE_TYPE::NpcCoin,    "TS_coin",          "TS_coin",                NPCSHOP,     OfPlayer<&P::NPCCoin>,       Empty_NPCCoin},
        {PRICE_TYPE::ThankCoin,  "ms_coin",          "ms_coin",                ThanksShop,  OfPlayer<&P::ThankCoin>,     Empty_ThanksCoin},
        {PRICE_TYPE::Whale,      "whale_coin",       "whale_coin",             WhaleCoin,   OfPlayer<&P::WhaleCoin>,     WhaleCoin_Empty},
        {PRICE_TYPE::Pet,        "pet_coin",         "pet_coin",               PetCoin,     OfPlayer<&P::PetCoin>,       PetCoin_Empty},
        {PRICE_TYPE::GameCenter, "ArcadeCoin",       "ArcadeCoin",             ArcadeCoin,  OfPlayer<&P::ArcadeCoin>,    UnKnown_Error, false},
    };
    // clang-format on
    auto row = std::ranges::find(ROWS, type, &Currency::type);
    return row == std::end(ROWS) ? nullptr : row;
}

std::string Currency::AmountText(PRICE_TYPE type, int64_t amount) {
    const Currency* currency = Of(type);
    // The space belongs to the name, so an unknown type gives the bare number.
    std::string name = currency ? " " + Culture::ToLower(TextManager::GetText(currency->name)) : "";
    return Culture::Grouped(amount) + name;
}

std::optional<TextEnum> Currency::Refusal(PRICE_TYPE type, int64_t price) {
    const Currency* currency = Of(type);
    // Comes before the balance: a currency that buys no items is refused however much of it there
    // is.
    if (!currency || !currency->buysItems) return TextEnum::UnKnown_Error;
    // The exact amount is enough: 500 pays for 500, 499 doesn't.
    if (currency->balance() < price) return currency->refusal;
    return std::nullopt;
}
