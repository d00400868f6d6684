/*
 * Turns marked chat lines into paragraphs with a weight and a colour, and lays dark bands behind
 * those whose colour is pale. Lines go through Read before the base list gets them, so the marks
 * themselves are never shown. OnShown then gets one paragraph pointer for each visible row and
 * places the bands to match.
 */
#include "social/chat/chat_text_list.h"

#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "social/chat/chat_lines.h"

REFLECT(ChatTextList, TextList, FIELDS(m_band))

// The marks count at the start only: anywhere else a player has typed them.
TextList::Paragraph ChatTextList::Read(std::string_view line) {
    auto take = [&line](std::string_view mark) {
        return line.starts_with(mark) && (line.remove_prefix(mark.size()), true);
    };
    Paragraph paragraph;
    paragraph.isBold = take(ChatLines::BOLD_MARK);
    // Without a readable tag after the mark the colour stays empty, and the text is kept as it is.
    if (take(ChatLines::COLOR_MARK)) paragraph.color = ChatLines::LeadingColor(line);
    paragraph.text = paragraph.color.empty() ? std::string(line) : Text::Replace(line, paragraph.color, "");
    return paragraph;
}

void ChatTextList::Add(const std::string& line) {
    TextList::Add(Read(line));
}

void ChatTextList::SetLines(const std::vector<std::string>& lines) {
    std::deque<Paragraph> paragraphs;
    for (const std::string& line : lines) paragraphs.push_back(Read(line));
    Replace(std::move(paragraphs));
}

std::string ChatTextList::Row(const Paragraph& paragraph, const std::string& line) const {
    return ChatLines::TRUE_COLORS + TextList::Row(paragraph, line);
}

Widget& ChatTextList::Band(size_t index) {
    // The pool grows by one band at a time, so the index may be at most its present size.
    if (index == m_bands.size()) m_bands.push_back(Scene::Copy(m_band->Object(), &Object()).Get<Widget>());
    return *m_bands[index];
}

void ChatTextList::OnShown(std::span<const Paragraph* const> rows) {
    constexpr int MARGIN = 8;
    if (!m_band) return;
    Ref<Label> label = GetLabel();
    const int step = label->FontSize() + label->SpacingY();
    const glm::vec3 corner = label->Object().LocalPosition();
    size_t used = 0;
    for (size_t first = 0, end = 0; first < rows.size(); first = end) {
        while (end < rows.size() && rows[end] == rows[first]) ++end;
        if (!ChatLines::NeedsDarkGround(rows[first]->color.empty() ? rows[first]->text : rows[first]->color)) continue;
        Widget& band = Band(used++);
        int height = int(end - first) * step;
        // Rows count from the top, but the label's origin is at its bottom. With five rows, a step
        // of 20 and a spacing of 2, rows 1 and 2 give a height of 40, a bottom of 39 and a centre
        // at 59.
        float bottom = float(int(rows.size() - end) * step) - float(label->SpacingY()) / 2;
        band.SetSize(label->Width() + 2 * MARGIN, height - 1);
        band.Object().SetLocalPosition(corner + glm::vec3(label->Width() / 2.f, bottom + height / 2.f, 0));
        band.Object().SetActive(true);
    }
    // Bands left from an earlier showing are hidden and kept for the next.
    for (; used < m_bands.size(); ++used) m_bands[used]->Object().SetActive(false);
}
