/*
 * Places the duel's avatars and tells them when to dance, cheer, lose or pose. Build must come
 * first, since it stores the manager and the stands that the other methods use. Places follow from
 * the turn numbers of DanceFighterManager: SetGamePos applies them at once, SetPosition lets the
 * dancers walk there after a round. ResetDance sets the turn flags and then starts the dances. A
 * show changes both for a while: m_show and m_offStage hold its state from BeginShow until the
 * event hub calls EndShow.
 */
#include "modes/fighter/dancers/fighter_stage.h"

#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "modes/fighter/dancers/char_ctrl_dance_fighter.h"
#include "modes/fighter/fighter_channel.h"
#include "modes/fighter/fighter_records.h"
#include "modes/fighter/hud/dance_fighter_manager.h"
#include "modes/team/board/score_manager_classic_ts.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/dancers/glide.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(FighterStage, Component)

void FighterStage::OnCreate() {
    EventHub::OnReturnOwnPosition.Add(this, &FighterStage::EndShow);
}

void FighterStage::Build(CharManager_Ingame& dancers) {
    m_dancers = dancers;
    m_stands = TeamStands(Object(), "Dummy/M_S_Dummy_TeamDanceFighter");
    m_winnersStands = WinnersStands(Object());
}

std::vector<Ref<CharCtrl_DanceFighter>> FighterStage::Dancers() const {
    std::vector<Ref<CharCtrl_DanceFighter>> all;
    for (const auto& [slot, dancer] : m_dancers->GetCharCtrl()) all.push_back(dancer.As<CharCtrl_DanceFighter>());
    return all;
}

Ref<CharCtrl_DanceFighter> FighterStage::Dancer(uint32_t uid) const {
    return m_dancers->DancerOf(uid).As<CharCtrl_DanceFighter>();
}

void FighterStage::Opening() {
    for (const auto& dancer : Dancers()) dancer->Opening();
}

// ---- Places

// The Classic style lines the blue ones up in the order of their slots until they first change places.
void FighterStage::SetGamePos() {
    int blueWaiting = 0;
    for (const auto& user : m_dancers->Info()) {
        Ref<CharCtrl_Ingame> dancer = m_dancers->GetCharCtrl(user->m_SlotNum);
        if (!dancer) continue;
        int turn = DanceFighterManager::Find()->TurnNumber(*user);
        // A turn of zero or less stays as it is and uses up no number. Blue dancers met with the
        // turns 2, 0 and 1 are thus placed by 1, 0 and 2.
        if (turn > 0 && IsClassicDuel() && user->m_Team != TEAM::TEAM_A) turn = ++blueWaiting;
        dancer->StandAt(m_stands.Place(user->m_Team, turn));
    }
}

void FighterStage::SetPosition(const DanceFighter_RecvScore& round) {
    for (const DanceFighter_RecvUser& row : round.user)
        if (Ref<CharCtrl_Ingame> dancer = m_dancers->GetCharCtrl(row.slot)) {
            // The team comes from the avatar's own user info, because the rows of a round packet
            // leave their team at NONE.
            const UserInfo& user = *dancer->m_userInfo;
            dancer->WalkTo(m_stands.Place(user.m_Team, DanceFighterManager::Find()->TurnNumber(user)));
        }
}

// ---- Rounds

void FighterStage::ResetDance() {
    for (const auto& dancer : Dancers()) {
        TEAM team = dancer->m_userInfo->m_Team;
        bool isOnTurn = DanceFighterManager::Find()->GetCurTeamUID(team) == dancer->UID();
        // During a show the whole leading team is on turn, whoever's round it is. Otherwise it is
        // the one dancer whose UID the manager gives for the team. All flags must be set before
        // the dances start below, as the dancers choose between dance and cheer by them.
        dancer->SetTurn(m_show == TEAM::NONE ? isOnTurn : team == m_show);
    }
    m_dancers->Dance();
}

void FighterStage::Judge(const DanceFighter_RecvScore& round) {
    for (const DanceFighter_RecvUser& row : round.user)
        if (Ref<CharCtrl_Ingame> dancer = m_dancers->GetCharCtrl(row.slot)) dancer->HeadJudge(row.judge);
}

