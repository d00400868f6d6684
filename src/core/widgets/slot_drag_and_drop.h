#pragma once
#include "platform/scene/component.h"

class Grid;
class Panel;
class SpringPanel;
struct UiTouch;

// Lets the player put the slots of a paged row into another order: a slot that is held long enough follows the finger,
// the others make room, and the row turns its page when the slot leaves it. The slots tell when they are pressed, and
// hear from EventHub where the dragged one goes.
class SlotDragAndDrop : public Component {
    COMPONENT(SlotDragAndDrop)
public:
    void OnStart() override;
    void OnLateFrame() override;
    void OnDisable() override;

    void Press(bool isPressed, SceneObject* slot);
    void Open();
    void Close();
    bool IsDragging() const { return m_isDragging; }

private:
    void Hold();
    void LowerSlot();
    void Drag();
    glm::vec2 Way() const;  // of the finger since its press
    void GridSort();
    void TurnPage(float x);
    void HideMoveLabels();
    Routine Reposition();

    Ref<Grid> m_grid;
    Ref<Panel> m_ScrollPanel;
    float m_pressTime = 1;    // seconds before a held slot comes along
    float m_dragRange = 400;  // that the finger may move meanwhile
    float m_cellSize = 160;
    bool m_isHideMoveLabel = true;  // names of slots that the dragged one covers

    Ref<SceneObject> m_selectSlot;
    std::shared_ptr<UiTouch> m_currnetTouch;
    glm::vec2 m_startTouchPos{0};  // in pixels
    glm::vec2 StartSlotPos{0};
    float PressTime = 0;  // left until it comes along
    bool m_isInit = false;
    bool m_isDragging = false;
    Routine m_Reposition;
    int m_page = 0;
    Ref<SpringPanel> m_springPanel;
};
