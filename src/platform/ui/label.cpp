/*
 * Lays out a text by its label's limits and turns it into quads. A change only clears a flag
 * through MarkChanged; the next question about size, caret or links goes through Layout, which
 * lays the text out, keeps the result and, where the label takes the text's size, writes its width
 * and height. OnFill draws from that same layout, so what is asked and what is drawn agree. Fits,
 * OffsetToFit and Wrap try other texts in a layout of their own and leave the kept one alone.
 */
#include "platform/ui/label.h"

#include "platform/ui/root.h"
#include "platform/ui/screen_frame.h"

REFLECT(Label, Widget,
        FIELDS(m_text, m_font, m_fontSize, m_fontStyle, m_alignment, m_overflow, m_maxLines, m_spacingX, m_spacingY,
               m_hasMarkup, m_hasGradient, m_gradientTop, m_gradientBottom, m_effect, m_effectColor, m_effectDistance))

void Label::MarkChanged() {
    // The panels call this too when the glyph texture or the default font has changed, so no
    // layout outlives the font it was made with.
    m_isLaidOut = false;
    Widget::MarkChanged();
}

void Label::SetGradient(bool isOn, const Color& top, const Color& bottom) {
    m_hasGradient = isOn;
    m_gradientTop = top;
    m_gradientBottom = bottom;
    MarkChanged();
}

void Label::SetEffect(Effect effect, const Color& color, glm::vec2 distance) {
    m_effect = effect;
    m_effectColor = color;
    m_effectDistance = distance;
    MarkChanged();
}

std::shared_ptr<Font> Label::UsedFont() const {
    return m_font ? m_font : Font::Default();
}

TextStyle Label::Style() const {
    TextStyle style;
    style.font = UsedFont();
    style.size = float(std::max(m_fontSize, 1));  // a template may say anything
    style.style = uint8_t(m_fontStyle);
    style.spacing = {m_spacingX, m_spacingY};
    style.hasMarkup = m_hasMarkup;
    float side = PivotOffset(GetPivot()).x;
    Alignment automatic = side == 0 ? Alignment::Left : side == 1 ? Alignment::Right : Alignment::Center;
    // The label's list has Automatic in front, so Left, 1, becomes 0 here and Justified, 4,
    // becomes 3.
    style.alignment = TextAlignment(int(m_alignment == Alignment::Automatic ? automatic : m_alignment) - 1);
    return style;
}

const TextLayout& Label::Layout() const {
    if (m_isLaidOut) return m_layout;
    m_isLaidOut = true;
    TextStyle style = Style();
    switch (m_overflow) {
        case Overflow::ResizeFreely:
            m_layout.Set(m_text, style, {.lines = m_maxLines});
            // A hundredth is taken off before rounding up, so that 120.004 gives 120 and not 121.
            m_width = int(std::ceil(m_layout.Size().x - 0.01f));
            m_height = int(std::ceil(m_layout.Size().y - 0.01f));
            break;
        case Overflow::ResizeHeight:
            m_layout.Set(m_text, style, {.width = float(m_width), .lines = m_maxLines});
            m_height = int(std::ceil(m_layout.Size().y - 0.01f));
            break;
        case Overflow::Clamp:
            m_layout.Set(m_text, style, {float(m_width), float(m_height), m_maxLines});
            break;
        case Overflow::ShrinkToFit: {
            TextLimits limits{float(m_width), float(m_height), m_maxLines};
            const int wanted = std::max(m_fontSize, 1);
            // Leaves m_layout in the size it tried, so the last call decides what is drawn. The
            // spacing shrinks along: 4 units at a wanted size of 20 are 2 at size 10. The height
            // may exceed the label's by one such spacing, as none is needed below the last line.
            auto fits = [&](int size) {
                style.size = float(size);
                style.spacing = glm::vec2(m_spacingX, m_spacingY) * (float(size) / float(wanted));
                m_layout.Set(m_text, style, limits);
                return m_layout.FitsAll() && m_layout.Size().y <= float(m_height) + style.spacing.y + 0.01f;
            };
            if (fits(wanted)) break;
            auto shrink = [&] {
                int low = 1, high = wanted - 1;  // the largest size that fits lies here
                while (low < high) {
                    // Rounded up, or the loop would stand still: with 13 and 14 left it tries 14,
                    // and then either low becomes 14 or high 13.
                    int middle = (low + high + 1) / 2;
                    if (fits(middle))
                        low = middle;
                    else
                        high = middle - 1;
                }
                // The last try may have been one that failed, so the size found is laid out again.
                // Size 1 is taken even if it doesn't fit.
                fits(std::max(low, 1));
                return low;
            };
            constexpr int READABLE = 14;
            int whole = shrink();
            if (whole >= READABLE || !IsMultiLine() || m_text.find_first_of(" \n") != m_text.npos) break;
            limits.breaksAnywhere = true;  // a long name: in two halves, if it is much easier to read then
            // From a whole size of 10 the broken text must reach at least 13, as 10 * 5 / 4 is 12.
            // Otherwise the unbroken one is laid out again below.
            if (shrink() > whole * 5 / 4) break;
            limits.breaksAnywhere = false;
            fits(whole);
            break;
        }
    }
    return m_layout;
}

int Label::Width() const {
    if (m_overflow == Overflow::ResizeFreely) Layout();
    return m_width;
}

