/*
 * Decides where the pairs of a show stand, from the first layout to the winners' pose. Build has
 * to come first: it sets the teams and places and writes a position and a side into each user,
 * which the rest relies on. During the song BringForward moves dancers to the middle and notes in
 * m_left where they stood, and SendBack returns them. Pose ends it, with one team on places of its
 * own and the others hidden. Dancers are looked up by slot each time, and those who are gone are
 * skipped.
 */
#include "modes/show/dancers/pair_stage.h"

#include "avatar/model/user_info.h"
#include "core/rules/custom_function_looks.h"
#include "events/event_hub.h"
#include "modes/show/show_teams.h"
#include "modes/team/judged_player.h"
#include "platform/template/templates.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/dancers/glide.h"

REFLECT(PairStage, Component)

void PairStage::OnCreate() {
    EventHub::OnRecvPersonalScore_SMTB.Add(this, &PairStage::ShowGrades);
    EventHub::OnReturnOwnPosition.Add(this, &PairStage::SendBack);
}

// ---- Places

void PairStage::Build(CharManager_Ingame& dancers) {
    m_dancers = dancers;
    m_teams = TeamsOfShow();
    const char* layout = m_teams.size() > 2 ? "Dummy/M_S_CoupleDummy6" : "Dummy/M_S_CoupleDummy4";
    m_places = Templates::Create(layout, Object())->Children();
    m_middle = WinnersStands(Object());
    auto users = dancers.GetUserInfo();
    // By slot, so that the member with the lower slot is the left one, whatever order the users
    // came in.
    std::ranges::stable_sort(users, {}, &UserInfo::m_SlotNum);
    std::map<TEAM, int> members;
    for (const auto& user : users) {
        int member = members[user->m_Team]++;
        // The index of the team gives its two places: the second member of the third team stands
        // at 2 * 2 + 1 = 5. A third member gets the number just past the last place.
        auto pair = int(std::ranges::find(m_teams, user->m_Team) - m_teams.begin());
        // One too many stands where there is room.
        user->m_positionNumber = member < 2 ? 2 * pair + member : int(m_places.size());
        user->m_isLeft = member == 0;
    }
}

// Sets the flag on kids alone, and one grown-up in the team is enough. A kid compared with itself
// adds false, so it needs no exception.
void PairStage::MarkGrownUpPartners() const {
    for (const auto& child : m_dancers->Info())
        for (const auto& partner : m_dancers->Info())
            if (partner->m_Team == child->m_Team && CustomFunction::IsKid(child->Figure()))
                child->m_partnerIsAdult |= !CustomFunction::IsKid(partner->Figure());
}

// ---- Footholds

void PairStage::LayFootHolds() {
    constexpr float HEIGHT = 0.1f, SIZE_OF_MARK = 1.2f;  // it lies on the other
    auto lay = [this](const std::string& name, glm::vec3 place) {
        Ref<SceneObject> foothold = Templates::Create("Prefab/foothold_" + name, Object());
        foothold->SetPosition(place);
        return foothold;
    };
    // A pair whose two places aren't both in the layout gets no foothold.
    for (size_t pair = 0; pair < m_teams.size() && 2 * pair + 1 < m_places.size(); ++pair) {
        TEAM team = m_teams[pair];
        glm::vec3 middle = (m_places[2 * pair]->Position() + m_places[2 * pair + 1]->Position()) / 2.f;
        const char* colour = team == TEAM::TEAM_A ? "red" : team == TEAM::TEAM_B ? "blue" : "green";
        m_footHoldList[team] = lay(colour, {middle.x, HEIGHT, middle.z});
        bool isOwn = std::ranges::any_of(m_dancers->Info(),
                                         [team](const auto& user) { return user->m_Team == team && user->IsPlayer(); });
        if (!isOwn) continue;
        // No pair dances for NONE, so that key is free for the mark on the player's own foothold,
        // and ShowFootHolds switches it along with the others. Without a player of one's own there
        // is no mark.
        m_footHoldList[TEAM::NONE] = lay("1st", {middle.x, HEIGHT, middle.z});
        m_footHoldList[TEAM::NONE]->SetLocalScale({SIZE_OF_MARK, 1, SIZE_OF_MARK});
    }
}

void PairStage::ShowFootHolds(bool areShown) const {
    for (const auto& [team, foothold] : m_footHoldList) foothold->SetActive(areShown);
}

void PairStage::OnUserLeaves(const UserInfo& leaver) {
    // The foothold stays as long as another member still has a dancer. The leaver is told apart by
    // address, so it must be the very object in Info, not a copy.
    for (const auto& user : m_dancers->Info())
        if (user->m_Team == leaver.m_Team && &*user != &leaver && m_dancers->GetCharCtrl(user->m_SlotNum)) return;
    // Extracting takes the entry out of the map before the object goes, so ShowFootHolds can't
    // reach a destroyed one. If the team has no entry any more, nothing happens.
    if (auto foothold = m_footHoldList.extract(leaver.m_Team)) Scene::Destroy(foothold.mapped());
}

// ---- The song

void PairStage::ShowGrades(const std::vector<JudgedPlayer>& players) {
    for (const JudgedPlayer& player : players)
        if (Ref<CharCtrl_Ingame> dancer = m_dancers->GetCharCtrl(player.slot)) dancer->HeadJudge(player.judge);
}

void PairStage::BringForward(const std::vector<int>& slots, size_t places) {
    // Whoever stepped forward earlier goes back first, so that m_left holds only the present ones.
    SendBack();
    for (int slot : slots) {
        Ref<CharCtrl_Ingame> dancer = m_dancers->GetCharCtrl(slot);
        if (!dancer) continue;
        // Of two places the left dancer takes 1 and the partner 0; with any other number of places
        // the dancer takes 0.
        size_t place = places == 2 && dancer->m_userInfo->m_isLeft ? 1 : 0;
        m_left[slot] = dancer->Object().Position();
        StepTo(dancer->Object(), m_middle.Place(places, place)->Position());
    }
}

void PairStage::SendBack() {
    // The list is emptied before anybody moves, so a second call does nothing. Who has left has no
    // avatar and is skipped.
    for (const auto& [slot, place] : std::exchange(m_left, {}))
        if (Ref<SceneObject> avatar = m_dancers->GetAvatar(slot)) StepTo(*avatar, place);
}

// ---- The end

void PairStage::Pose(const std::string& name, bool isTrigger, TEAM team) {
    ShowFootHolds(false);
    // A single grown-up in the team is enough for the ordinary layout; the one for kids is used
    // only if there is none.
    auto isAdult = [team](const auto& user) { return user->m_Team == team && !CustomFunction::IsKid(user->Figure()); };
    bool areKids = std::ranges::none_of(m_dancers->Info(), isAdult);
    const char* layout = areKids ? "Dummy/M_S_Dummy_Couple_Kid" : "Dummy/M_S_Dummy_Couple";
    Ref<SceneObject> places = Templates::Create(layout, Object());
    for (const auto& user : m_dancers->Info()) {
        Ref<CharCtrl_Ingame> dancer = m_dancers->GetCharCtrl(user->m_SlotNum);
        if (!dancer) continue;
        if (user->m_Team != team) {
            dancer->Object().SetActive(false);
            continue;
        }
        // The side comes from Build, so partners keep left and right in the pose.
        Ref<SceneObject> place = places->FindChild(user->m_isLeft ? "M_S_LeftPosition" : "M_S_RightPosition");
        dancer->Object().SetRotation(place->Rotation());
        StepTo(dancer->Object(), place->Position());
        dancer->PlayAni(name, isTrigger, false);
    }
}
