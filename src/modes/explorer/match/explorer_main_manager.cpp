/*
 * Runs a fight from two sides: the play loop begins and ends turns, and server events bring life,
 * damage, marks and rage. Results often arrive between turns, so they are kept in flags such as
 * m_onOutrage and m_isWarned until BeginTurn shows them; if the next turn is already playing, they
 * are shown late. AskForExplorers has to run first, since it finds the stage and the boss. The
 * first outcome to be set ends the fight, and IsFighting then turns later results away.
 */
#include "modes/explorer/match/explorer_main_manager.h"

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "modes/explorer/hud/explorer_ui_manager.h"
#include "modes/explorer/match/explorer_boss_manager.h"
#include "modes/explorer/match/explorer_camera_manager.h"
#include "modes/explorer/stage/explorer_stage.h"
#include "platform/scene/scene.h"
#include "play/judge_types.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(Explorer_MainManager, Component)

bool ExplorerScore::IsBubble() {
    return CustomFunction::IsBubbleMode(GAMEMODE(SceneManager::GameMode()));
}

bool ExplorerScore::IsGood(bool mustBePerfect) const {
    // In the classic style only WOW itself counts, and mustBePerfect makes no difference.
    if (!IsBubble()) return judge == int(MISSION_JUDGE::WOW);
    return judge >= int(mustBePerfect ? MISSION_JUDGE::ALL_CRAZY : MISSION_JUDGE::ALL_WOW);
}

Ref<Explorer_MainManager> Explorer_MainManager::Find() {
    return Scene::FindFirst<Explorer_MainManager>();
}

int Explorer_MainManager::Level() {
    return PlayerPrefsManager::GetExplorerModeLevel();
}

void Explorer_MainManager::OnCreate() {
    m_ui = Object().Get<Explorer_UIManager>();
    m_camera = Object().Add<Explorer_CameraManager>();
    // Virtual, so that a derived fight can listen to other events. Unsubscribe has to remove
    // exactly what was added here.
    Subscribe();
}

void Explorer_MainManager::OnDestroy() {
    Unsubscribe();
}

void Explorer_MainManager::Subscribe() {
    EventHub::OnInitializeExplorer.Add(this, &Explorer_MainManager::OnInitializeExplorer);
    EventHub::OnHitTimeExplorer.Add(this, &Explorer_MainManager::OnHitTimeExplorer);
    EventHub::OnScoreExplorer.Add(this, &Explorer_MainManager::OnScoreExplorer);
    EventHub::OnTurnInfoExplorer.Add(this, &Explorer_MainManager::OnTurnInfoExplorer);
}

void Explorer_MainManager::Unsubscribe() {
    EventHub::OnInitializeExplorer.Remove(this, &Explorer_MainManager::OnInitializeExplorer);
    EventHub::OnHitTimeExplorer.Remove(this, &Explorer_MainManager::OnHitTimeExplorer);
    EventHub::OnScoreExplorer.Remove(this, &Explorer_MainManager::OnScoreExplorer);
    EventHub::OnTurnInfoExplorer.Remove(this, &Explorer_MainManager::OnTurnInfoExplorer);
}

// ---- The start

Routine Explorer_MainManager::AskForExplorers(Ref<PlayLoop> loop, Ref<NetScenario_Ingame> net) {
    m_loop = loop;
    // Stage and boss are looked up before the request goes out, because OnInitializeExplorer drops
    // an answer while there is no stage.
    m_stage = Scene::FindFirst<ExplorerStage>();
    m_boss = Scene::FindFirst<Explorer_BossManager>(true);
    if (net) net->ReqModeInitialize();
    // A life above 0 is the sign that the answer has come. The result is false only if neither
    // that nor the end of the game came in time.
    bool isThere = co_await Within(LONGEST_WAIT, [this] { return m_monsterLifeMax > 0 || m_loop->HasEnded(); });
    if (!isThere) m_loop->GiveUp(TextEnum::Network_Slowness);
}

