/*
 * Lets a fam's master set a contest's title, length and prizes, then look at them again before
 * sending. Each FamEventPrizeInput holds the prize of one rank and tells the popup of a change,
 * and the popup adds up the expense anew. OnClickOpenCheck switches from the options to the second
 * look, OptionShow leads back, and OnClickOpen hands everything to FamManager. Each Open starts
 * from cleared fields.
 */
#include "social/fam/fam_event_popup.h"

#include "core/rules/custom_function_texts.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/amount_input.h"
#include "platform/scene/scene.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/fam/fam_event_tap.h"
#include "social/fam/fam_manager.h"

REFLECT(FamEventCurrencyList, PopupList, FIELDS(m_Row))
REFLECT(FamEventPrizeInput, Component, FIELDS(spIcons, spName, inputAmount, plType),
        METHODS(OnInputAmount, OnClickRewardSelect))
REFLECT(FamEventContribution, Component,
        FIELDS(goOption, goCheckPopup, inputEventTitle, plDateType, rewardResource, checkPopupResource, lbPopupTitle,
               lbComment, lbCategoryTitle, lbCategoryDate, lbCategoryReward, lbCategoryPossession, lbCategoryExpense,
               lbPossessionBeat, lbPossessionCash, lbExpenseBeat, lbExpenseCash, lbCheckTitle, lbCheckEventName,
               lbCheckEventDuration, lbCheckComment),
        METHODS(Close, OnClickRewardSelect_Date, OnClickOpenCheck, OnClickOpen, OptionShow))

using CustomFunction::ConvertToStringWithComma;

// ---- A prize

eItemType FamEventCurrencyList::TypeOf(const std::string& item) {
    return item == "1" ? eItemType::Item_Beat : eItemType::Item_Cash;
}

void FamEventCurrencyList::Show() {
    PopupList::Show();
    // The rows exist only after PopupList::Show. Each gets a copy of m_Row with the icon and name
    // of the currency in its tag, and its own text is emptied as the copy stands in for it.
    for (const Ref<Label>& row : m_labels) {
        SceneObject& entry = Scene::Copy(*m_Row, row->Object());
        FamEventPrize::SetRewardResource(*entry.FindChild("Icon")->Get<Sprite>(), entry.FindChild("Text")->Get<Label>(),
                                         TypeOf(row->Object().Tag()));
        row->SetText("");
    }
}

void FamEventPrizeInput::Reset() {
    inputAmount->SetAmount(0);
    // "0" stands for cash in TypeOf, so it has to agree with the Item_Cash set below. Otherwise
    // OnClickRewardSelect would see a change where there is none.
    plType->Set("0", false);
    SetRewardType(eItemType::Item_Cash);
}

void FamEventPrizeInput::SetRewardType(eItemType type) {
    // The amount goes back to 0 along with the type, and the prize has no time limit.
    m_Prize = {type, 0, DAY::UNLIMITED};
    FamEventPrize::SetRewardResource(*spIcons, spName, type);
}

void FamEventPrizeInput::OnInputAmount() {
    bool isCash = m_Prize.itemType == eItemType::Item_Cash;
    // The limit depends on the currency: an entry of 25,000 becomes 10,000 in cash but stays as it
    // is in beat.
    int amount =
        std::min(inputAmount->Amount(), isCash ? FamEventContribution::limiteCash : FamEventContribution::limiteBeat);
    m_Prize.itemIndex = uint32_t(amount);
    // Written back so that the field shows the amount that counts.
    inputAmount->SetAmount(amount);
    Object().GetInParents<FamEventContribution>(true)->ShowExpense();
}

// An amount of one currency says nothing in the other.
void FamEventPrizeInput::OnClickRewardSelect() {
    // Choosing the same currency again keeps the amount entered.
    if (plType->Chosen() == m_Prize.itemType) return;
    SetRewardType(plType->Chosen());
    inputAmount->SetAmount(0);
    Object().GetInParents<FamEventContribution>(true)->ShowExpense();
}

// ---- The popup

void FamEventContribution::OnCreate() {
    constexpr int LONGEST = 7;
    using enum TextEnum;
    for (auto [label, text] : {std::pair(lbPopupTitle, FamEvent_Contribution_Setting),
                               {lbComment, FamEvent_Contribution_Tip1},
                               {lbCategoryTitle, FamEvent_Contribution_Title},
                               {lbCategoryDate, FamEvent_Contribution_Day},
                               {lbCategoryReward, FamEvent_Contribution_Prize},
                               {lbCategoryPossession, FamEvent_Contribution_Money},
                               {lbCategoryExpense, FamEvent_Contribution_RemainMoney},
                               {lbCheckTitle, FamEvent_EventTap_Type},
                               {lbCheckComment, FamEvent_Open_Start}})
        label->SetText(TextManager::GetText(text));
    inputEventTitle->SetDefaultText(TextManager::GetText(FamEvent_Contribution_TitleText));
    // The entries stand in order from one day up. OnClickRewardSelect_Date takes the length from
    // the position, so nothing may be put before or between them.
    for (int days = 1; days <= LONGEST; ++days)
        plDateType->AddItem(TextManager::GetText(FamEvent_Contribution_DayText, days));
    // Hidden until Open is called.
    Object().SetActive(false);
}

