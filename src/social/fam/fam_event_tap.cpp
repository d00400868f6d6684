/*
 * Shows a fam's contest: its state, prizes, time left and the members ranked by contribution.
 * Setting fills the page from FamManager's event and refreshes the ranking, and Show starts the
 * countdown and selects the first member once the page is seen. A tap on a row goes through
 * FamEventRankList::Select, which previews that member and moves the mark. Rows are filled again
 * by InitItem as the list needs them, so the selection is kept by UID in the list and not in the
 * row.
 */
#include "social/fam/fam_event_tap.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_texts.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/fam/fam_event_popup.h"
#include "social/fam/fam_manager.h"

REFLECT(FamEventPrize, Component, FIELDS(m_Icon, m_Amount))
REFLECT(FamEventRankItem, Component, FIELDS(spBack, spRank, spGenderIcon, spSelect, m_Rank, lbUserName, lbScore),
        METHODS(OnClickItem))
REFLECT(FamEventRankList, CustomWrap, FIELDS(m_ScrollMinCount))
REFLECT(FamEventTap, Component,
        FIELDS(goEventOpneButton, goEventCalculateButton, m_Facts, m_Hint, goEventPopup, lbEventType, lbEventName,
               lbEventDate, rewardData, goEventRankList),
        METHODS(OnClickEventOpen, OnClickCalculate))

using CustomFunction::ConvertToStringWithComma;

// ---- Prizes

void FamEventPrize::SetRewardResource(Sprite& icon, Ref<Label> name, eItemType type) {
    // Whatever isn't cash is shown as beat. The name is optional, and Show passes none.
    bool isCash = type == eItemType::Item_Cash;
    icon.SetSpriteName(isCash ? "fam_icon_cash" : "fam_icon_beat");
    if (name) name->SetText(TextManager::GetText(isCash ? TextEnum::Cash : TextEnum::Beat));
}

void FamEventPrize::Show(const FamEvent_SlotInfo& prize) {
    // Only the male prize is shown. The popup that sets up a contest gives both genders the same
    // one.
    SetRewardResource(*m_Icon, nullptr, prize.maleInfo.itemType);
    m_Amount->SetText(ConvertToStringWithComma(prize.maleInfo.itemIndex));
}

// ---- The ranking

void FamEventRankItem::SetData(int rank, const FamMemberInfo& info) {
    constexpr int BADGES = 3;
    uid = info.UID;
    // SetOff may have made this row transparent before.
    Object().Get<Sprite>()->SetAlpha(1);
    // Ranks 1 to 3 get a badge, but only with a contribution. The others show their number, or "-"
    // at 0.
    bool isBest = info.eventContribution > 0 && rank <= BADGES;
    spBack->SetSpriteName(uid == PlayerInfo::Inst()->m_UID ? "fam_event_slot_me" : "fam_event_slot");
    spRank->Object().SetActive(isBest);
    if (isBest) spRank->SetSpriteName(fmt::format("ranking_tag_palce{}", rank));
    m_Rank->Object().SetActive(!isBest);
    m_Rank->SetText(info.eventContribution == 0 ? "-" : std::to_string(rank));
    spGenderIcon->SetSpriteName(info.Gender == GENDER::MALE ? "ranking_tag_male" : "ranking_tag_female");
    lbUserName->SetText(info.NickName);
    lbScore->SetText(ConvertToStringWithComma(info.eventContribution));
}

void FamEventRankItem::SetOff() {
    // A uid of 0 makes Select ignore taps on the empty row.
    uid = 0;
    Object().Get<Sprite>()->SetAlpha(0);
}

void FamEventRankItem::SelectItem(bool isSelect) {
    spSelect->SetActive(isSelect);
}

void FamEventRankItem::OnClickItem() {
    Object().GetInParents<FamEventRankList>(true)->Select(uid);
}

std::vector<FamEventRankList::Place> FamEventRankList::Ranking(std::vector<FamMemberInfo> members) {
    // Stable, so members with equal contributions keep the order of the member list.
    std::ranges::stable_sort(members, std::greater(), &FamMemberInfo::eventContribution);
    std::vector<Place> places;
    int rank = 0;
    uint32_t last = 0;
    for (FamMemberInfo& member : members) {
        // Equal contributions share a rank and the next one follows without a gap: 50, 50, 30, 0
        // give 1, 1, 2, 3. If nobody has contributed, the rank stays 0, which the row shows as
        // "-".
        if (std::exchange(last, member.eventContribution) != member.eventContribution) ++rank;
        places.push_back({rank, std::move(member)});
    }
    return places;
}

void FamEventRankList::OnStart() {
    CustomWrap::OnStart();
    Refresh();
}

void FamEventRankList::Refresh() {
    m_places = Ranking(FamManager::Inst()->m_FamInfo.MemberList);
    // Nothing is selected in a new ranking until Select or SelectFirst is called.
    m_selected = 0;
    int count = int(m_places.size());
    // Indices run downwards from 0. With a minimum of 6, twenty members give -20 and four give -6;
    // rows beyond the members are switched off in InitItem.
    SetRange(std::min(-m_ScrollMinCount, -count), 0);
    SetScrollable(count > m_ScrollMinCount);
    if (m_Panel && Object().IsActive()) Reset();
}

