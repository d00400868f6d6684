/*
 * Shows the day's stages and runs what the player begins from them. A click in a slot goes up to
 * the window, which starts a routine and keeps it in m_step; while that runs, Challenge and Retry
 * do nothing. The looks are worked out from NowDailyStage and NowDailyState in PlayerInfo, so
 * after either has changed SlotSetting must run again. When time is over, or the window is closed,
 * the running step is stopped first and the player is led back to the lobby.
 */
#include "social/challenge/daily_challenge_ui.h"

#include "app/resources_file_define.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "core/widgets/texture_asset.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "social/challenge/daily_challenge_manager.h"
#include "social/challenge/net_scenario_daily_challenge_play.h"
#include "social/challenge/popup_daily_challenge_retry.h"
#include "social/social_records.h"

using Names = ResourcesFileDefine::DailyChallenge;

REFLECT(DailyChallengeSlot, Component, FIELDS(m_DJChar, m_passed, m_free, m_name, m_song, m_Button),
        METHODS(ClickButton))
REFLECT(DailyChallengeRewardSlot, Component, FIELDS(m_rewardIcon))
REFLECT(DailyChallengeUI, Component, FIELDS(m_ModeSprite, m_DifficultySprite, m_Slot, m_RewardSlot), METHODS(Close))

// ---- A stage

void DailyChallengeSlot::SetInfo(std::shared_ptr<DailyChallengeInfo> info) {
    // The argument is empty after the move, so everything below reads m_Info.
    m_Info = std::move(info);
    m_DJChar->SetTexture(TableManager::GetTextureABInfo(Names::SetDJiconNomal(m_Info->DJ->ID)));
    m_name->SetText(m_Info->DJ->DJ_Name);
    // A free pass has no song to look up. The title is empty then, and also when the table doesn't
    // know the song.
    auto song =
        m_Info->FreePass() ? nullptr : SoundManager::MusicInfoTable()->GetMusicInfo(m_Info->MusicID, m_Info->Mode());
    m_song->SetText(song ? song->Title() : "");
    m_free->SetActive(m_Info->FreePass());
}

void DailyChallengeSlot::SetState(DailyChallenge_State state) {
    struct Look {
        const char *normal, *pressed;
        float y;
        bool isOpen;
    };
    constexpr float RAISED = -258, SUNK = -250;
    // A slot that is passed or closed has the same sprite for normal and pressed, so a touch
    // changes nothing in its look.
    static const std::map<DailyChallenge_State, Look> LOOKS = {
        {DailyChallenge_State::PROGRESS, {Names::Slot_Button_Versus, Names::Slot_Button_Versus_Click, RAISED, true}},
        {DailyChallenge_State::SUCCESS, {Names::Slot_Button_Pass, Names::Slot_Button_Pass, SUNK, false}},
        {DailyChallenge_State::FAILURE, {Names::Slot_Button_Retry, Names::Slot_Button_Retry_Click, RAISED, true}},
        {DailyChallenge_State::UNACTIVE, {Names::Slot_Button_Close, Names::Slot_Button_Close, SUNK, false}}};
    auto look = LOOKS.find(state);
    // A state without a look, such as NONE, leaves both the look and m_State as they were, so a
    // click still does what the button shows.
    if (look == LOOKS.end()) return;  // nobody has told yet how the player is doing
    m_State = state;
    m_Button->SetNormalSprite(look->second.normal);
    m_Button->SetPressedSprite(look->second.pressed);
    m_Button->Object().SetLocalPosition({2, look->second.y, 0});
    m_Button->SetInteractive(look->second.isOpen, true);
    m_passed->SetActive(state == DailyChallenge_State::SUCCESS);
}

// Goes by the state last given to SetState. A slot that is passed, closed or still without a state
// does nothing.
void DailyChallengeSlot::ClickButton() {
    Ref<DailyChallengeUI> window = Object().GetInParents<DailyChallengeUI>();
    if (m_State == DailyChallenge_State::FAILURE) window->Retry();
    if (m_State == DailyChallenge_State::PROGRESS) window->Challenge();
}

void DailyChallengeRewardSlot::SetInfo(const ChallengeReward* reward) {
    static const std::map<int, std::string> ICONS = {
        {33, "chlg_reward_01easy"}, {34, "chlg_reward_02normal"}, {35, "chlg_reward_03hard"}};
    if (!reward) return;
    auto icon = ICONS.find(reward->ItemID);
    // NowDailyState belongs to the present stage. SUCCESS there is taken to mean that the whole
    // day is done, as in PassStage.
    bool isReceived = PlayerInfo::Inst()->NowDailyState == DailyChallenge_State::SUCCESS;
    // Item 34 gives "chlg_reward_02normal", and "chlg_reward_02normal_passed" once it is received.
    // An item that isn't in the map gets an empty name.
    m_rewardIcon->SetSpriteName(icon == ICONS.end() ? "" : icon->second + (isReceived ? "_passed" : ""));
}

// ---- The window

void DailyChallengeUI::OnStart() {
    EventHub::OnChallengeTimeOver.Add(this, &DailyChallengeUI::TimeOver);
}

void DailyChallengeUI::Close() {
    LeadBack();
    UIManager::Inst()->Remove(UITYPE::DAILY_CHALLENGE);
}

