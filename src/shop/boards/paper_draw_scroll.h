#pragma once
#include "platform/scene/scene_object.h"

class CenterOnChild;

// Scrolls the board by itself: back to its top, and along with the cards while all are turned over.
class PaperDraw_Scroll : public Component {
    COMPONENT(PaperDraw_Scroll)
public:
    static constexpr int CARDS_IN_ROW = 7;

    void OnCreate() override;
    void ResetPosition();
    bool IsSpring() const;
    void Play(SceneObject& card, int index, int cards);

private:
    Ref<CenterOnChild> m_centerOnChild;
    glm::vec3 m_top{0};
};

// Shows its pictures back and forth.
class PaperDraw_Sequence : public Component {
    COMPONENT(PaperDraw_Sequence)
public:
    void OnEnable() override { Play(); }

private:
    Routine Play();

    std::vector<std::string> m_SequenceFileName;
};
