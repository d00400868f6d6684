#include "shop/boards/paper_draw_scroll.h"

#include "platform/ui/center_on_child.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/spring.h"
#include "platform/ui/sprite.h"

REFLECT(PaperDraw_Scroll, Component, FIELDS(m_centerOnChild))
REFLECT(PaperDraw_Sequence, Component, FIELDS(m_SequenceFileName))

static constexpr float SPRING = 8;

void PaperDraw_Scroll::OnCreate() {
    m_top = Object().LocalPosition();
}

void PaperDraw_Scroll::ResetPosition() {
    SpringPanel::Begin(Object(), m_top, SPRING);
}

bool PaperDraw_Scroll::IsSpring() const {
    return Object().Get<ScrollView>()->IsSpringing();
}

// The first three rows are in sight anyway, and the last one is when the one before it is in the middle.
void PaperDraw_Scroll::Play(SceneObject& card, int index, int cards) {
    constexpr int ROWS_IN_SIGHT = 3;
    int row = index / CARDS_IN_ROW, rows = (cards + CARDS_IN_ROW - 1) / CARDS_IN_ROW;
    if (row >= ROWS_IN_SIGHT && row < rows - 1) m_centerOnChild->CenterOn(card);
}

// Both ends are shown twice.
Routine PaperDraw_Sequence::Play() {
    constexpr float FRAME_SECONDS = 0.1f;
    Ref<Sprite> sprite = Object().Get<Sprite>();
    size_t count = m_SequenceFileName.size();
    if (count == 0) co_return;
    for (size_t step = 0;; ++step) {
        size_t place = step % (2 * count);
        sprite->SetSpriteName(m_SequenceFileName[std::min(place, 2 * count - 1 - place)]);
        co_await Seconds(FRAME_SECONDS);
    }
}
