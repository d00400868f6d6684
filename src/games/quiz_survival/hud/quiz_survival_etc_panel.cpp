/*
 * Drives the panel through waiting, ready and result by switching its parts on and off, and runs a
 * bar towards a target time beside that. SetWaiting sets up the total reward, SetReady takes the
 * quit button away and SetResult brings it back with the player's own prize. SetTime is
 * independent of these states: it restarts the Progress routine, which recalculates the time left
 * at each step through ChangeProgress and, unless the panel is ready, leaves the waiting room at
 * the end.
 */
#include "games/quiz_survival/hud/quiz_survival_etc_panel.h"

#include "app/resources_file_define.h"
#include "avatar/model/player_info.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "games/quiz_survival/match/ingame_manager_quiz_survival.h"
#include "games/quiz_survival/survival_texts.h"
#include "platform/device/culture.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"
#include "requests/net_component_recv_quiz_event_info.h"
#include "requests/quiz_event_info.h"

REFLECT(QuizSurvival_PanelReward, Component, FIELDS(m_Base, m_Type, m_Label))
REFLECT(QuizSurvival_ResultAnswer, Component, FIELDS(m_sprite))
REFLECT(QuizSurvival_PrizeLabel, Component, FIELDS(m_Label, m_Tex, m_TexList))
REFLECT(QuizSurvival_EtcPanel, Component,
        FIELDS(m_Reward, m_Result, m_Loading, m_QuitButton, m_prize, m_ProgressBar, m_ProgressLabel, m_Text, m_Text2))

using Sprites = ResourcesFileDefine::Quiz_Survival;

// ---- Its parts

void QuizSurvival_PanelReward::SetTotal(bool isTotal) {
    m_Base->SetSpriteName(isTotal ? Sprites::ETC_Panel_TotalReward : Sprites::ETC_Panel_PrizeReward);
}

// Any currency but the three that are tested gets the beat picture.
void QuizSurvival_PanelReward::SetType(eItemType currency) {
    m_Type->SetSpriteName(currency == eItemType::item_BonusCash ? Sprites::ETC_RewardType_BonusCash
                          : currency == eItemType::Item_Cash    ? Sprites::ETC_RewardType_Cash
                          : currency == eItemType::Item_Gold    ? Sprites::ETC_RewardType_Gold
                                                                : Sprites::ETC_RewardType_Beat);
}

void QuizSurvival_PanelReward::SetValue(uint32_t amount) {
    m_Label->SetText(Culture::Grouped(int64_t(amount)));
}

// The shorter of the two lists sets the end: results without a sprite are dropped, and sprites
// without a result keep their picture.
void QuizSurvival_ResultAnswer::SetResult(std::span<const bool> results) {
    for (size_t i = 0; i < std::min(results.size(), m_sprite.size()); ++i)
        m_sprite[i]->SetSpriteName(results[i] ? Sprites::ETC_Answer_O : Sprites::ETC_Answer_X);
}

void QuizSurvival_PrizeLabel::OnStart() {
    // The order must match m_TexList, since the index found here picks the picture there.
    constexpr eItemType CURRENCIES[] = {eItemType::Item_Beat, eItemType::Item_Cash, eItemType::Item_Gold,
                                        eItemType::item_BonusCash};
    m_Label->SetText(Culture::Grouped(int64_t(IngameManager_QuizSurvival::Inst()->Prize())));
    std::shared_ptr<QuizEventInfo> event = NetComponent_RecvQuizEventInfo::Latest();
    // Without an event the loop doesn't run and the picture stays as it was laid out; the amount
    // is set all the same.
    for (size_t i = 0; event && i < std::min(std::size(CURRENCIES), m_TexList.size()); ++i)
        if (CURRENCIES[i] == event->RewardType) m_Tex->SetSpriteName(m_TexList[i]);
}

// ---- The states

void QuizSurvival_EtcPanel::SetWaiting(const QuizEventInfo& info) {
    m_Reward->Object().SetActive(true);
    m_Result->Object().SetActive(false);
    m_Loading->SetActive(false);
    m_prize->SetActive(false);
    m_Reward->SetTotal(true);
    UpdateReward(info);
    m_Text->SetText(TextManager::GetText(QuizEvent_Panel1));
    m_Text2->SetText(TextManager::GetText(QuizEvent_Panel6));
}

// SetWaiting uses it for the first values, and it can be called alone to refresh the amount
// without resetting the rest of the panel.
void QuizSurvival_EtcPanel::UpdateReward(const QuizEventInfo& info) {
    m_Reward->SetType(info.RewardType);
    m_Reward->SetValue(info.TotalReward);
}

void QuizSurvival_EtcPanel::SetReady() {
    m_Text->SetText(TextManager::GetText(QuizEvent_Panel2));
    m_Text2->SetText("");
    m_QuitButton->SetActive(false);
    m_Loading->SetActive(true);
}

void QuizSurvival_EtcPanel::SetResult(std::span<const bool> results, uint32_t prize) {
    m_Result->Object().SetActive(true);
    m_Result->SetResult(results);
    m_QuitButton->SetActive(true);
    m_Loading->SetActive(false);
    // Only the plate and the amount change. The currency's picture stays the one that UpdateReward
    // set last.
    m_Reward->SetTotal(false);
    m_Reward->SetValue(prize);
    m_prize->SetActive(prize > 0);
    for (Ref<Label> text : {m_Text, m_Text2}) text->Object().SetActive(false);
}

// ---- The time

void QuizSurvival_EtcPanel::SetTime(DateTime target, float maxSecond, bool isReady) {
    m_TagetTime = target;
    m_MaxSecond = maxSecond;
    m_isReady = isReady;
    m_ProgressSample = isReady ? QuizEvent_Progress1 : QuizEvent_Progress2;
    // The old routine is stopped before a new one starts, so that two don't write to the same bar
    // and an earlier target can't send the player out of the room.
    m_progress.Stop();
    m_progress = Progress();
}

void QuizSurvival_EtcPanel::ChangeProgress() {
    // The negated value serves as the seconds left. The clamp makes a passed target exactly 0,
    // which the loop in Progress and the comparison below rely on.
    m_NowSecond = std::max(-TimeManager::CorrectPlayTime(m_TagetTime, 0), 0.f);
    // With 15 of 60 seconds left the bar stands at 0.75.
    m_ProgressBar->Set(1 - m_NowSecond / m_MaxSecond);
    constexpr float A_DAY = 24 * 60 * 60;  // a date that can't be read lies thousands of years ahead
    // It is capped before the conversion, because a float too large for an int has no defined
    // result. 95.6 seconds become 95 and are told as 1 and 35.
    int seconds = int(std::min(m_NowSecond, A_DAY));
    bool isTold = m_NowSecond > 0 && m_NowSecond < A_DAY;
    m_ProgressLabel->SetText(isTold ? TextManager::GetText(m_ProgressSample, seconds / 60, seconds % 60) : "");
    if (m_NowSecond == 0) m_Text->SetText(TextManager::GetText(QuizEvent_Panel7));
}

Routine QuizSurvival_EtcPanel::Progress() {
    constexpr double STEP = 0.2;
    // ChangeProgress runs before each test, so the bar is drawn without a first delay, and the
    // pass that finds 0 still fills it and sets the closing text.
    for (ChangeProgress(); m_NowSecond > 0; ChangeProgress()) co_await Seconds(STEP);
    if (!m_isReady) PlayerInfo::Inst()->LeaveWaitingRoom();
}