int Label::Height() const {
    if (m_overflow == Overflow::ResizeFreely || m_overflow == Overflow::ResizeHeight) Layout();
    return m_height;
}

bool Label::Fits(const std::string& text, size_t* end) const {
    TextLayout layout;
    bool isFree = m_overflow == Overflow::ResizeFreely;
    // Only the full font size is tried, so a text that ShrinkToFit would draw smaller counts as
    // not fitting.
    layout.Set(text, Style(),
               {isFree ? 0 : float(m_width), isFree || m_overflow == Overflow::ResizeHeight ? 0 : float(m_height),
                m_maxLines});
    if (end) *end = layout.VisibleEnd();
    return layout.VisibleEnd() == text.size();
}

size_t Label::OffsetToFit(const std::string& text) const {
    std::vector<size_t> starts;  // of characters
    // Bytes of the form 10xxxxxx continue a UTF-8 character, so a cut never falls inside one.
    for (size_t i = 0; i < text.size(); ++i)
        if ((uint8_t(text[i]) & 0xC0) != 0x80) starts.push_back(i);
    starts.push_back(text.size());
    // Searches by halves, relying on every shorter end fitting once one does: 100 characters take
    // about seven layouts.
    auto fits = std::ranges::partition_point(starts, [&](size_t start) { return !Fits(text.substr(start)); });
    return fits == starts.end() ? text.size() : *fits;
}

std::vector<std::string> Label::Wrap(const std::string& text) const {
    TextLayout layout;
    layout.Set(text, Style(), {.width = float(m_width)});
    std::vector<std::string> lines;
    for (size_t start = 0; start < text.size();) {
        size_t end = layout.LineEnd(int(lines.size()));
        lines.push_back(text.substr(start, end - start));
        // The line break belongs to neither line; after a wrap without one the next line starts
        // right at the end of this one.
        start = end + (end < text.size() && text[end] == '\n');
    }
    if (lines.empty()) lines.emplace_back();
    return lines;
}

glm::vec2 Label::TextOrigin() const {
    Rect rect = LocalRect();
    // The spacing below the last line is no part of what is centred. An empty text has a line too: its caret's.
    float height = m_text.empty() ? Layout().Caret(0, 0).height : Layout().Size().y - float(m_spacingY);
    // The pivot decides where spare height goes: with 40 units for a text of 30, an offset of 1
    // starts it at the upper edge, 0.5 starts it 5 units lower and 0 starts it 10 lower.
    return {rect.x, rect.y + rect.height - (rect.height - height) * (1 - PivotOffset(GetPivot()).y)};
}

glm::vec2 Label::ToText(glm::vec3 point) const {
    return glm::vec2(Object().ToLocal(point)) - TextOrigin();
}

size_t Label::OffsetAt(glm::vec3 point) const {
    return Layout().OffsetAt(ToText(point), float(Width()));
}

size_t Label::OffsetBeside(size_t offset, bool isDown) const {
    return Layout().OffsetBeside(offset, isDown, float(Width()));
}

std::string Label::LinkAt(glm::vec3 point) const {
    return Layout().LinkAt(ToText(point), float(Width()));
}

void Label::FillCaret(size_t offset, const Color& color, QuadList& quads) const {
    Rect caret = Layout().Caret(offset, float(Width()));
    glm::vec2 origin = TextOrigin();
    // Two units wide, with the caret's place in the middle.
    quads.Add({origin.x + caret.x - 1, origin.y + caret.y, 2, caret.height}, Rect{0, 0, 1, 1}, color);
}

void Label::FillSelection(size_t from, size_t to, const Color& color, QuadList& quads) const {
    glm::vec2 origin = TextOrigin();
    for (const Rect& area : Layout().Selection(from, to, float(Width())))
        quads.Add({origin.x + area.x, origin.y + area.y, area.width, area.height}, Rect{0, 0, 1, 1}, color);
}

void Label::MakePixelPerfect() {
    Widget::MakePixelPerfect();
    if (m_overflow == Overflow::ResizeFreely || m_overflow == Overflow::ResizeHeight) return;
    // A label that shows its text at another size than asked for takes the text's.
    TextLayout layout;
    layout.Set(m_text, Style(), {.lines = m_maxLines});
    SetSize(int(std::ceil(layout.Size().x)), int(std::ceil(layout.Size().y)));
}

// Of the label's own units: its screen may be larger or smaller than the root says. What only animates it doesn't
// count, as letters would be made anew in each frame.
static float UnitsPerPixel(const SceneObject& object) {
    Ref<Root> root = Root::Above(object);
    Ref<ScreenFrame> frame = object.GetInParents<ScreenFrame>(true);
    // One unit per pixel at the root and a frame scale of 2 give 0.5.
    return root ? root->UnitsPerPixel() / (frame ? frame->Scale() : 1) : 1;
}

void Label::OnFill(QuadList& quads) {
    const TextLayout& layout = Layout();
    // Comes after Layout, which may just have changed the size, and before the return, so that an
    // emptied text updates its touch box too.
    if (ResizesTouchBox()) ResizeTouchBox();
    if (m_text.empty()) return;
    TextLook look{GetColor(),    m_hasGradient,   m_gradientTop, m_gradientBottom, TextLook::Effect(int(m_effect)),
                  m_effectColor, m_effectDistance};
    layout.Draw(quads, TextOrigin(), float(Width()), UnitsPerPixel(Object()), look);
}
