/*
 * Keeps where everybody stands and who has the bomb. Server events change the holder, team and
 * level, and from these three the stage hands out the bomb, brings the holder to the front and
 * turns the camera. During a dance time the changes are only noted, and EndShow() carries them
 * out. Build() must run before anybody is placed, and once Close() has begun, judgements and dance
 * times are ignored.
 */
#include "modes/bomb/dancers/bomb_stage.h"

#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "modes/bomb/bomb_channel.h"
#include "modes/bomb/bomb_team_info.h"
#include "modes/bomb/dancers/char_ctrl_bomb.h"
#include "modes/bomb/hud/bomb_manager.h"
#include "modes/bomb/ingame_manager_bomb_classic.h"
#include "modes/team/board/score_manager_classic_ts.h"
#include "modes/team/judged_player.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/dancers/glide.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(BombStage, Component)

static TEAM SideOf(TEAM team) {
    // Whatever isn't TEAM_A counts as TEAM_B, so the maps by team have two sides at most here.
    return team == TEAM::TEAM_A ? TEAM::TEAM_A : TEAM::TEAM_B;
}

void BombStage::OnCreate() {
    EventHub::OnRecvInit_Bomb.Add(this, &BombStage::RecvInit);
    EventHub::OnRecvPersonalScore_Bomb.Add(this, &BombStage::ShowGrades);
    EventHub::OnRecvScoreBoardData_Bomb.Add(this, &BombStage::Judge);
    EventHub::OnReturnOwnPosition.Add(this, &BombStage::EndShow);
}

void BombStage::Build(CharManager_Ingame& dancers, Moves moves) {
    m_dancers = dancers;
    m_moves = moves;
    m_line = TeamStands(Object(), "Dummy/M_S_Dummy_BS");
    m_wedges = TeamStands(Object(), "Dummy/M_S_Dummy_BS_Ingame");
    m_winnersStands = WinnersStands(Object());
}

std::vector<BombStage::Dancer> BombStage::Dancers() const {
    std::vector<Dancer> all;
    for (const auto& [slot, dancer] : m_dancers->GetCharCtrl()) all.push_back(dancer.As<CharCtrl_Bomb>());
    return all;
}

BombStage::Dancer BombStage::DancerOf(uint32_t uid) const {
    return m_dancers->DancerOf(uid).As<CharCtrl_Bomb>();
}

// ---- The opening

void BombStage::Open() {
    m_wall = Templates::Create("Prefab/Fam Wall", Object());
    EventHub::HideNameTag(true);
    for (const Dancer& dancer : Dancers()) dancer->PlayAni("Opening", false, false);
}

void BombStage::BeginPlay() {
    Scene::Destroy(m_wall);
    EventHub::HideNameTag(false);
    // Only Glide, the Classic style, goes back to the ready pose.
    if (m_moves == Moves::Glide)  // in the Bubble style they keep their poses
        for (const Dancer& dancer : Dancers()) dancer->Ready();
    // Before the bomb is handed out, so that the holder takes it at the front.
    LineUp(m_line, m_moves);
    HandBomb();
}

// ---- Places

void BombStage::LineUp(const TeamStands& stands, Moves moves) {
    // A glide still running would carry its dancer away from the new place.
    FinishMoves();
    m_stands = &stands;
    m_fronts.clear();
    // Counts each side by itself: users of the teams A, B, A get place 0 of A, place 0 of B and
    // place 1 of A.
    std::map<TEAM, int> next;
    for (const auto& user : m_dancers->Info()) {
        TEAM team = SideOf(user->m_Team);
        // emplace() keeps the first entry, so the user at place 0 is the side's front until
        // ToFront() swaps.
        m_fronts.emplace(team, user->m_UID);
        Ref<SceneObject> place = stands.Place(team, next[team]++);
        if (Dancer dancer = DancerOf(user->m_UID)) dancer->StandAt(place);
    }
    ToFront(m_team, m_holder, moves);
}