void Explorer_MainManager::OnInitializeExplorer(uint32_t bossLife,
                                                const std::vector<std::shared_ptr<ExplorerData>>& explorers) {
    // Only the first valid answer is taken. A life of 0 is refused because m_monsterLifeMax marks
    // the fight as set up and is the divisor in ShowBossLife.
    if (m_monsterLifeMax > 0 || bossLife == 0 || !m_stage) return;
    m_monsterLife = m_monsterLifeMax = bossLife;
    m_explorerData = m_stage->Seat(explorers);
    for (const auto& [slot, explorer] : m_explorerData) {
        if (IsOwnSlot(slot)) m_own = explorer;
        m_ui->SetMember(*explorer, slot, IsOwnSlot(slot));
    }
}

void Explorer_MainManager::Intro() {
    m_camera->Intro();
    m_boss->Intro();
    m_ui->Intro();
}

void Explorer_MainManager::Appear() {
    m_ui->Appear();
}

const ExplorerData* Explorer_MainManager::Explorer(uint8_t slot) const {
    auto found = m_explorerData.find(slot);
    return found == m_explorerData.end() ? nullptr : found->second.get();
}

bool Explorer_MainManager::IsDealer() const {
    // A spectator has no m_own and sees the fight as a dealer does.
    return !m_own || m_own->IsDealer();
}

// ---- Turns

static bool IsDealersTurn(uint32_t mission) {
    return mission % 2 == 1;
}

bool Explorer_MainManager::PlaysIn(uint32_t mission) const {
    // Mission 3 is odd, so dealers play in it and healers wait; a player who has died plays in
    // none.
    return IsDealersTurn(mission) == IsDealer() && !PlayerInfo::Inst()->IsDied;
}

void Explorer_MainManager::BeginTurn(uint32_t mission) {
    // The song has gone on before the turn was over for which a hit time waited.
    if (std::exchange(m_nextKeynoteTime, 0.f) > 0) m_hitTimeEnded(0);
    m_ui->EndHitTimeEarly();  // one that had to wait may still run
    bool isDealers = IsDealersTurn(mission), isOwn = isDealers == IsDealer();
    // The previous number is 0 only before the first turn, so this opening runs once. There is no
    // news to break yet.
    if (std::exchange(m_currentMission, mission) == 0) {
        m_camera->IngamePosition();
        m_ui->IngameStart();
        m_ui->NextTurn(isDealers, isOwn);
        CharManager_Ingame::Find()->Dance();
        return;
    }
    m_playingKeynote = true;
    m_ui->NextTurn(isDealers, isOwn);
    // The flag is cleared even if a rage pushes the warning aside. This must come before
    // BreakNews, which resets m_onOutrage.
    if (std::exchange(m_isWarned, false) && !m_onOutrage) Warn();
    BreakNews(false);
}

void Explorer_MainManager::EndTurn(uint32_t mission) {
    // A late report of an earlier mission must not end the running turn: with 5 playing, a report
    // of 4 changes nothing.
    if (mission >= m_currentMission) m_playingKeynote = false;
}

void Explorer_MainManager::BreakNews(bool isLate) {
    // A rage is announced once, while the marks below are refreshed on each call.
    if (std::exchange(m_onOutrage, false)) {
        m_ui->Outrage(m_outrageState, isLate);
        m_boss->Outrage();
    }
    ShowMarks();
    m_stage->OnTrap();
}

void Explorer_MainManager::Warn() {
    m_ui->Trap();
}

void Explorer_MainManager::ShowMarks() {
    m_ui->OnTrap();
}

// ---- What a mission was worth

void Explorer_MainManager::OnScoreExplorer(uint8_t slot, uint32_t, uint32_t, uint8_t judge, uint32_t, uint32_t value,
                                           uint8_t turn) {
    ExplorerScore score{slot, judge, value, turn};
    const ExplorerData* explorer = Explorer(slot);
    if (!explorer || judge > int(MISSION_JUDGE::ALL_CRAZY)) return;
    m_stage->ShowScore(*explorer, score);
    // A mission worth nothing still shows its grade on the stage, but moves nothing on the screen.
    if (value > 0) ShowScore(score);
}

bool Explorer_MainManager::IsGuarded(const ExplorerScore& score) const {
    // At the extreme level a team that is not trapped needs the perfect grade. This reads m_own,
    // so it may only be called for the player's own score, as ShowScore does by testing isOwn
    // first.
    return score.IsGood(Level() == EXTREME_LEVEL && !m_ui->IsTrap(m_own->Team()));
}

