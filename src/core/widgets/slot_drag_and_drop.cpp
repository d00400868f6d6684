/*
 * Lets the player reorder the slots of a grid by holding one and pulling it sideways. Press(true)
 * leads to Open, which notes the touch and the slot's place; then OnLateFrame runs Hold until the
 * press time is over, and Drag afterwards. Drag sends the new place out, renames the slots by
 * position and turns the page if needed. Press(false) leads to Close, which starts Reposition
 * after a drag and otherwise just lowers the slot.
 */
#include "core/widgets/slot_drag_and_drop.h"

#include "core/widgets/move_label.h"
#include "core/widgets/slot_depth.h"
#include "events/event_hub.h"
#include "platform/scene/time.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/spring.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"
#include "room/emotes/picker/emotion_ui.h"

REFLECT(SlotDragAndDrop, Component,
        FIELDS(m_grid, m_ScrollPanel, m_pressTime, m_dragRange, m_cellSize, m_isHideMoveLabel))

static constexpr int RAISED_DEPTH = 20;
static constexpr float RAISED_HEIGHT = 25;

void SlotDragAndDrop::OnStart() {
    if (m_grid) m_grid->SetSorting(LayoutSorting::Alphabetic);
}

void SlotDragAndDrop::OnDisable() {
    m_isInit = m_isDragging = false;
    m_currnetTouch = nullptr;
    // The tabs are freed here too, in case Reposition still had them waiting.
    EmotionUI::LetTabsWait(false);
}

void SlotDragAndDrop::Press(bool isPressed, SceneObject* slot) {
    m_selectSlot = slot;
    if (isPressed)
        Open();
    else
        Close();
}

void SlotDragAndDrop::Open() {
    m_currnetTouch = UiInput::CurrentTouch();
    if (!m_currnetTouch || !m_selectSlot) return;
    m_isInit = true;
    PressTime = m_pressTime;
    m_startTouchPos = m_currnetTouch->position;
    StartSlotPos = m_selectSlot->LocalPosition();
    for (Ref<SlotDepth> depth : m_selectSlot->GetAllInChildren<SlotDepth>()) depth->AddDepth(RAISED_DEPTH);
}

void SlotDragAndDrop::Close() {
    m_currnetTouch = nullptr;
    m_isInit = false;
    // A hold that was given up comes here again on release; with no drag begun, it only lowers the
    // slot once more.
    if (std::exchange(m_isDragging, false))
        m_Reposition = Reposition();
    else
        LowerSlot();
}

void SlotDragAndDrop::LowerSlot() {
    if (!m_selectSlot) return;
    for (Ref<SlotDepth> depth : m_selectSlot->GetAllInChildren<SlotDepth>()) depth->Default();
}

void SlotDragAndDrop::OnLateFrame() {
    if (!m_isInit || !m_currnetTouch || !m_selectSlot) return;
    if (m_isDragging)
        Drag();
    else
        Hold();
}

glm::vec2 SlotDragAndDrop::Way() const {
    return UiTools::FromScreen(m_currnetTouch->position, m_grid->Object()) -
           UiTools::FromScreen(m_startTouchPos, m_grid->Object());
}

void SlotDragAndDrop::Hold() {
    PressTime -= Time::Delta();
    // Moving too far before the time is up gives the hold up, so a swipe doesn't pick up the slot.
    if (glm::length(Way()) > m_dragRange)
        Close();
    else
        m_isDragging = PressTime <= 0;
}

void SlotDragAndDrop::Drag() {
    float x = StartSlotPos.x + Way().x;
    EventHub::Drag({x, StartSlotPos.y + RAISED_HEIGHT});
    GridSort();
    TurnPage(x);
    if (m_isHideMoveLabel) HideMoveLabels();
}

// The grid lays its children out by their names.
void SlotDragAndDrop::GridSort() {
    std::vector<SceneObject*> slots = m_grid->GetChildList();
    std::ranges::stable_sort(slots, {}, [](const SceneObject* slot) { return slot->LocalPosition().x; });
    // A letter and a digit keep the alphabetic order right past ten: index 9 is A9 and 10 is B0,
    // while a plain 10 would stand before 9. The letters last for 260 slots.
    for (size_t i = 0; i < slots.size(); ++i) slots[i]->SetName({char('A' + i / 10), char('0' + i % 10)});
    // The dragged one stays with the finger.
    glm::vec3 place = m_selectSlot->LocalPosition();
    m_grid->Reposition();
    m_selectSlot->SetLocalPosition(place);
}

void SlotDragAndDrop::TurnPage(float x) {
    // No new turn starts while the last one is still moving.
    if ((m_springPanel && m_springPanel->IsEnabled()) || !m_ScrollPanel) return;
    auto picture = m_selectSlot->GetInChildren<Widget>();
    // With 12 slots of 100 and a view of 400, x at 1300 is held to 1199 and gives page 2; 1200
    // would already give page 3, which is empty.
    float total = picture ? float(picture->Width() * int(m_grid->Count())) : 0, view = m_ScrollPanel->ViewSize().x;
    // The right end belongs to the last page that has slots.
    int page = int(std::clamp(x, 0.f, std::max(total - 1, 0.f)) / view);
    if (page == m_page) return;
    m_page = page;
    m_springPanel = SpringPanel::Begin(m_ScrollPanel->Object(), {-view * float(page), 0, 0}, 8);
}

void SlotDragAndDrop::HideMoveLabels() {
    float place = m_selectSlot->LocalPosition().x;
    for (SceneObject* slot : m_grid->GetChildList()) {
        auto caption = slot->GetInChildren<MoveLabel>();
        if (!caption || !caption->GetLabel()) continue;
        float distance = std::abs(slot->LocalPosition().x - place);
        // Distance 0 is the dragged slot itself, whose caption stays.
        bool isCovered = distance > 0 && distance < m_cellSize;
        caption->GetLabel()->SetAlpha(isCovered ? 0 : 1);
    }
}

Routine SlotDragAndDrop::Reposition() {
    // The tabs wait until a quarter of a second after the grid is laid out.
    EmotionUI::LetTabsWait(true);
    if (m_selectSlot) {
        EventHub::Drag({m_selectSlot->LocalPosition().x, StartSlotPos.y});
        LowerSlot();
    }
    if (auto view = m_ScrollPanel ? m_ScrollPanel->Object().Get<ScrollView>() : nullptr) view->UpdatePosition();
    co_await EndOfFrame();
    if (m_isHideMoveLabel)
        for (Ref<MoveLabel> caption : m_grid->Object().GetAllInChildren<MoveLabel>())
            if (caption->GetLabel()) caption->GetLabel()->SetAlpha(1);
    m_grid->Reposition();
    co_await Seconds(0.25);
    EmotionUI::LetTabsWait(false);
}