void BombStage::ToFront(TEAM team, uint32_t uid, Moves moves) {
    Dancer rising = DancerOf(uid);
    if (!rising) return;
    // Notes the new front and gets the old one in one step. If B's front is 7 and 9 rises,
    // m_fronts holds 9 and the dancer of 7 falls back.
    Dancer falling = DancerOf(std::exchange(m_fronts[team], uid));
    if (falling == rising) return;
    auto placeOf = [](SceneObject& object) { return Place{object.Position(), object.Rotation()}; };
    // Must be read before the first MoveTo(), which may already put the rising dancer elsewhere.
    Place back = placeOf(rising->Object());
    if (falling) {
        // The two change places; the opposite sides belong to the two glides.
        MoveTo(rising->Object(), placeOf(falling->Object()), -1, moves);
        MoveTo(falling->Object(), back, 1, moves);
    } else if (Ref<SceneObject> front = m_stands->Place(team, 0)) {
        // The old front has no dancer any more, so there is nobody to swap with and the first
        // place itself is the goal.
        MoveTo(rising->Object(), placeOf(*front), 1, moves);
    }
}

void BombStage::MoveTo(Ref<SceneObject> avatar, Place place, float side, Moves moves) {
    // The turn is immediate even if the way is walked.
    avatar->SetRotation(place.rotation);
    if (moves == Moves::AtOnce) return StepTo(*avatar, place.position);
    RunningAs as(this);
    // The goal is kept beside the glide, so FinishMoves() can still bring the dancer there after
    // stopping it.
    m_running.push_back({avatar, place.position, Glide(avatar, place.position, side)});
}

void BombStage::FinishMoves() {
    for (Move& move : m_running) {
        move.glide.Stop();
        // The avatar may have gone while it was under way.
        if (move.avatar) StepTo(*move.avatar, move.to);
    }
    m_running.clear();
}

// ---- The bomb

void BombStage::RecvInit(TEAM bombTeam, const std::vector<BombTeamInfo>& teams) {
    // Once a holder is known, a repeated opening state must not take the bomb back to the first
    // user.
    if (m_holder != 0) return;
    for (const BombTeamInfo& info : teams)
        if (info.team == bombTeam) m_holder = info.users[0];
    m_team = bombTeam;
}

void BombStage::HandBomb() {
    // All others drop theirs first, which keeps to one bomb at a time.
    for (const Dancer& dancer : Dancers())
        if (dancer->UID() != m_holder) dancer->DropBomb();
    if (Dancer holder = DancerOf(m_holder)) holder->TakeBomb(m_level);
}

void BombStage::ShowGrades(const std::vector<JudgedPlayer>& players) {
    if (m_isClosing) return;
    for (const JudgedPlayer& player : players)
        if (Ref<CharCtrl_Ingame> dancer = m_dancers->GetCharCtrl(player.slot)) dancer->HeadJudge(player.judge);
}

void BombStage::Judge(uint8_t result, uint32_t nowUser, TEAM, uint8_t, uint32_t nextUser, TEAM nextTeam,
                      uint8_t nextLevel, uint32_t, uint32_t) {
    // Anything but the results 1 to 3 is dropped, and so is a judgement that comes before Build().
    if (m_isClosing || !m_dancers || result < BombChannel::PASSED || result > BombChannel::SAVED) return;
    bool hasExploded = result == BombChannel::EXPLODED;
    m_holder = nextUser;
    m_team = SideOf(nextTeam);
    // After an explosion the next bomb starts afresh at level 1, whatever level was sent.
    m_level = hasExploded ? uint8_t(1) : nextLevel;
    if (m_isShow) {
        // One entry for each side: a later judgement for the same side replaces the earlier one.
        m_nextFronts[m_team] = nextUser;
        return;
    }
    // ToFront() reads the dancers' present positions, so they must stand at their goals, not
    // halfway.
    FinishMoves();
    // Before HandBomb(): Explode() already clears the victim's bomb, so DropBomb() finds nothing
    // and doesn't put the ready pose over the explosion.
    if (Dancer victim = hasExploded ? DancerOf(nowUser) : nullptr) victim->Explode();
    HandBomb();
    ToFront(m_team, m_holder, Moves::Glide);
    // After an explosion or a save with no mission playing, the camera waits for BeginMission().
    if (result == BombChannel::PASSED || InGameManager_BombClassic::IsPlayingMission()) TurnCamera();
}

