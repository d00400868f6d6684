#pragma once
#include "platform/scene/scene_object.h"
#include "room/room_types.h"

class Label;
class ParticleSystem;
class Sprite;
enum class DiceGoodsType : int;

// The board of the yut game: its stones, the places where the teams wait, and the pot.
class YUT_MapController : public Component {
    COMPONENT(YUT_MapController)
public:
    enum class Effect { SMALL, BIG, FINISH, THOR };

    void SetTeams(const std::vector<TEAM>& order);  // who waits where
    glm::vec3 StonePosition(int stone) const;
    glm::vec3 StartPosition(TEAM team, int unitIndex) const;
    glm::vec3 FinishPosition(TEAM team, int unitIndex);  // its own for the rest of the game
    // Where a unit stands beside others on one stone.
    static glm::vec3 PlaceInGroup(size_t member, size_t count);
    Ref<SceneObject> MakeRideGround(TEAM team) const;  // under a group

    void ShowTurn(TEAM team);  // NONE: nobody's
    void PlayEffect(Effect effect, int stone);
    void SetMoney(DiceGoodsType goods, int money);
    Ref<SceneObject> TopView() const { return m_topView; }

private:
    Ref<SceneObject> m_stones, m_homes, m_topView, m_turnMark;
    std::vector<Ref<SceneObject>> m_rideGrounds;  // by team
    std::vector<Ref<ParticleSystem>> m_effects;
    Ref<Label> m_labelMoney;
    Ref<Sprite> m_imageMoney;
    std::vector<TEAM> m_order;
    std::vector<std::pair<TEAM, int>> m_finished;  // in the order in which they came
};
