/*
 * Keeps the ranking and each player's row in a boss fight. ChangeScore turns a mission's result
 * into events and starts the gauge's fall. The damage comes back through OnDamagedMonster, which
 * adds it to the score of the matching row, so the row's own result takes the same path as the
 * others'. When no lives are left, FeverGaugeFill calls OnDead, and from then on the row takes no
 * more damage points and ranks as dead.
 */
#include "modes/boss_fight/board/score_manager_defeat_monster.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "events/event_hub.h"
#include "modes/boss_fight/boss_fight_loops.h"
#include "platform/ui/sprite.h"
#include "play/judge_types.h"
#include "play/result/score_slot.h"

REFLECT(ScoreManager_DefeatMonster, ScoreManager_Classic)
REFLECT(Score_DefeatMonster, Score_Classic)

// Who stands equal stays in the order of the slots.
void ScoreManager_DefeatMonster::UpdateScore() {
    std::ranges::sort(m_ScoreSorting, {}, [](const Ref<Score_Classic>& row) { return row->m_Slot; });
    ScoreManager_Classic::UpdateScore();
}

// In a dance time the hit time follows, also for a spectator and for whoever's score has been lost.
void ScoreManager_DefeatMonster::TopCheck() {
    ScoreManager_Classic::TopCheck();
    // Yields nothing when the running loop is of another kind, and then no hit time starts.
    if (auto loop = BubbleManager::Inst().As<DefeatMonster_BubbleManager>()) loop->StartHitTime();
}

void Score_DefeatMonster::OnCreate() {
    Score_Classic::OnCreate();
    m_Rank = 0;
    EventHub::OnInitializeUserLife.Add(this, &Score_DefeatMonster::InitializeLife);
}

void Score_DefeatMonster::OnStart() {
    Score_Classic::OnStart();
    EventHub::OnDamagedMonster.Add(this, &Score_DefeatMonster::OnDamagedMonster);
}

// ---- Whose it is

void Score_DefeatMonster::SetPlayer() {
    Score_Classic::SetPlayer();
    m_FeverGauge->SetSpriteName("Monster_gauge_me");
    m_RankSprite->Object().SetLocalPosition({-117, 0, 0});
}

void Score_DefeatMonster::SetObserver() {
    Score_Classic::SetObserver();
    ScoreManager = Object().GetInParents<ScoreManager_Classic>();
    m_FeverGauge->SetFillAmount(0);
}

// Who watches does no damage.
void Score_DefeatMonster::SendScore_Observer(uint32_t, uint32_t, MISSION_JUDGE, int, uint32_t) {
    ScoreManager->ChangeScore();
}

void Score_DefeatMonster::SetRank(int rank) {
    constexpr int DEAD = 99;
    // Replaces whatever rank the board gives: a dead player ranked 2 still shows 99.
    if (m_IsZombie) rank = DEAD;
    // The sprite is changed only when the rank differs from the one shown.
    if (std::exchange(m_Rank, rank) != rank)
        m_RankSprite->SetSpriteName(ResourcesFileDefine::InGame_Classic::MonsterModeRank(rank, m_isPlayer()));
}

// ---- Missions

uint32_t Score_DefeatMonster::GetDeal(MISSION_JUDGE judge) {
    // Both tables are indexed by the judgement's number. Number 3 gives 8,000 in the Bubble scene
    // and 16,000 elsewhere; a number past the end gives 0.
    constexpr uint32_t BUBBLE[] = {0, 4'000, 0, 8'000, 0, 12'000, 16'000, 20'000};
    constexpr uint32_t CLASSIC[] = {0, 6'000, 10'000, 16'000, 20'000, 0, 0, 0};
    auto grade = size_t(judge);
    if (grade >= std::size(BUBBLE)) return 0;
    return SceneManager::NowScene() == SCENE::INGAME_MONSTER_BUBBLE ? BUBBLE[grade] : CLASSIC[grade];
}

void Score_DefeatMonster::InitializeLife(uint32_t life) {
    // Only the first life above 0 counts; a repeated event can't refill a row.
    if (!m_UserInfo || m_maxLife > 0) return;  // a spectator has none
    // Capped to the range of int before the cast, or a huge value could turn negative.
    m_maxLife = m_currentLife = int(std::min<uint32_t>(life, std::numeric_limits<int>::max()));
}

void Score_DefeatMonster::ChangeScore(uint32_t mission, uint32_t, int slot, MISSION_JUDGE judge, int lives, uint32_t) {
    // A maximum of 0 means that no life was set, and would make the division below impossible.
    if (!IsOf(slot) || m_maxLife == 0) return;
    lives = std::clamp(lives, 0, m_maxLife);
    // Once the last life is gone, later results announce nothing and only set the gauge.
    if (m_currentLife != 0) {
        bool hasHeldOut = lives == m_currentLife;
        EventHub::JudgeOutrage(mission, slot, hasHeldOut);
        if (m_isPlayer()) {
            if (lives == 0) EventHub::Died();
            EventHub::BlockedUser(hasHeldOut);
        }
        // Sent before FeverGaugeFill marks the row as dead, since OnDamagedMonster ignores dead
        // rows.
        EventHub::DamagedMonster(slot, GetDeal(judge));  // also that of the mission in which the last life is lost
        m_currentLife = lives;
    }
    // Ends an earlier fall of the gauge, which would otherwise compete with the new one.
    StopRoutines();
    // With 2 of 5 lives left the target is 0.4.
    FeverGaugeFill(float(lives) / float(m_maxLife));
}

Routine Score_DefeatMonster::FeverGaugeFill(float target) {
    constexpr float STEP = 0.01f;
    // Death takes effect at once, not when the gauge has run empty.
    if (target == 0) OnDead();
    while (m_FeverGauge->FillAmount() > target) {
        // The step also serves as the pause in seconds, so a full gauge needs about one second or
        // somewhat more. The target bounds the last step.
        m_FeverGauge->SetFillAmount(std::max(m_FeverGauge->FillAmount() - STEP, target));
        co_await Seconds(STEP);
    }
    m_FeverGauge->SetFillAmount(target);
}

void Score_DefeatMonster::OnDead() {
    // The flag makes death happen once, and is set before SetRank, which needs it to turn the
    // present rank into that of the dead.
    if (std::exchange(m_IsZombie, true)) return;
    SetRank(m_Rank);
    EventHub::ChangeGraveStone(m_Slot);
}

void Score_DefeatMonster::OnDamagedMonster(int slot, uint32_t damage) {
    if (!IsOf(slot) || m_IsZombie) return;
    m_Score += damage;
    m_ScoreSlot->AddScore(damage);
    ScoreUpdate();
    ScoreManager->ChangeScore();
}
