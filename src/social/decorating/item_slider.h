#pragma once
#include "platform/scene/scene_object.h"

// Two cards that take turns: while the next one slides in, the other slides out. A swipe across the area moves them,
// and so do arrow buttons. Whoever owns the cards fills the new one when it hears OnTurn.
class DecorationItemSlider : public Component {
    COMPONENT(DecorationItemSlider)
public:
    void OnCreate() override;
    void OnDisable() override;  // a slide that is under way ends at once

    Callback<bool(bool isNext)> OnTurn;  // the new card is the present one by then; false: nothing can be turned to
    SceneObject& Card() const { return *m_Cards[m_present]; }

    void OnPress(bool isPressed);
    void MoveNext() { DragScroll(true); }
    void MovePrev() { DragScroll(false); }
    void DragScroll(bool isNext);

private:
    Routine MoveScroll(float step);
    void EndMove();

    std::vector<Ref<SceneObject>> m_Cards;
    Ref<SceneObject> BlockArea;  // takes the touches meanwhile
    float m_Distance = 600;      // between the cards
    float m_Reach = 25;          // the shortest swipe, in units
    size_t m_present = 0;
    bool m_nowMoving = false;
    glm::vec2 m_touchPos{0};
};