void FamEventRankList::InitItem(SceneObject& row, int, int realIndex) {
    // Row -2 shows the third place. A positive index turns into a huge number here and so counts
    // as empty too.
    auto index = size_t(-realIndex);
    Ref<FamEventRankItem> item = row.Get<FamEventRankItem>();
    if (index >= m_places.size()) return item->SetOff();
    item->SetData(m_places[index].rank, m_places[index].member);
    item->SelectItem(m_places[index].member.UID == m_selected);
}

void FamEventRankList::Select(uint32_t uid) {
    // A second tap on the selected member doesn't load the preview again.
    if (uid == 0 || std::exchange(m_selected, uid) == uid) return;
    FamManager::Inst()->Preview(uid);
    // Fills the rows again so that the mark moves from the old member to the new one.
    if (m_Panel) DataUpdate();
}

void FamEventRankList::SelectFirst() {
    if (m_places.empty()) return;
    if (m_Panel) ReLoad();  // the first one may have been scrolled away
    // Forgets the selection so that Select goes through even if the first member was selected
    // already.
    m_selected = 0;
    Select(m_places.front().member.UID);
}

// ---- The page

void FamEventTap::OnDisable() {
    // The countdown belongs to a visible page. StartDateTime begins it anew when Show is called.
    iDateTimer.Stop();
    if (goEventPopup) goEventPopup->Close();
}

void FamEventTap::Setting() {
    using enum FAM_EVENT_STATE;
    // The event has to be there before this is called. Only StartDateTime copes with none.
    const FamEventInfoData& event = *FamManager::Inst()->m_FamEventInfo;
    bool isMaster = PlayerInfo::Inst()->m_UID == FamManager::Inst()->m_FamInfo.MasterUID;
    bool isThere = event.eventState != WAITING && event.eventState != NONE;
    goEventOpneButton->SetActive(isMaster && event.eventState == WAITING);
    goEventCalculateButton->SetActive(isMaster && event.eventState == CALCULATE);
    m_Facts->SetActive(isThere);
    m_Hint->SetActive(!isThere);
    lbEventDate->SetText(TextManager::GetText(isThere ? TextEnum::FamEvent_EventTap_PeriodEnd
                                                      : TextEnum::FamEvent_EventTap_PeriodNoEvent));
    // Comes after the fixed text, which the countdown of a running contest replaces with the time
    // left.
    StartDateTime();
    bool isContribution = event.eventType == FAM_EVENT_TYPE::CONTRIBUTION;
    lbEventType->SetText(isContribution ? TextManager::GetText(TextEnum::FamEvent_EventTap_Type) : "");
    lbEventName->SetText(event.eventTitle);
    for (size_t rank = 0; rank < rewardData.size(); ++rank) rewardData[rank]->Show(event.rewardInfo.rankInfo[rank]);
    goEventRankList->Refresh();
}

void FamEventTap::Show() {
    // Setting starts no countdown while the page is inactive, so it is started here.
    StartDateTime();
    goEventRankList->SelectFirst();
}

void FamEventTap::StartDateTime() {
    // Stopped first in any case, so there is never a second countdown and none goes on for an
    // event that no longer runs.
    iDateTimer.Stop();
    std::shared_ptr<FamEventInfoData> event = FamManager::Inst()->m_FamEventInfo;
    if (Object().IsActive() && FamManager::Inst()->IsOwnFamShown() && event &&
        event->eventState == FAM_EVENT_STATE::IN_PROGRESS)
        iDateTimer = CountDown(event->eventEndDate);
}

Routine FamEventTap::CountDown(DateTime end) {
    int shown = 0;
    for (TimeSpan left = TimeManager::LeftTime(end); left.Ticks >= 0; left = TimeManager::LeftTime(end)) {
        auto minutes = int(left.TotalMinutes());
        // The time is checked every frame, but the label is written only when the whole minutes
        // change. From 125 seconds left it is written at 2, 1 and 0 minutes.
        if (std::exchange(shown, minutes) != minutes)
            lbEventDate->SetText(
                TextManager::GetText(TextEnum::FamEvent_EventTap_Period, TimeManager::Expiration_Str(left)));
        co_await NextFrame();
    }
    // The time is up, so the event is asked for again. FamEventInfoData::Read turns one that is
    // past its end into CALCULATE.
    FamManager::Inst()->EventInfo();
}

void FamEventTap::OnClickEventOpen() {
    goEventPopup->Open();
}

Routine FamEventTap::OnClickCalculate() {
    // Nothing is sent unless the master says yes.
    if (co_await AskYesOrNo(TextEnum::FamEvent_End_Calculate)) FamManager::Inst()->SendFamEventCalculate();
}