// The slot must be known, which OnScoreExplorer has checked. Damage is shown for the dealers of
// all teams, but healing and guarding only for the player.
void Explorer_MainManager::ShowScore(const ExplorerScore& score) {
    const ExplorerData& explorer = *Explorer(score.slot);
    bool isOwn = IsOwnSlot(score.slot);
    if (!score.CountsFor(explorer)) return;
    if (!explorer.IsDealer()) {
        if (isOwn && score.IsGood()) m_ui->Heal();
        return;
    }
    if (isOwn && IsGuarded(score)) m_ui->GuardSuccess();
    if (isOwn && !IsGuarded(score)) m_ui->GuardFail();
    m_ui->SetDamage(explorer.Team(), score.value, isOwn);
}

// ---- What a turn has brought

void Explorer_MainManager::OnTurnInfoExplorer(uint32_t, uint8_t, uint8_t outrage, uint32_t bossLife, uint32_t damageA,
                                              uint8_t lifeA, uint8_t trapA, uint32_t damageB, uint8_t lifeB,
                                              uint8_t trapB, uint32_t damageC, uint8_t lifeC, uint8_t trapC) {
    if (!IsFighting()) return;
    TakeTurn({outrage, bossLife, {{{damageA, lifeA, trapA}, {damageB, lifeB, trapB}, {damageC, lifeC, trapC}}}});
}

void Explorer_MainManager::TakeTurn(const ExplorerTurn& turn) {
    // If boss and teams reach 0 in the same turn this counts as a win, because SetEndGameState
    // keeps the first outcome.
    if (turn.bossLife == 0) SetEndGameState(Outcome::Won);  // before the last team falls
    m_stage->TakeTurn(turn);
    bool isHit = false;
    // With |= each team is updated even after one has reported a hit; || would skip the rest.
    for (size_t team = 0; team < turn.teams.size(); ++team) isHit |= m_ui->SetScoreLife(team, turn.teams[team].life);
    if (isHit) FeelHit(turn.teams[m_own->Team()].life == 0);
    ShowBossLife(turn.bossLife, m_own && m_own->IsDealer() && turn.teams[m_own->Team()].damage > 0);
    // Also true after the win above, so no marks or hit times follow a decided fight.
    if (DecidesGame(turn, [](const ExplorerTurn::Team& team) { return team.life == 0; })) return;

    for (size_t team = 0; team < turn.teams.size(); ++team) {
        bool isTrapped = turn.teams[team].IsMarked();
        m_isWarned |= isTrapped && IsOwnTeam(team);
        m_ui->SetTrapUI(team, isTrapped);
    }
    StartHitTime();
    TakeOutrage(turn.outrage);
    // Between turns the news waits for BeginTurn. If the next turn is already playing, it is shown
    // now.
    if (!m_playingKeynote) return;
    m_isWarned = false;  // too late
    BreakNews(true);
}

void Explorer_MainManager::TakeOutrage(uint8_t phase) {
    constexpr uint8_t LAST = 3;
    // Phase 0 and phases above 3 are ignored, and so is a repeated one. As the state starts at 1,
    // the first rage to be announced is 2 or 3.
    if (phase < 1 || phase > LAST || std::exchange(m_outrageState, phase) == phase) return;
    m_onOutrage = true;
}

bool Explorer_MainManager::DecidesGame(const ExplorerTurn& turn, bool (*isOut)(const ExplorerTurn::Team& team)) {
    if (std::ranges::all_of(turn.teams, isOut)) GameOver();
    // Tells whether the fight is decided at all, not only whether this turn has lost it.
    return m_outcome != Outcome::None;
}

void Explorer_MainManager::ShowBossLife(uint32_t life, bool isShaking) {
    if (life == m_monsterLife) return;
    auto share = [this](uint32_t part) { return float(part) / float(m_monsterLifeMax); };
    // The bar gets the old and the new share: from 800 to 600 of 1000 it is handed 0.8 and 0.6.
    m_ui->Attack(share(std::exchange(m_monsterLife, life)), share(life));
    m_boss->Attack();
    if (isShaking) m_camera->Shake();
}

