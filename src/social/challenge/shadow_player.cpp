/*
 * Replays a recorded game as an opponent. Each score request from the event hub takes the next
 * report of the record, sends it back out under the ghost's slot and hands the difference to the
 * SoloRank display, if there is one. In challenge mode the same difference also picks a line for
 * the DJ. Quitting or reconnecting destroys the object, which resets its two settings.
 */
#include "social/challenge/shadow_player.h"

#include "app/scene_manager.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "social/challenge/daily_challenge_manager.h"
#include "social/challenge/solo_rank.h"
#include "social/ranking/play_data.h"

REFLECT(ShadowPlayer, Component)

ShadowPlayer& ShadowPlayer::Create(std::shared_ptr<PlayData> record, int slot) {
    SceneObject& object = Scene::Create("ShadowPlayer");
    SceneManager::Inst()->AddObject(object);
    ShadowPlayer& ghost = object.Add<ShadowPlayer>();
    ghost.SetData(std::move(record));
    ghost.Slot = slot;
    return ghost;
}

void ShadowPlayer::OnCreate() {
    EventHub::OnReqShadowPlayerScore.Add(this, &ShadowPlayer::ShadowPlayerScore);
    EventHub::OnRecvIngameQuit.Add(this, &ShadowPlayer::IngameQuit);
    EventHub::OnReconnect.Add(this, &ShadowPlayer::IngameQuit);
}

void ShadowPlayer::OnDestroy() {
    Settings::SetInt("SingleGame", 0);
    Settings::SetInt("ShadowPlayer", 0);
}

void ShadowPlayer::SetData(std::shared_ptr<PlayData> record) {
    m_record = std::move(record);
    // SoloRank reads this setting once, when it starts, so a record set after that leaves its
    // caption unchanged.
    Settings::SetInt("TopPlayer", m_record->IsTopRecord);
}

// A player who reports more often than the record does meets its last score again, as a mission missed.
void ShadowPlayer::ShadowPlayerScore(uint32_t mission, uint32_t score) {
    const std::vector<JudgePlayData>& reports = m_record->PlayDataArray;
    JudgePlayData report;
    if (m_Mission < reports.size())
        report = reports[m_Mission++];
    else if (!reports.empty())
        report = {.Score = reports.back().Score, .Fever = reports.back().Fever};
    EventHub::RecvScore(mission, report.Score, Slot, report.Judge, report.Fever, report.Combo);

    // The unsigned difference wraps and the cast brings the sign back: 900 against 1000 gives
    // 4294967196, which becomes -100, the player being behind. An empty record counts as a draw.
    int gap = reports.empty() ? 0 : int32_t(score - report.Score);
    if (Ref<SoloRank> display = SoloRank::Find()) display->SetScore(gap);
    if (IsChallengeMode && mission != 0) DjMent(gap);
}

void ShadowPlayer::DjMent(int gap) {
    constexpr double PAUSE_BETWEEN_LINES = 7;
    double now = Time::RealSinceStart();
    if (now - MentTime < PAUSE_BETWEEN_LINES) return;
    MentTime = now;
    DailyChallengeManager::Inst()->Ment(gap < 0 ? MentType::ScoreHigh : MentType::ScoreLow, 0);
}

void ShadowPlayer::IngameQuit() {
    Scene::Destroy(&Object());
}
