#pragma once
#include "platform/scene/component.h"

class JellyCat_Sequence;
class Sprite;
enum class TEAM : int;

// A cat on its way to the other tower. The field moves it.
class JellyCat_Cat : public Component {
    COMPONENT(JellyCat_Cat)
public:
    // `number` is its owner's place in the team.
    void Start(TEAM team, int number, int depth, float from, float to, float seconds);
    bool Run();  // a frame's way; true at the tower
    bool IsCrash(const JellyCat_Cat& other) const;
    void Burst();

private:
    Ref<Sprite> m_picture, catSlot;
    Ref<JellyCat_Sequence> sequence_ani;
    std::string m_name;
    float m_from = 0, m_to = 0, m_seconds = 1, m_fTime = 0;
    float m_x = 0, m_lastX = 0, m_width = 0;
};

// A water balloon that one tower shoots at the other.
class JellyCat_Balloon : public Component {
    COMPONENT(JellyCat_Balloon)
public:
    void Start(TEAM team, glm::vec3 from, glm::vec3 to);
    bool Fly();  // a frame's way; true at the tower
    void Burst();
    TEAM Team() const { return m_team; }

private:
    Ref<Sprite> m_picture;
    Ref<JellyCat_Sequence> sequence_ani;
    TEAM m_team{};
    std::array<glm::vec3, 3> m_vMoveFloor{};
    float m_fMoveTime = 0, m_fNextTime = 0;
};