void Explorer_MainManager::FeelHit(bool isDead) {
    m_camera->Shake();
    m_ui->DrawWarning(isDead);
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_BS_Bomb);
}

// ---- Hit times

void Explorer_MainManager::OnHitTime(float seconds, Callback<void(float rate)> ended) {
    // Kept first, even if it can start at once, because StartHitTime takes the length from here.
    // During a turn it stays until TakeTurn starts it, or until BeginTurn gives it up with a rate
    // of 0.
    m_nextKeynoteTime = seconds;
    m_hitTimeEnded = std::move(ended);
    if (!m_playingKeynote) StartHitTime();
}

void Explorer_MainManager::StartHitTime() {
    // Taking the length out makes a second call do nothing, so this can be called after each turn.
    float seconds = std::exchange(m_nextKeynoteTime, 0.f);
    if (seconds <= 0) return;
    m_ui->HitTime(IsDealer(), seconds, {this, &Explorer_MainManager::SendHitTimeRate});
    m_boss->HitTime();
}

void Explorer_MainManager::AbandonHitTime() {
    m_ui->BreakOffHitTime();
}

void Explorer_MainManager::SendHitTimeRate(float rate) {
    // Ends the tapped state that HitTime has set, before the loop hears the rate.
    m_boss->Normal();
    m_hitTimeEnded(rate);
}

void Explorer_MainManager::OnHitTimeExplorer(uint32_t bossLife, uint8_t slot, uint8_t rate, uint8_t teamLife) {
    // A dealer's rate of 80 shows 50,000, 60 shows 30,000 and 30 shows 10,000. Below 26 no damage
    // is shown, though the lives are still updated.
    constexpr uint8_t ENOUGH = 26, MUCH = 51, NEARLY_ALL = 76;
    const ExplorerData* explorer = Explorer(slot);
    if (!explorer || !IsFighting()) return;
    bool isOwn = IsOwnSlot(slot), hasEffect = rate >= ENOUGH;
    if (hasEffect && teamLife > 0) m_stage->MarkHitTime(*explorer, slot);
    if (!explorer->IsDealer()) {
        m_ui->SetScoreLife(explorer->Team(), teamLife);
        if (hasEffect) m_ui->Heal();
        return;
    }
    // What everybody can read at a glance, and not what the boss has lost.
    uint32_t shown = rate >= NEARLY_ALL ? 50'000 : rate >= MUCH ? 30'000 : 10'000;
    if (hasEffect) m_ui->SetDamage(explorer->Team(), shown, isOwn);
    // Has to come before ShowBossLife, which stores the new life and would make this comparison
    // false.
    if (isOwn && bossLife != m_monsterLife) SoundManager::Inst()->PlaySE(eSoundEffect::Explorer_Attack);
    ShowBossLife(bossLife, isOwn);
}

// ---- The end

void Explorer_MainManager::SetEndGameState(Outcome outcome) {
    // Only the first outcome counts, and none is set once the loop has ended by itself.
    if (m_outcome != Outcome::None || !m_loop || m_loop->HasEnded()) return;
    m_outcome = outcome;
    // Otherwise BeginTurn or StartHitTime could still answer or start a hit time after the end.
    m_nextKeynoteTime = 0;
    AbandonHitTime();
    m_loop->EndEarly();
    m_outcomeShown = Finish();
}

Routine Explorer_MainManager::Finish() {
    constexpr double SECONDS_OF_SUSPENSE = 1, SECONDS_OF_RESULT = 5;
    co_await RealSeconds(SECONDS_OF_SUSPENSE);
    bool isWon = m_outcome == Outcome::Won;
    if (isWon) {
        m_camera->Win();
        m_ui->Win();
        m_boss->Win();
    } else {
        m_camera->Lose();
        m_ui->Lose();
        m_boss->Lose();
    }
    SoundManager::Inst()->PlayResultBGM(isWon);
    if (Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find()) dancers->DisableCharacters();
    // The packet is ordered before the wait begins. With the suspense, IsShowingOutcome stays true
    // for about 6 seconds.
    m_loop->SendEndPacketIn(SECONDS_OF_RESULT);
    co_await RealSeconds(SECONDS_OF_RESULT);
}