void FighterStage::SetWin(uint32_t winner, uint32_t loser) {
    // Counts every round won in the duel and is not reset by a defeat, unlike the server's count
    // of wins in a row. Ending ranks the winners by it.
    if (auto dancer = Dancer(winner)) ++dancer->Wincount;
    if (auto dancer = Dancer(loser)) dancer->Lose();
}

// ---- Dance time

void FighterStage::BeginShow(TEAM team) {
    Ref<SpotlightManager> light = SpotlightManager::Inst();
    if (light) light->OffSpotlightImmediate();  // of the show before
    if (!light || team == TEAM::NONE) return;
    std::vector<int> slots = Scene::FindFirst<ScoreManager_Classic_TS>()->GetWinnerSlot(team);
    // Set before ResetDance below, which then gives the turn to the whole team.
    m_show = team;
    for (size_t i = 0; i < slots.size(); ++i) {
        Ref<CharCtrl_Ingame> dancer = m_dancers->GetCharCtrl(slots[i]);
        if (!dancer) continue;
        // Must be saved before StandAt moves the avatar. A slot without a dancer leaves its place
        // empty: if the second of three is missing, the others still take the places 0 and 2 of
        // three.
        m_offStage[slots[i]] = {dancer->Object().Position(), dancer->Object().Rotation()};
        dancer->StandAt(m_winnersStands.Place(slots.size(), i));
    }
    ResetDance();
    light->SetSpotlightUserSlots(slots);
    light->ShowFeverEffect();
    light->OnSpotLight();
}

void FighterStage::EndShow() {
    // Clears the show and tests its old value in one step. The event therefore does nothing
    // outside a show, and ResetDance below already finds NONE and goes back to single turns.
    if (std::exchange(m_show, TEAM::NONE) == TEAM::NONE) return;
    for (const auto& [slot, place] : std::exchange(m_offStage, {}))
        if (Ref<SceneObject> avatar = m_dancers->GetAvatar(slot)) {
            avatar->SetRotation(place.rotation);
            StepTo(*avatar, place.position);
        }
    SetGamePos();  // a dancer who has left is no reason to stay in the middle
    ResetDance();
}

// ---- The end

void FighterStage::Ending(TEAM winner) {
    constexpr int MOST_WITH_TWO_PLACES = 4, MOTIONS_OF_THREE = 3;
    size_t players = m_dancers->Info().size();
    // Counts the players of both teams: three or four get the stands with two places, any other
    // number gets the other stands.
    bool hasTwoPlaces = players > 2 && players <= MOST_WITH_TWO_PLACES;
    Ref<SceneObject> stands = Templates::Create(
        hasTwoPlaces ? "Dummy/M_S_Dummy_DF_ending2" : "Dummy/M_S_Dummy_TeamDanceFigter_Bubble03", Object());
    std::vector<Ref<CharCtrl_DanceFighter>> winners = Dancers();
    // The winners move to the front, and the returned range covers the rest. It points into the
    // same vector, so the losers must be hidden before the erase.
    auto losers = std::ranges::stable_partition(
        winners, [=](const auto& dancer) { return dancer->m_userInfo->m_Team == winner; });
    for (const auto& loser : losers) loser->Object().SetActive(false);
    winners.erase(losers.begin(), losers.end());
    // Most wins first, and equal counts keep their order: with 1, 3 and 1 wins the second dancer
    // takes place 1, the first place 2 and the third place 3.
    std::ranges::stable_sort(winners, std::greater(), [](const auto& dancer) { return dancer->Wincount; });
    for (int place = 1; place <= int(winners.size()); ++place) {
        CharCtrl_DanceFighter& dancer = *winners[size_t(place - 1)];
        dancer.StandAt(stands->FindChild(fmt::format("M_S_{}0{}", hasTwoPlaces ? "Char" : "Ending", place)));
        // The stands with two places have motions of their own: place 1 there strikes DF_Victory_4
        // and place 2 DF_Victory_5, while place 1 on the other stands strikes DF_Victory_1.
        dancer.Ending(hasTwoPlaces ? MOTIONS_OF_THREE + place : place);
    }
}