// On the way to a stage the player has left the lobby.
void DailyChallengeUI::LeadBack() {
    // This has to be asked before Stop, which ends the very routine it asks about. A step may be
    // no more than an open question, with the player still in the lobby; GoToLobby is called then
    // too.
    bool mayBeOnTheWay = m_step.IsRunning();
    m_step.Stop();
    if (mayBeOnTheWay) NetScenario_DailyChallenge_Play::GoToLobby();
}

// Stage 1 speaks for the whole day's type, so it must have been fetched before this is called:
// GetStage gives none otherwise. The panel is made opaque last, when the slots are filled.
void DailyChallengeUI::SetInfo() {
    ShowDay(DailyChallengeManager::Inst()->GetStage(1)->ChallengeType);
    SlotSetting();
    Object().Get<Panel>()->SetAlpha(1);
}

// Three types for each style, from easy to hard.
void DailyChallengeUI::ShowDay(int challengeType) {
    constexpr int CLASSIC = 4, BUBBLE = 7, AFTER = 10;
    constexpr const char* DIFFICULTIES[] = {Names::Easy, Names::Normal, Names::Hard};
    // Types 4 to 9 are known; any other leaves both sprites as they are.
    if (challengeType < CLASSIC || challengeType >= AFTER) return;
    m_ModeSprite->SetSpriteName(challengeType < BUBBLE ? Names::ClassicMode : Names::BubbleMode);
    // Type 8 isn't below 7, so it is bubble, and (8 - 4) % 3 = 1 makes it normal. Type 6 is
    // classic, and (6 - 4) % 3 = 2 makes it hard.
    m_DifficultySprite->SetSpriteName(DIFFICULTIES[(challengeType - CLASSIC) % 3]);
}

// Slots count from 0 and stages from 1. With the player at stage 3, stages 1 and 2 show as passed,
// 3 shows the player's own state, and 4 and 5 are closed. A stage that hasn't been fetched keeps
// its old DJ and song but still gets its state.
void DailyChallengeUI::SlotSetting() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    for (size_t i = 0; i < m_Slot.size(); ++i) {
        int stage = int(i) + 1;
        if (auto info = DailyChallengeManager::Inst()->GetStage(stage)) m_Slot[i]->SetInfo(info);
        m_Slot[i]->SetState(stage < player.NowDailyStage   ? DailyChallenge_State::SUCCESS
                            : stage > player.NowDailyStage ? DailyChallenge_State::UNACTIVE
                                                           : player.NowDailyState);
    }
    m_RewardSlot->SetInfo(DailyChallengeManager::Inst()->Reward().get());
}

// The message takes the place of the stopped step in m_step, so no stage can be begun while it is
// shown.
void DailyChallengeUI::TimeOver() {
    LeadBack();
    m_step = TellTimeOver();
}

Routine DailyChallengeUI::TellTimeOver() {
    // The answer doesn't matter here. The wait also ends when the popup is gone, and the window is
    // removed in either case.
    co_await Popup_DailyChallengeRetry::Ask(ChallengePopupType::OK, TextEnum::DailyChallenge_Popup_TimeOver);
    UIManager::Inst()->Remove(UITYPE::DAILY_CHALLENGE);
}

// ---- What the player begins

void DailyChallengeUI::Challenge() {
    if (!m_step.IsRunning()) m_step = Begin();
}

Routine DailyChallengeUI::Begin() {
    auto stage = DailyChallengeManager::Inst()->NowStageInfo();
    if (!stage) co_return;
    // There is no opponent in a free pass, so it needs no room and no song, only a request.
    if (stage->FreePass()) co_return co_await PassStage();
    // The journey is a component of this window's own object, and a later stage uses the same one
    // again.
    co_await Object().GetOrAdd<NetScenario_DailyChallenge_Play>().PlayChallenge(stage);
}

void DailyChallengeUI::Retry() {
    if (!m_step.IsRunning()) m_step = AskForRetry();
}

// Begin is awaited directly because Challenge would do nothing here: this routine is itself the
// running step.
Routine DailyChallengeUI::AskForRetry() {
    bool goesOn = co_await Popup_DailyChallengeRetry::Ask(ChallengePopupType::Retry);
    if (!goesOn) co_return;
    SlotSetting();
    co_await Begin();
}

// The order matters: the server grants the pass, the player's place is fetched again, and only
// then are the slots drawn and the message chosen, since both read PlayerInfo. If the pass is
// refused, the window closes with an error.
Routine DailyChallengeUI::PassStage() {
    bool isPassed = bool(co_await DailyChallengeManager::Inst()->ReqFreePass());
    if (!isPassed) {
        UIManager::Inst()->Popup_OK(TextEnum::DailyChallenge_Error01);
        co_return UIManager::Inst()->Remove(UITYPE::DAILY_CHALLENGE);
    }
    co_await ItemManager::Fetch(USERINFO_TYPE::DAILY_INFO);
    SlotSetting();
    // If SUCCESS still stands after the fetch, no further stage is waiting and the text for the
    // whole day is shown.
    bool isComplete = PlayerInfo::Inst()->NowDailyState == DailyChallenge_State::SUCCESS;
    co_await Popup_DailyChallengeRetry::Ask(
        ChallengePopupType::OK,
        isComplete ? TextEnum::DailyChallenge_Popup_AllSuccess_FreePass : TextEnum::DailyChallenge_Popup_FreePass);
}
