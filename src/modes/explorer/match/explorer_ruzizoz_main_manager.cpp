/*
 * Plays the fight in which a team's life field holds a gauge that rises to defeat, and in which
 * teams can get missions with a target grade. It listens to its own set of events, turns them into
 * the same ExplorerTurn and ExplorerScore, and overrides the steps that differ. TakeTurn fills
 * m_targets, which then decides whether a score is shown as a team mission and whether a team's
 * gauge is drawn. SucSlot gathers those who filled a hit time until its result arrives.
 */
#include "modes/explorer/match/explorer_ruzizoz_main_manager.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "modes/explorer/hud/explorer_ruzizoz_ui_manager.h"
#include "modes/explorer/match/explorer_boss_manager.h"
#include "modes/explorer/match/explorer_camera_manager.h"
#include "modes/explorer/stage/explorer_stage.h"
#include "play/cast/game_cast.h"
#include "play/judge_types.h"

REFLECT(Explorer_Ruzizoz_MainManager, Explorer_MainManager)

static constexpr uint8_t MOST_ELECTRIC = 3;  // above it a team is struck down

static bool IsStruckDown(const ExplorerTurn::Team& team) {
    // A gauge of 3 is the highest a team survives; 4 strikes it down.
    return team.life > MOST_ELECTRIC;
}

// Replaces the base events rather than adding to them; only the handler for the start is shared.
// Each entry needs its counterpart in Unsubscribe.
void Explorer_Ruzizoz_MainManager::Subscribe() {
    using Self = Explorer_Ruzizoz_MainManager;
    EventHub::OnInitializeExplorerRuzizoz.Add(this, &Self::OnInitializeExplorer);
    EventHub::OnHitTimeExplorerRuzizoz.Add(this, &Self::OnHitTimeExplorerRuzizoz);
    EventHub::OnScoreExplorerRuzizoz.Add(this, &Self::OnScoreExplorerRuzizoz);
    EventHub::OnTurnInfoExplorerRuzizoz.Add(this, &Self::OnTurnInfoExplorerRuzizoz);
    EventHub::OnHitTimeResultExplorerRuzizoz.Add(this, &Self::OnHitTimeTurnInfoExplorerRuzizoz);
}

void Explorer_Ruzizoz_MainManager::Unsubscribe() {
    using Self = Explorer_Ruzizoz_MainManager;
    EventHub::OnInitializeExplorerRuzizoz.Remove(this, &Self::OnInitializeExplorer);
    EventHub::OnHitTimeExplorerRuzizoz.Remove(this, &Self::OnHitTimeExplorerRuzizoz);
    EventHub::OnScoreExplorerRuzizoz.Remove(this, &Self::OnScoreExplorerRuzizoz);
    EventHub::OnTurnInfoExplorerRuzizoz.Remove(this, &Self::OnTurnInfoExplorerRuzizoz);
    EventHub::OnHitTimeResultExplorerRuzizoz.Remove(this, &Self::OnHitTimeTurnInfoExplorerRuzizoz);
}

ExplorerRuzizoz_UIManager& Explorer_Ruzizoz_MainManager::Screen() const {
    // The cast is unchecked: this manager must stand on an object whose screen is an
    // ExplorerRuzizoz_UIManager.
    return static_cast<ExplorerRuzizoz_UIManager&>(*m_ui);
}

// ---- What a mission was worth

void Explorer_Ruzizoz_MainManager::OnScoreExplorerRuzizoz(uint8_t slot, uint32_t, uint32_t, uint8_t judge, uint32_t,
                                                          uint32_t value, uint8_t turn, uint8_t debuff) {
    const ExplorerData* explorer = Explorer(slot);
    // Members of a team that was struck down are ignored, though their scores may still arrive.
    if (!explorer || explorer->DEAD || judge > int(MISSION_JUDGE::ALL_CRAZY)) return;
    ExplorerScore score{slot, judge, value, turn, debuff == ExplorerScore::DEBUFFED};
    m_stage->ShowScore(*explorer, score);
    ShowScore(score);
}

