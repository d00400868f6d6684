/*
 * Fills a few reusable rows with whatever part of a longer list is in view. RankingListWrap keeps
 * the lines and the focused id and redraws when they change, while InitItem hands a row its line
 * or hides it. The row remembers just an id, which a touch passes up to the list and out through
 * Clicked.
 */
#include "social/ranking/window/ranking_list_wrap.h"

#include "core/widgets/move_label.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/sprite.h"

// ---- A row

REFLECT(RankingSlot, Component, FIELDS(m_texts, m_sprites, m_title, m_fixed, m_FocusSprite), METHODS(OnClick))

static const std::string& ValueOf(const RankingLine::Values& values, const std::string& part) {
    // Rows are used again, so a part without a value gets an empty text, or it would keep the last
    // line's. Static, because a reference to it is returned.
    static const std::string NOTHING;
    auto found = std::ranges::find(values, part, &RankingLine::Values::value_type::first);
    return found == values.end() ? NOTHING : found->second;
}

void RankingSlot::SetInfo(const RankingLine& line, bool hasFocus) {
    m_id = line.isTouchable ? line.id : 0;
    for (const Ref<Label>& text : m_texts) text->SetText(ValueOf(line.texts, text->Name()));
    for (const Ref<Sprite>& sprite : m_sprites) sprite->SetSpriteName(ValueOf(line.sprites, sprite->Name()));
    if (m_title) m_title->SetText(ValueOf(line.texts, m_title->Name()));
    if (m_fixed) m_fixed->SetActive(line.isEntry);
    m_FocusSprite->SetAlpha(hasFocus ? 1 : 0);
}

void RankingSlot::OnClick() {
    if (m_id != 0) Object().GetInParents<RankingListWrap>()->Clicked(m_id);
}

// ---- The list

REFLECT(RankingListWrap, CustomWrap)

void RankingListWrap::Measure() {
    // Lines count downwards: 30 of them give -29 to 0. The cast comes before the subtraction, or
    // the size of an empty list would wrap around; none or one gives -1 to 0.
    SetRange(-std::max(int(m_lines.size()) - 1, 1), 0);
}

void RankingListWrap::SetLines(Lines lines) {
    m_lines = std::move(lines);
    m_focus = 0;
    Measure();
    FindPanel(Object());
    ReLoad();
}

void RankingListWrap::ChangeLines(Lines lines) {
    m_lines = std::move(lines);
    Measure();
    DataUpdate();
}

void RankingListWrap::SetLine(RankingLine line) {
    auto found = std::ranges::find(m_lines, line.id, &RankingLine::id);
    if (found == m_lines.end()) return;
    *found = std::move(line);
    DataUpdate();
}

void RankingListWrap::InitItem(SceneObject& row, int, int realIndex) {
    // With 5 lines, -4 is the last one; -5 and 1 have no line, and their row is hidden.
    bool isLine = realIndex <= 0 && size_t(-realIndex) < m_lines.size();
    row.SetActive(isLine);
    if (!isLine) return;
    const RankingLine& line = m_lines[size_t(-realIndex)];
    row.Get<RankingSlot>()->SetInfo(line, line.id != 0 && line.id == m_focus);
}

void RankingListWrap::Focus(uint32_t id) {
    if (std::exchange(m_focus, id) != id) DataUpdate();
}

bool RankingListWrap::IsScrolled() {
    constexpr float A_LITTLE = 10;
    return m_Panel && m_Panel->Object().LocalPosition().y > A_LITTLE;
}

void RankingListWrap::ScrollTo(size_t index) {
    if (!m_Panel) return;
    Rect view = m_Panel->LocalRect();
    auto rowsInView = size_t(std::max(int(view.height) / ItemSize(), 1));
    if (index < rowsInView) return;
    float y = float(index + 1 - rowsInView) * float(ItemSize());
    m_Panel->Object().SetLocalPosition({0, y, 0});
    m_Panel->SetClipOffset({0, -y});
    Wrap();
    if (m_scroll) m_scroll->RestrictWithinBounds(true);
}
