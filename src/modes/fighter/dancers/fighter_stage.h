#pragma once
#include "data/tables/ordered_map.h"
#include "modes/team/dancers/team_stands.h"

class CharCtrl_DanceFighter;
class CharManager_Ingame;
struct DanceFighter_RecvScore;

// Each team's dancer on the place in front, and the others behind. The managers of both styles have one.
class FighterStage : public Component {
    COMPONENT(FighterStage)
public:
    void OnCreate() override;

    void Build(CharManager_Ingame& dancers);
    const TeamStands& Stands() const { return m_stands; }

    void Opening();
    void SetGamePos();                                      // at once
    void SetPosition(const DanceFighter_RecvScore& round);  // on foot
    void ResetDance();                                      // those whose turn it is now dance
    void Judge(const DanceFighter_RecvScore& round);
    void SetWin(uint32_t winner, uint32_t loser);
    void BeginShow(TEAM team);  // who leads has the light. It ends with that
    void Ending(TEAM winner);

private:
    struct Place {
        glm::vec3 position;
        glm::quat rotation;
    };

    void EndShow();
    std::vector<Ref<CharCtrl_DanceFighter>> Dancers() const;
    Ref<CharCtrl_DanceFighter> Dancer(uint32_t uid) const;

    Ref<CharManager_Ingame> m_dancers;
    TeamStands m_stands;
    WinnersStands m_winnersStands;
    TEAM m_show{};                      // whose it is
    OrderedMap<int, Place> m_offStage;  // where they stood before it
};
