#pragma once
#include "games/board/yut/yut_routes.h"
#include "platform/scene/scene_object.h"
#include "room/room_types.h"

class CharInfo;
class YUT_MapController;

// A piece of the game: an avatar of whoever it belongs to.
class YUT_Unit : public Component {
    COMPONENT(YUT_Unit)
public:
    void Init(Ref<CharInfo> looks, uint32_t uid, TEAM team, int unitIndex, Ref<YUT_MapController> map);

    uint32_t UID() const { return m_uid; }
    TEAM Team() const { return m_team; }
    int Index() const { return m_index; }
    int Stone() const { return m_stone; }
    bool IsOnBoard() const { return m_stone != YutRoutes::START && m_stone != YutRoutes::FINISH; }

    void Place(int stone, glm::vec3 beside);  // at once
    // Stone by stone, with whoever rides along. It enters and leaves the board with a jump.
    Routine Walk(YutRoutes::Route route, glm::vec3 beside);
    Routine BeCaught();  // and jump home
    Routine Celebrate(int caught);
    Routine PlayGesture(std::string gesture, float blending = 0.95f);
    bool CanEmote() const { return !m_isBusy; }

private:
    glm::vec3 PlaceOn(int stone, glm::vec3 beside) const;
    Routine Jump();
    Routine Hop(glm::vec3 to);
    void Face(glm::vec3 direction);
    void Idle();

    Ref<CharInfo> m_looks;
    Ref<YUT_MapController> m_map;
    uint32_t m_uid = 0;
    TEAM m_team{};
    int m_index = 0, m_stone = 0;
    bool m_isBusy = false;
};