void FamEventContribution::Open() {
    Object().SetActive(true);
    Reset();
    OptionShow();
    SoftKey::instance()->AddBackEvent(*this);
}

void FamEventContribution::Close() {
    Object().SetActive(false);
}

bool FamEventContribution::BackClose() {
    // Close doesn't take the popup off SoftKey, so a back event may find it hidden. False then
    // says that nothing was closed.
    if (!Object().IsActive()) return false;
    Close();
    return true;
}

void FamEventContribution::OptionShow() {
    goOption->SetActive(true);
    goCheckPopup->SetActive(false);
}

void FamEventContribution::Reset() {
    eventName.clear();
    inputEventTitle->SetValue("");
    plDateType->Set(plDateType->Items().front());
    // Brings eventDuration in line with the first entry, which makes it 1.
    OnClickRewardSelect_Date();
    for (const Ref<FamEventPrizeInput>& prize : rewardResource) prize->Reset();
    const FamInfo& fam = FamManager::Inst()->m_FamInfo;
    lbPossessionBeat->SetText(ConvertToStringWithComma(fam.FamBeat));
    lbPossessionCash->SetText(ConvertToStringWithComma(fam.FamCash));
    // Comes after the prizes' reset, so both sums start at 0.
    ShowExpense();
}

void FamEventContribution::OnClickRewardSelect_Date() {
    const std::vector<std::string>& items = plDateType->Items();
    // The third entry has index 2 and so means 3 days.
    eventDuration = int(std::ranges::find(items, plDateType->Value()) - items.begin()) + 1;
}

// Red for what the fam can't pay. The server decides.
void FamEventContribution::ShowExpense() {
    int beat = 0, cash = 0;
    // Each rank counts once, though Prizes names its prize for both genders. With 5,000 cash,
    // 3,000 cash and 100,000 beat the sums are 8,000 cash and 100,000 beat.
    for (const Ref<FamEventPrizeInput>& input : rewardResource) {
        const FamEvent_ProductInfo& prize = input->Prize();
        (prize.itemType == eItemType::Item_Cash ? cash : beat) += int(prize.itemIndex);
    }
    auto show = [](Label& label, int expense, int funds) {
        label.SetText(ConvertToStringWithComma(expense));
        // An expense that equals the funds can still be paid and stays white.
        label.SetColor(expense > funds ? Color(1, 0, 0, 1) : Color(1, 1, 1, 1));
    };
    show(*lbExpenseBeat, beat, FamManager::Inst()->m_FamInfo.FamBeat);
    show(*lbExpenseCash, cash, FamManager::Inst()->m_FamInfo.FamCash);
}

FamEvent_RewardInfo FamEventContribution::Prizes() const {
    FamEvent_RewardInfo prizes;
    // Both genders get the same prize, as the popup has one input for each rank. rankInfo has four
    // places, so rewardResource may not hold more.
    for (size_t rank = 0; rank < rewardResource.size(); ++rank)
        prizes.rankInfo[rank] = {rewardResource[rank]->Prize(), rewardResource[rank]->Prize()};
    return prizes;
}

void FamEventContribution::OnClickOpenCheck() {
    std::string title = inputEventTitle->Value();
    // Either refusal leaves the options open and eventName as it was.
    if (title.empty()) return UIManager::Inst()->Popup_Message(TextEnum::FamEvent_Contribution_NoTitle);
    if (TextManager::CheckFiltering(title))
        return UIManager::Inst()->Popup_Message(TextEnum::FamEvent_Open_UnavailableWord);
    // Kept for the second look and for OnClickOpen, which both take the title from here and not
    // from the field.
    eventName = title;
    goOption->SetActive(false);
    goCheckPopup->SetActive(true);
    SettingCheckPopup();
}

void FamEventContribution::SettingCheckPopup() {
    lbCheckEventName->SetText(eventName);
    lbCheckEventDuration->SetText(TextManager::GetText(TextEnum::FamEvent_Contribution_Popup, eventDuration));
    // Read from the inputs by the same method that OnClickOpen uses, so what is shown is what will
    // be sent.
    FamEvent_RewardInfo prizes = Prizes();
    for (size_t rank = 0; rank < checkPopupResource.size(); ++rank)
        checkPopupResource[rank]->Show(prizes.rankInfo[rank]);
}

void FamEventContribution::OnClickOpen() {
    // The popup closes without waiting for the server's answer.
    FamManager::Inst()->EventOpen(FAM_EVENT_TYPE::CONTRIBUTION, eventName, eventDuration, Prizes());
    Close();
}
