#pragma once
#include "modes/team/dancers/team_stands.h"

class CharManager_Ingame;
struct JudgedPlayer;

// Pairs side by side, each on the foothold of its team. In a dance time the leading pair has the middle, and at the end
// it poses alone. The managers of both styles have one.
class PairStage : public Component {
    COMPONENT(PairStage)
public:
    void OnCreate() override;

    void Build(CharManager_Ingame& dancers);
    const std::vector<Ref<SceneObject>>& Places() const { return m_places; }
    void MarkGrownUpPartners() const;  // their children pose otherwise

    void LayFootHolds();
    void ShowFootHolds(bool areShown) const;
    void OnUserLeaves(const UserInfo& leaver);  // whoever is the last takes the foothold along

    void BringForward(const std::vector<int>& slots, size_t places);  // the others of before go back
    void SendBack();

    void Pose(const std::string& name, bool isTrigger, TEAM team);  // the others leave the stage

private:
    void ShowGrades(const std::vector<JudgedPlayer>& players);

    Ref<CharManager_Ingame> m_dancers;
    std::vector<TEAM> m_teams;
    std::vector<Ref<SceneObject>> m_places;
    WinnersStands m_middle;
    std::map<TEAM, Ref<SceneObject>> m_footHoldList;  // NONE: the mark of the player's own
    std::map<int, glm::vec3> m_left;                  // the places of those in the middle, by slot
};