void BombStage::TurnCamera() const {
    EventHub::ChangeTeamCamera(m_team);
}

void BombStage::BeginMission() {
    // Only the first mission moves all from the line to the wedges; later swaps happen within the
    // wedges.
    if (std::exchange(m_isFirstMission, false)) LineUp(m_wedges, Moves::AtOnce);
    for (const Dancer& dancer : Dancers()) dancer->BeginMission();
    if (!m_isShow) TurnCamera();
}

// ---- Dance time

void BombStage::BeginShow() {
    Ref<SpotlightManager> light = SpotlightManager::Inst();
    auto board = Scene::FindFirst<ScoreManager_Classic_TS>();
    // Leaves before m_isShow is set, so without a light or a board judgements go on moving the
    // dancers as usual.
    if (!light || !board || m_isClosing) return;
    m_isShow = true;
    // The places saved below must be the goals of the walks, since EndShow() puts everybody back
    // there.
    FinishMoves();
    BombManager::Find()->PauseDangerEffect(true);
    for (const Dancer& dancer : Dancers()) {
        m_placesOffStage[dancer->m_Slot] = {dancer->Object().Position(), dancer->Object().Rotation()};
        // Takes the bomb from the holder too; HandBomb() in EndShow() gives it to whoever has it
        // by then.
        dancer->DanceFreely();
    }
    std::vector<int> winners = board->GetWinnerSlot();
    for (size_t i = 0; i < winners.size(); ++i)
        if (Dancer dancer = m_dancers->GetCharCtrl(winners[i]).As<CharCtrl_Bomb>())
            dancer->StandAt(m_winnersStands.Place(winners.size(), i));
    light->SetSpotlightUserSlots(winners);
    light->ShowFeverEffect();
    light->OnSpotLight();
}

void BombStage::EndShow() {
    // The exchange lets one show end only once, and does nothing when positions are returned
    // without a show.
    if (m_isClosing || !std::exchange(m_isShow, false)) return;
    // All go back first, because ToFront() swaps from where the dancers stand.
    for (const auto& [slot, place] : std::exchange(m_placesOffStage, {}))
        if (Ref<SceneObject> avatar = m_dancers->GetAvatar(slot)) MoveTo(avatar, place, 0, Moves::AtOnce);
    // In the Bubble style the next mission is too near for a walk.
    auto fronts = std::exchange(m_nextFronts, {});
    // Here only the present holder steps forward; in the Classic style each side's last noted
    // front walks there.
    if (m_moves == Moves::AtOnce) fronts = {{m_team, m_holder}};
    for (const auto& [team, uid] : fronts) ToFront(team, uid, m_moves);
    HandBomb();
    BombManager::Find()->PauseDangerEffect(false);
    TurnCamera();
}

// ---- The ending

void BombStage::Close(TEAM winner) {
    // Set first: from here on Judge(), ShowGrades(), BeginShow() and EndShow() return at once.
    m_isClosing = true;
    Scene::Destroy(m_wall);
    FinishMoves();
    EventHub::HideNameTag(true);
    EventHub::SpeechBalloonSkip(true);  // the camera is too near for them; the chat's line shows what is said
    std::map<TEAM, std::vector<Dancer>> teams;
    for (const auto& user : m_dancers->Info())
        if (Dancer dancer = DancerOf(user->m_UID)) teams[SideOf(user->m_Team)].push_back(dancer);
    // Any winner other than TEAM_B, a draw included, stages TEAM_A.
    TEAM staged = winner == TEAM::TEAM_B ? TEAM::TEAM_B : TEAM::TEAM_A;
    TEAM others = staged == TEAM::TEAM_A ? TEAM::TEAM_B : TEAM::TEAM_A;
    // If nobody of that side is left, the Bubble style honours the other one rather than an empty
    // stage.
    if (m_moves == Moves::AtOnce && teams[staged].empty()) staged = others;
    for (const auto& [team, dancers] : teams)
        for (size_t i = 0; i < dancers.size(); ++i) {
            // Both sides get the same stands, but Close() hides those who aren't honoured.
            dancers[i]->StandAt(m_winnersStands.Place(dancers.size(), i));
            dancers[i]->Close(team == staged);
        }
}
