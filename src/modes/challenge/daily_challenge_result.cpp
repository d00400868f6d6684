/*
 * Shows player and DJ before a challenge's song and the outcome after it, on top of the ranking
 * match's screen. A loop calls Init_Challenge, then Match, and after the song Finish with the
 * server's result. Beside this path runs the event that the day is over: once play has started, it
 * takes the ending over from Finish. Two flags, for play started and time over, keep the two
 * endings apart.
 */
#include "modes/challenge/daily_challenge_result.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "avatar/model/user_info.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_records.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/light/spotlight_manager.h"
#include "shop/items/item_picture.h"
#include "social/challenge/daily_challenge_end.h"
#include "social/challenge/daily_challenge_manager.h"
#include "social/challenge/net_scenario_daily_challenge_play.h"

REFLECT(DailyChallengeResult, RankingMatchResult,
        FIELDS(RoundSprite, RewardWidget, m_reward, RewardLabel, ItemNameLabel))

Ref<DailyChallengeResult> DailyChallengeResult::Find() {
    return Scene::FindFirst<DailyChallengeResult>();
}

void DailyChallengeResult::OnCreate() {
    RankingMatchResult::OnCreate();
    EventHub::OnChallengeTimeOver.Add(this, &DailyChallengeResult::OnChallengeTimeOver);
    // Hidden by its alpha until SetReward has something to show.
    RewardWidget->SetAlpha(0);
}

void DailyChallengeResult::OnDestroy() {
    RankingMatchResult::OnDestroy();
    // Whoever leaves early doesn't hear the DJ in the lobby.
    if (Ref<DailyChallengeManager> day = DailyChallengeManager::Inst()) day->CancelMent();
}

// ---- Before the song

void DailyChallengeResult::Init_Challenge(Ref<CharManager_Ingame> charManager, Ref<ScoreManager_Classic> scoreManager,
                                          Ref<CameraCtrl_Base> cameraCtrl) {
    Init(charManager, scoreManager, cameraCtrl);
    m_RankingMode = false;
    if (auto stage = DailyChallengeManager::Inst()->NowStageInfo())
        RoundSprite->SetSpriteName(ResourcesFileDefine::DailyChallenge::SetDJiconRound(stage->Stage));
    std::vector<std::shared_ptr<UserInfo>> users = m_charManager->GetUserInfo();
    // The first user goes to the left and the second to the right; further ones are left out, and
    // with fewer than two a side is simply not filled.
    for (size_t i = 0; i < std::min<size_t>(users.size(), 2); ++i)
        SetMatchingResult(i == 1, users[i]->NickName(), users[i]->Gender, 0, 0, 0);
}

// Rank, score and gain are dropped, since a challenge shows only who is playing.
void DailyChallengeResult::SetMatchingResult(bool isRight, const std::string& name, GENDER gender, int, int, int) {
    ShowPlayer(isRight, name, gender);
}

void DailyChallengeResult::StartIngame() {
    RankingMatchResult::StartIngame();
    // Must be set before the check below, because OnChallengeTimeOver does nothing without it. The
    // check catches a day that ended during the intro, when the event was ignored.
    m_isPlayStart = true;
    if (!DailyChallengeManager::Inst()->Available()) OnChallengeTimeOver();
}

// ---- The day is over

void DailyChallengeResult::OnChallengeTimeOver() {
    // An event before play leaves m_isTimeOver untouched, as the exchange is not reached. After
    // that the exchange lets only the first call through, so the ending can't begin twice.
    if (m_isPlayStart && !std::exchange(m_isTimeOver, true)) DailyChallenge_End::BeginTimeOver();
}

// ---- After the song

Routine DailyChallengeResult::Finish(int result) {
    // BeginTimeOver has already been called, and a second ending must not follow it.
    if (m_isTimeOver) co_return;
    if (m_scoreManager->GetScore(0) == 0) co_return NetScenario_DailyChallenge_Play::GoToLobby();
    co_await Result_Challenge(result);
    // Asked again because the day can end while the result is being shown.
    if (!m_isTimeOver) DailyChallenge_End::Begin(result);
}

Routine DailyChallengeResult::Result_Challenge(int result) {
    // Filled in before the base's result is played; every result but LOSS brings the reward.
    if (result != LOSS) SetReward();
    co_await RankingMatchResult::Result_Challenge(result);
}

void DailyChallengeResult::SetReward() {
    auto stage = DailyChallengeManager::Inst()->NowStageInfo();
    // Without a stage or a reward the widget keeps the alpha of 0 from OnCreate.
    if (!stage || !stage->Reward) return;
    RewardWidget->SetAlpha(1);
    RewardLabel->SetText(TextManager::GetText(TextEnum::DailyChallengeReward));
    ItemNameLabel->SetText(fmt::format("[ffea00]{}[-]", stage->Reward->ItemName.str()));
    m_reward->Show(stage->Reward);
}

void DailyChallengeResult::DarkChangeStage(bool isDark) {
    // Put out whether the stage goes dark or light again; a scene without a spotlight manager is
    // fine.
    if (Ref<SpotlightManager> light = SpotlightManager::Inst()) light->OffSpotlightImmediate_WhileShowTime();
    RankingMatchResult::DarkChangeStage(isDark);
}