void Explorer_Ruzizoz_MainManager::ShowScore(const ExplorerScore& score) {
    const ExplorerData& explorer = *Explorer(score.slot);
    bool isOwn = IsOwnSlot(score.slot);
    if (m_targets[explorer.Team()])
        ShowTeamMission(explorer, score);
    else if (isOwn && score.CountsFor(explorer))
        ShowOwnScore(score);
    // Shown for dealers of all teams, whether or not their team is on a mission.
    if (explorer.IsDealer()) m_ui->SetDamage(explorer.Team(), score.value, isOwn);
}

// All of a team see how its mission went.
void Explorer_Ruzizoz_MainManager::ShowTeamMission(const ExplorerData& explorer, const ExplorerScore& score) {
    if (!IsOwnTeam(explorer.Team()) || !score.IsTurnOf(explorer)) return;
    // The grade has to match exactly; a better one misses the target too.
    if (score.judge != m_targets[explorer.Team()]) return Screen().SetStateTarget(score.judge);
    if (explorer.IsDealer())
        m_ui->GuardSuccess();
    else
        Screen().ResetElectric();
}

void Explorer_Ruzizoz_MainManager::ShowOwnScore(const ExplorerScore& score) {
    if (!IsDealer()) return score.IsGood() ? Screen().ResetElectric() : m_ui->GuardFail();
    // Passes the grade and the one below it: 3 gives 3 and 2, while 0 stays at 0.
    if (score.isDebuffed) return Screen().DebuffDamage(score.judge, uint8_t(std::max(score.judge - 1, 0)));
    if (score.IsGood(Level() >= EXTREME_LEVEL)) return m_ui->GuardSuccess();
    m_ui->GuardFail();
}

// ---- What a turn has brought

void Explorer_Ruzizoz_MainManager::OnTurnInfoExplorerRuzizoz(uint32_t, uint8_t, uint8_t outrage, uint32_t bossLife,
                                                             uint32_t damageA, uint8_t gageA, uint8_t missionA,
                                                             uint8_t judgeA, uint32_t damageB, uint8_t gageB,
                                                             uint8_t missionB, uint8_t judgeB, uint32_t damageC,
                                                             uint8_t gageC, uint8_t missionC, uint8_t judgeC) {
    if (!IsFighting()) return;
    TakeTurn({outrage,
              bossLife,
              {{{damageA, gageA, missionA, judgeA},
                {damageB, gageB, missionB, judgeB},
                {damageC, gageC, missionC, judgeC}}}});
}

void Explorer_Ruzizoz_MainManager::OnHitTimeTurnInfoExplorerRuzizoz(uint32_t mission, uint8_t nextTurn, uint8_t outrage,
                                                                    uint32_t bossLife, uint32_t damageA, uint8_t gageA,
                                                                    uint8_t missionA, uint8_t judgeA, uint32_t damageB,
                                                                    uint8_t gageB, uint8_t missionB, uint8_t judgeB,
                                                                    uint32_t damageC, uint8_t gageC, uint8_t missionC,
                                                                    uint8_t judgeC) {
    constexpr uint32_t HitDamage[] = {0, 20'000, 40'000, 60'000, 80'000, 120'000, 150'000};  // by how many have made it
    if (!IsFighting()) return;
    // Three who made it give 60,000, and six or more give 150,000. The set is emptied here, before
    // the turn is passed on, because StartHitTime may clear it there for the next hit time.
    uint32_t damage = HitDamage[std::min(std::exchange(SucSlot, {}).size(), std::size(HitDamage) - 1)];
    Screen().HitSetDamage(damage);
    SoundManager::Inst()->PlaySE(eSoundEffect::Explorer_Attack);
    if (damage > 0) m_camera->Shake();
    OnTurnInfoExplorerRuzizoz(mission, nextTurn, outrage, bossLife, damageA, gageA, missionA, judgeA, damageB, gageB,
                              missionB, judgeB, damageC, gageC, missionC, judgeC);
}

