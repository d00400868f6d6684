/*
 * Holds the day's stages, opens the challenge's window, handles another try and speaks the DJ's
 * lines. Open fetches the stages when they are not at hand, and the current one is found through
 * the player's NowDailyStage. When the day changes, TimeOver calls Forget and has the player's
 * daily info updated.
 */
#include "social/challenge/daily_challenge_manager.h"

#include "app/game_define.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "requests/feedback.h"
#include "social/challenge/daily_challenge_ui.h"
#include "social/challenge/net_scenario_daily_challenge.h"
#include "social/chat_types.h"
#include "social/social_records.h"

REFLECT(DailyChallengeManager, Component, METHODS(IntroMent, ScoreHighMent, ScoreLowMent))

void DailyChallengeManager::OnCreate() {
    m_Inst = this;
    m_Net = MakeRequest<NetScenario_DailyChallenge>();
    EventHub::OnChallengeTimeOver.Add(this, &DailyChallengeManager::TimeOver);
    EventHub::OnGotoLobby_Func.Add(this, &DailyChallengeManager::Forget);
}

void DailyChallengeManager::OnDestroy() {
    m_Net.reset();
}

void DailyChallengeManager::OnPause(bool isPaused) {
    int today = TimeManager::GetDateTime().Day();
    // Left on the 14th and resumed on the 15th, the challenge is over. Going into the pause just
    // records the day.
    if (!isPaused && today != TempDay) TimeOver();
    TempDay = today;
}

void DailyChallengeManager::TimeOver() {
    Forget();
    if (ItemManager::Func()) ItemManager::UpdateUserInfo(USERINFO_TYPE::DAILY_INFO, true);
}

// ---- The stages

DailyChallengeManager::Stage DailyChallengeManager::GetStage(int stage) const {
    // Stages count from 1, the array from 0; stage 0 or one past the end gives null, and so does a
    // slot that was not filled.
    return stage >= 1 && stage <= int(m_Info.size()) ? m_Info[size_t(stage) - 1] : nullptr;
}

DailyChallengeManager::Stage DailyChallengeManager::NowStageInfo() const {
    return GetStage(PlayerInfo::Inst()->NowDailyStage);
}

bool DailyChallengeManager::FreePass() const {
    return NowStageInfo() && NowStageInfo()->FreePass();
}

void DailyChallengeManager::Open() {
    // A second touch while the window is being opened does nothing.
    if (!m_opening.IsRunning()) m_opening = OpenWindow();
}

Routine DailyChallengeManager::OpenWindow() {
    Busy busy = Busy::SpinnerAndNoTouch();
    if (!Available()) co_await ReqInfo();
    if (!Available()) {
        // The popup needs the player's touch, so the block is lifted before it appears.
        busy.End();
        co_return UIManager::Inst()->Popup_OK(TextEnum::DailyChallenge_Error01);
    }
    constexpr int OVER = 1, FIRST_STYLE = 4;  // what lies between is not open either
    int type = m_Info[0]->ChallengeType;
    // Type 1 shows the first text, 2 and 3 the second; 0 and types from 4 on go on to the window.
    if (type >= OVER && type < FIRST_STYLE) {
        busy.End();
        co_return UIManager::Inst()->Popup_OK(type == OVER ? TextEnum::DailyChallenge_Popup01
                                                           : TextEnum::DailyChallenge_Popup02);
    }
    m_Reward = BinaryDataReader::GetChallengeReward(PlayerInfo::Inst()->m_Gender, type);
    Ref<DailyChallengeUI> window = co_await LoadScreen<DailyChallengeUI>(UITYPE::DAILY_CHALLENGE);
    if (window) window->SetInfo();
}

Routine DailyChallengeManager::ReqInfo() {
    for (int stage = 1; stage <= int(m_Info.size()); ++stage) {
        auto keep = [this](Stage info) { m_Info[size_t(info->Stage) - 1] = info; };
        bool hasCome = bool(co_await m_Net->ReqChallengeInfo(stage, {this, keep}));
        // One missing stage leaves m_isAvailable unset, so the next Open asks for all of them
        // again.
        if (!hasCome) co_return;
    }
    m_isAvailable = true;
}

Reply DailyChallengeManager::ReqFreePass() {
    return m_Net->ReqFreePass().Spinner();
}

// ---- Another try

bool DailyChallengeManager::CanPay() const {
    const GeneralInfo* item = ItemManager::Item()->GetGeneralItem(GameDefine::DailyChallenge_Continue);
    const PlayerInfo& player = *PlayerInfo::Inst();
    if (!item) return false;
    // With 300 to pay, 299 is too little and 300 enough, in the currency of the price. Other price
    // types are let through here.
    return !(item->PriceType == PRICE_TYPE::CASH && player.TotalCash() < item->PriceFixed) &&
           !(item->PriceType == PRICE_TYPE::GAMEMONEY && player.GameMoney() < item->PriceFixed);
}

Routine DailyChallengeManager::Continue(bool isItemUse, Callback<void()> onSuccess) {
    // Using an item costs no money, so the purse is checked just for a paid try.
    if (!isItemUse && !CanPay()) co_return Feedback::Message(TextEnum::Shop_Buy_Error_Money);
    Busy busy = Busy::Spinner();
    Outcome answer = co_await m_Net->ReqContinue(isItemUse);
    if (!answer.IsSuccess) co_return;
    // An answer that arrived can still be a refusal.
    bool hasContinued = NetScenario_DailyChallenge::HasContinued(answer);
    if (hasContinued && !isItemUse) SoundManager::Inst()->PlaySE(eSoundEffect::SE_ItemBuy_02);
    // Comes before the refusal is told, so the stock or the money is fetched anew either way.
    co_await ItemManager::Fetch(isItemUse ? USERINFO_TYPE::GENERAL_INVEN : USERINFO_TYPE::CASH_INFO);
    if (!hasContinued) co_return Feedback::Message(TextEnum::DailyChallenge_Error01);
    // Set before the callback, which can then rely on the new state.
    PlayerInfo::Inst()->NowDailyState = DailyChallenge_State::PROGRESS;
    onSuccess();
}

// ---- The DJ's lines

void DailyChallengeManager::Ment(MentType type, float delay) {
    // The names must match those in METHODS. Win, Lose and Fighting schedule nothing here.
    if (type == MentType::Intro) CallLater("IntroMent", delay);
    if (type == MentType::ScoreHigh) CallLater("ScoreHighMent", delay);
    if (type == MentType::ScoreLow) CallLater("ScoreLowMent", delay);
}

void DailyChallengeManager::CancelMent() {
    CancelCalls();
    EventHub::SpeechBalloonSkip(true);
}

void DailyChallengeManager::IntroMent() {
    Say(&DJInfo::IntroArray);
}

void DailyChallengeManager::ScoreHighMent() {
    Say(&DJInfo::ScoreHighArray);
}

void DailyChallengeManager::ScoreLowMent() {
    Say(&DJInfo::ScoreLowArray);
}

void DailyChallengeManager::Say(std::vector<std::string> DJInfo::*lines) {
    // Looked up when the line is due, not when it was scheduled, so the DJ stays silent if the
    // stage has gone by then.
    Stage stage = NowStageInfo();
    if (!stage) return;
    // The member pointer picks which of the DJ's lists to draw from; an empty one gives "...".
    const std::vector<std::string>& known = (*stage->DJ).*lines;
    std::string line = known.empty() ? "..." : known[size_t(Chance::Cosmetic().Int(0, int(known.size())))];
    EventHub::Chat(stage->DJ->DJ_Name, line, ChatType::DJ);
}
