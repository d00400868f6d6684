#pragma once
#include "platform/scene/scene_object.h"

class CharCtrl;

enum class TowerDoor { None, Left, Right };

// The DJs who keep the player company: two wait beside each door. Those of the chosen one come along, and everybody
// changes after each question. They are made once for a visit.
class IQTowerCompanions : public Component {
    COMPONENT(IQTowerCompanions)
public:
    void OnDestroy() override;

    Routine CreateNpc(int count);
    void ResetRandomNpc();  // fills the spots that are free
    void NpcMove(TowerDoor side);
    enum class Mood { Glad, Sad, Shocked };
    void NpcEndEmotion(TowerDoor side, Mood mood);
    void RemoveNpc(TowerDoor side);

private:
    static constexpr int FREE = -1, SPOTS = 4;

    struct Spot {
        int npc = FREE;  // in `npcs`
        Ref<SceneObject> start, end;
    };
    std::span<Spot> SpotsOf(TowerDoor side) { return std::span(m_spots).subspan(side == TowerDoor::Left ? 0 : 2, 2); }
    Ref<CharCtrl> NpcOn(const Spot& spot) const;
    Routine NpcMoveIn(float delayTime, Ref<CharCtrl> npc, std::vector<glm::vec3> movePoints);
    Routine INpcEndEmotion(Ref<CharCtrl> npc, std::string emotionName, int loopCount);

    Ref<SceneObject> tfNpcStartPoint, tfNpcEndPoint;  // with a child for each spot
    std::vector<std::string> npcSuccessEmotion{"Clap"}, npcFailEmotion{"TW_Bye"};

    std::vector<Ref<CharCtrl>> npcs;
    std::array<Spot, SPOTS> m_spots;
};