void Explorer_Ruzizoz_MainManager::TakeTurn(const ExplorerTurn& turn) {
    if (turn.bossLife == 0) SetEndGameState(Outcome::Won);  // before the last team falls
    m_stage->TakeTurn(turn);
    for (size_t team = 0; team < turn.teams.size(); ++team) {
        const ExplorerTurn::Team& now = turn.teams[team];
        // A target lasts for one turn's result, so a team without a new mark goes back to its
        // gauge.
        m_targets[team].reset();
        if (now.IsMarked()) m_targets[team] = now.target;
        // A team that falls in this very turn is not warned of a mission.
        m_isWarned |= now.IsMarked() && IsOwnTeam(team) && !IsStruckDown(now);
    }
    // What the turn before has brought must not wait any longer.
    if (m_playingKeynote) {
        m_isWarned = false;
        // Runs before TakeOutrage, so it shows a rage left from the turn before, together with the
        // new marks. A rage in this turn waits for the next call.
        BreakNews(true);
    }
    // Settled before the loop, so that each strike knows whether anyone is left. IsDead keeps a
    // fallen team, whose gauge may stay above 3, from being struck again.
    bool isNobodyLeft = std::ranges::all_of(turn.teams, IsStruckDown);
    for (size_t team = 0; team < turn.teams.size(); ++team)
        if (IsStruckDown(turn.teams[team]) && !IsDead(team)) Strike(team, isNobodyLeft);
    if (DecidesGame(turn, IsStruckDown)) return;
    StartHitTime();
    TakeOutrage(turn.outrage);

    bool isHit = false;
    // Teams on a mission are left out, because a changed gauge would hide their target.
    for (size_t team = 0; team < turn.teams.size(); ++team)
        if (!m_targets[team]) isHit |= m_ui->SetScoreLife(team, turn.teams[team].life);
    // Never a death: fallen teams have been dealt with by Strike.
    if (isHit) FeelHit(false);
    ShowBossLife(turn.bossLife, m_own && turn.teams[m_own->Team()].life != 0);
}

bool Explorer_Ruzizoz_MainManager::IsDead(size_t team) const {
    // One marked member is enough, since Strike marks the whole team at once.
    return std::ranges::any_of(m_explorerData,
                               [team](const auto& one) { return one.second->Team() == team && one.second->DEAD; });
}

void Explorer_Ruzizoz_MainManager::Strike(size_t team, bool isLast) {
    for (const auto& [slot, explorer] : m_explorerData) explorer->DEAD |= explorer->Team() == team;
    // Passes 4, the lowest value that makes the team's card take its way out, whatever the server
    // has sent above 3.
    m_ui->SetScoreLife(team, MOST_ELECTRIC + 1);
    m_boss->Thor(isLast);
}

// ---- Team missions

void Explorer_Ruzizoz_MainManager::Warn() {
    // m_own is set here, as m_isWarned is raised only for the player's own team. The target can
    // still be empty if a newer turn has removed it.
    if (const auto& target = m_targets[m_own->Team()]) Screen().Target(*target);
}

void Explorer_Ruzizoz_MainManager::ShowMarks() {
    // Teams without a target are passed on as well, which brings their gauge back.
    for (size_t team = 0; team < m_targets.size(); ++team) Screen().OnTeamMission(team, m_targets[team], IsDead(team));
}

// ---- Hit times

void Explorer_Ruzizoz_MainManager::StartHitTime() {
    // Asked before the base call, which resets the waiting time. Without a new hit time the set
    // must stay, as its result may still be on the way.
    if (HasHitTimeWaiting()) SucSlot.clear();
    Explorer_MainManager::StartHitTime();
}

// The server counts all who have tapped, also after its word on the fight.
void Explorer_Ruzizoz_MainManager::AbandonHitTime() {
    m_ui->EndHitTimeEarly();
}

void Explorer_Ruzizoz_MainManager::OnHitTimeExplorerRuzizoz(uint32_t, uint8_t slot, uint8_t rate, uint8_t gage) {
    constexpr uint8_t FULL = 100;
    const ExplorerData* explorer = Explorer(slot);
    // Only a full gauge of 100 counts; 99 adds nothing to the damage.
    if (!explorer || rate < FULL || !IsFighting()) return;
    bool isIn = gage <= MOST_ELECTRIC;
    if (isIn) SucSlot.insert(slot);
    // In the bubble style the stage also marks those whose team is over the limit, though they are
    // not counted.
    if (isIn || ExplorerScore::IsBubble()) m_stage->MarkHitTime(*explorer, slot);
}
