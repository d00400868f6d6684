/*
 * Keeps paragraphs wrapped into lines and puts the window of lines that fits into one label. The
 * scroll state is m_linesBelow, the number of lines below that window: wheel, drag, bar and new
 * paragraphs change it, and Show limits it, cuts out the text and moves the bar. Wrapping depends
 * on the label's size, so OnFrame has Rebuild wrap anew when that changes.
 */
#include "platform/ui/text_list.h"

#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/ui_tools.h"

REFLECT(TextList, Component, FIELDS(m_label, m_scrollBar, m_paragraphHistory), METHODS(OnScroll, OnDrag, Clear))

// Bold letters are wider.
static std::vector<std::string> LinesOf(const Label& label, const std::string& text, bool isBold) {
    const std::string mark = isBold && label.HasMarkup() ? "[b]" : "";
    std::vector<std::string> lines = label.Wrap(mark + text);
    // Needs at least one line from Wrap. The mark only served the measuring; Row marks each line
    // itself.
    lines.front().erase(0, mark.size());
    return lines;
}

Ref<Label> TextList::GetLabel() const {
    return m_label ? m_label.Get() : Object().GetInChildren<Label>(true);
}

void TextList::SetLabel(Ref<Label> label) {
    m_label = label;
    Rebuild();
}

void TextList::OnStart() {
    if (!m_scrollBar) return;
    m_scrollBar->ChangeHandlers().Add(this, [this] {
        // Show moves the bar too; the flag keeps a handler called by that from scrolling again.
        if (!m_isShowing) SetScrollValue(m_scrollBar->Value());
    });
}

void TextList::Add(const std::string& text) {
    Add(Paragraph{text});
}

void TextList::Add(Paragraph paragraph) {
    if (Ref<Label> label = GetLabel()) paragraph.lines = LinesOf(*label, paragraph.text, paragraph.isBold);
    // Who reads something earlier goes on reading it.
    if (m_linesBelow > 0) m_linesBelow += float(paragraph.lines.size());
    m_paragraphs.push_back(std::move(paragraph));
    while (m_paragraphs.size() > size_t(std::max(m_paragraphHistory, 1))) m_paragraphs.pop_front();
    Show();
}

void TextList::Replace(std::deque<Paragraph> paragraphs) {
    m_paragraphs = std::move(paragraphs);
    m_linesBelow = 0;
    Rebuild();
}

void TextList::Clear() {
    m_paragraphs.clear();
    m_linesBelow = 0;
    Show();
}

void TextList::Rebuild() {
    Ref<Label> label = GetLabel();
    if (!label) return;
    m_width = label->Width();
    m_height = label->Height();
    for (Paragraph& paragraph : m_paragraphs) paragraph.lines = LinesOf(*label, paragraph.text, paragraph.isBold);
    Show();
}

void TextList::OnFrame() {
    Ref<Label> label = GetLabel();
    if (label && (label->Width() != m_width || label->Height() != m_height)) Rebuild();
}

size_t TextList::LineCount() const {
    size_t count = 0;
    for (const Paragraph& paragraph : m_paragraphs) count += paragraph.lines.size();
    return count;
}

size_t TextList::VisibleLines() const {
    Ref<Label> label = GetLabel();
    if (!label) return 0;
    int height = std::max(label->FontSize() + label->SpacingY(), 1);
    // A number of lines has one gap less, hence the added spacing: height 116, font size 20 and
    // spacing 4 give 120 / 24 = 5 lines, not 4.
    return size_t(std::max((label->Height() + label->SpacingY()) / height, 1));
}

float TextList::ScrollValue() const {
    size_t count = LineCount(), visible = VisibleLines();
    // 50 lines with 10 visible and 10 below give 1 - 10 / 40 = 0.75.
    return count > visible ? 1 - m_linesBelow / float(count - visible) : 1;
}

void TextList::SetScrollValue(float value) {
    size_t count = LineCount(), visible = VisibleLines();
    m_linesBelow = count > visible ? (1 - std::clamp(value, 0.f, 1.f)) * float(count - visible) : 0;
    Show();
}

void TextList::OnScroll(float steps) {
    m_linesBelow += steps;
    Show();
}

void TextList::OnDrag(glm::vec2 delta) {
    Ref<Label> label = GetLabel();
    if (!label) return;
    // Subtracting where the origin lands leaves a mere distance, without the offset between the
    // two spaces.
    glm::vec2 way = UiTools::FromScreen(delta, Object()) - UiTools::FromScreen({0, 0}, Object());
    // Fractions of a line are kept, so slow drags add up.
    m_linesBelow -= way.y / float(std::max(label->FontSize() + label->SpacingY(), 1));
    Show();
}

std::string TextList::Row(const Paragraph& paragraph, const std::string& line) const {
    // Each line opens and closes its marks itself, as Show may cut a paragraph in the middle.
    std::string row = paragraph.color.empty() ? line : paragraph.color + line + "[-]";
    return paragraph.isBold ? "[b]" + row + "[/b]" : row;
}

void TextList::Show() {
    Ref<Label> label = GetLabel();
    if (!label) return;
    size_t count = LineCount(), visible = VisibleLines();
    m_linesBelow = std::clamp(m_linesBelow, 0.f, count > visible ? float(count - visible) : 0.f);
    size_t end = count - size_t(std::lround(m_linesBelow)), start = end > visible ? end - visible : 0, at = 0;
    std::string text;
    std::vector<const Paragraph*> rows;
    for (const Paragraph& paragraph : m_paragraphs) {
        for (const std::string& line : paragraph.lines) {
            if (at >= start && at < end) {
                text += (at > start ? "\n" : "") + Row(paragraph, line);
                rows.push_back(&paragraph);
            }
            ++at;
        }
    }
    label->SetText(text);
    // The pointers lead into m_paragraphs and hold only until it changes.
    OnShown(rows);
    if (!m_scrollBar) return;
    m_isShowing = true;
    if (auto* bar = dynamic_cast<ScrollBar*>(m_scrollBar.Get()))
        bar->SetSize(count > visible ? float(visible) / float(count) : 1);
    m_scrollBar->Set(ScrollValue(), false);
    m_isShowing = false;
}
