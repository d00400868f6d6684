/*
 * Shows a fam's two sums of money, takes donations to them, and runs the golden bell's button. A
 * donation starts with the choice of a currency, which opens the amount popup; confirming closes
 * it, asks once more and sends the sum through FamManager. The shown sums change when the donation
 * event calls Refresh, not when the request is sent. The bell is used from the inventory if there
 * is one and is otherwise offered for sale.
 */
#include "social/fam/fam_purse.h"

#include "app/game_define.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_texts.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "core/widgets/amount_input.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/buying/buying_option_common.h"
#include "social/fam/fam_manager.h"

REFLECT(FamPurse, Component,
        FIELDS(m_lbFamCash, m_lbFamBeat, m_lbDonationTitle, m_PopupDonation, m_lbDonationAmount, m_spDonationIcon),
        METHODS(OnClickDonationBeat, OnClickDonationCash, OnClickDonationAdd, OnClickDonationCancel))
REFLECT(FamGoldenBell, Component, FIELDS(m_GoldenBell, m_GoldenBellSprite, m_GoldenBellLabel), METHODS(OnGoldenBell))

using CustomFunction::ConvertToStringWithComma;

// ---- The purse

void FamPurse::OnCreate() {
    m_lbDonationTitle->SetText(TextManager::GetText(TextEnum::FamEvent_DonationPopup));
    m_PopupDonation->SetActive(false);
    // The event also comes for other members' donations, so the sums stay current without a touch
    // by the player.
    EventHub::OnFamDonation.Add(this, &FamPurse::OnFamDonation);
}

void FamPurse::OnDisable() {
    // The popup is closed along with the purse, so it isn't still open when the purse is shown
    // again.
    if (m_PopupDonation) OnClickDonationCancel();
}

void FamPurse::Refresh() {
    const FamInfo& fam = FamManager::Inst()->m_FamInfo;
    m_lbFamBeat->SetText(ConvertToStringWithComma(fam.FamBeat));
    m_lbFamCash->SetText(ConvertToStringWithComma(fam.FamCash));
}

void FamPurse::OnClickDonationBeat() {
    OpenPopup(PRICE_TYPE::GAMEMONEY);
}

void FamPurse::OnClickDonationCash() {
    OpenPopup(PRICE_TYPE::CASH);
}

void FamPurse::OpenPopup(PRICE_TYPE type) {
    // Kept for OnClickDonationAdd, as the popup is the same for both currencies.
    currntDonationType = type;
    m_lbDonationAmount->SetAmount(0);
    m_spDonationIcon->SetSpriteName(type == PRICE_TYPE::GAMEMONEY ? "fam_icon_beat" : "fam_icon_cash");
    m_PopupDonation->SetActive(true);
    // Registers the purse for the back key, which BackClose answers while the popup is open.
    SoftKey::instance()->AddBackEvent(*this);
}

Routine FamPurse::OnClickDonationAdd() {
    // Amount and currency are copied before the popup closes. While the question waits, the popup
    // could be opened for the other currency, which resets the amount and overwrites
    // currntDonationType.
    int amount = m_lbDonationAmount->Amount();
    PRICE_TYPE type = currntDonationType;
    OnClickDonationCancel();
    // Nothing is asked or sent for an amount of 0; the player gets the popup's title text as a
    // message.
    if (amount == 0) {
        UIManager::Inst()->Popup_Message(TextEnum::FamEvent_DonationPopup);
        co_return;
    }
    std::string money = TextManager::GetText(type == PRICE_TYPE::GAMEMONEY ? TextEnum::Beat : TextEnum::Cash);
    std::string question = TextManager::GetText(TextEnum::FamEvent_DonationConfirmPopup,
                                                ConvertToStringWithComma(amount), Culture::ToLower(money));
    if (co_await AskYesOrNo(question)) FamManager::Inst()->SendDonation(type, uint32_t(amount));
}

void FamPurse::OnClickDonationCancel() {
    m_PopupDonation->SetActive(false);
}

bool FamPurse::BackClose() {
    // False tells the caller that there was nothing to close here.
    if (!m_PopupDonation->IsActive()) return false;
    OnClickDonationCancel();
    return true;
}

// It may be another member's, while the player still types an amount.
void FamPurse::OnFamDonation(PRICE_TYPE) {
    Refresh();
}

// ---- The golden bell

void FamGoldenBell::Refresh() {
    DateTime end = FamManager::Inst()->m_FamInfo.BoosterDay;
    // The end itself no longer counts: a bell that lasts until 18:00 is shown as silent from 18:00
    // on.
    bool isRinging = TimeManager::GetDateTime() < end;
    m_GoldenBell->SetNormalSprite(isRinging ? "fam_top_btn_goldenbell_active" : "fam_top_btn_goldenbell");
    m_GoldenBellSprite->SetActive(isRinging && Object().IsSelfActive());
    // Pads the time alone, so five past nine gives 09 and 05, while month and day stay as they
    // are.
    auto twoDigits = [](int number) { return fmt::format("{:02}", number); };
    m_GoldenBellLabel->SetText(TextManager::GetText(TextEnum::LimitDay, end.Year(), end.Month(), end.Day(),
                                                    twoDigits(end.Hour()), twoDigits(end.Minute())));
}

// Nobody is sold a bell that the fam can't use any more.
Routine FamGoldenBell::OnGoldenBell() {
    constexpr int BELL = GameDefine::FamItem_GoldenBellID;
    // Looks up the experience for the level after the present one: at level 4 that is level 5. A
    // result of -1 means there is no such level to reach, and it is checked before both using and
    // buying.
    if (BinaryDataReader::GetFamExp(PlayerInfo::Inst()->FamLevel() + 1) == -1) {
        UIManager::Inst()->Popup_Message(TextEnum::CannotUseItem);
    } else if (ItemManager::Inventory()->GetItemCount(TABLE_TYPE::GENERAL, BELL) > 0) {
        FamManager::Inst()->UseGoldenBell();
    } else if (co_await BuyingOptionCommon::Offer(TABLE_TYPE::GENERAL, BELL, {.isQuiet = true})) {
        // Reached once the offer has succeeded, and uses the bell without a further touch.
        FamManager::Inst()->UseGoldenBell_Direct();
    }
}
