/*
 * Slides two cards in turn past each other. A swipe measured in OnPress or an arrow call reaches
 * DragScroll, which asks OnTurn for new content and then lets MoveScroll step both cards until
 * EndMove sets the resting places. m_nowMoving turns further requests away until the slide has
 * ended.
 */
#include "social/decorating/item_slider.h"

#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

REFLECT(DecorationItemSlider, Component, FIELDS(m_Cards, BlockArea, m_Distance, m_Reach),
        METHODS(OnPress, MoveNext, MovePrev))

static void MoveTo(SceneObject& card, float x) {
    card.SetLocalPosition({x, card.LocalPosition().y, 0});
}

void DecorationItemSlider::OnCreate() {
    EndMove();
}

void DecorationItemSlider::OnDisable() {
    if (m_nowMoving) EndMove();
}

void DecorationItemSlider::OnPress(bool isPressed) {
    glm::vec2 place = UiInput::LastPosition();
    if (isPressed) {
        m_touchPos = place;
        return;
    }
    // Positive when the finger went left, which brings the next card.
    float way = std::round(UiTools::FromScreen(m_touchPos, Object()).x - UiTools::FromScreen(place, Object()).x);
    if (std::abs(way) >= m_Reach) DragScroll(way > 0);
}

void DecorationItemSlider::DragScroll(bool isNext) {
    if (m_nowMoving) return;
    // The turn comes before OnTurn because its listener fills Card(). A refusal turns it back.
    m_present = 1 - m_present;
    if (!OnTurn(isNext)) {
        m_present = 1 - m_present;
        return;
    }
    m_nowMoving = true;
    BlockArea->SetActive(true);
    float step = 0.06f * m_Distance;
    MoveTo(Card(), isNext ? m_Distance : -m_Distance);
    MoveScroll(isNext ? -step : step);
}

Routine DecorationItemSlider::MoveScroll(float step) {
    // With a distance of 600 the step is 36: sixteen steps leave 24, and EndMove covers the rest.
    while (std::abs(Card().LocalPosition().x) > std::abs(step)) {
        co_await Seconds(0.01);
        for (const auto& card : m_Cards) MoveTo(*card, card->LocalPosition().x + step);
    }
    co_await EndOfFrame();
    EndMove();
}

void DecorationItemSlider::EndMove() {
    MoveTo(Card(), 0);
    MoveTo(*m_Cards[1 - m_present], m_Distance);
    m_nowMoving = false;
    BlockArea->SetActive(false);
}
