#pragma once

#include "platform/render/text_layout.h"
#include "platform/ui/widget.h"

#define OVERFLOW_LIST(X) X(ShrinkToFit, 0) X(Clamp, 1) X(ResizeFreely, 2) X(ResizeHeight, 3)
#define LABEL_ALIGNMENT_LIST(X) X(Automatic, 0) X(Left, 1) X(Center, 2) X(Right, 3) X(Justified, 4)
#define FONT_STYLE_LIST(X) X(Normal, 0) X(Bold, 1) X(Italic, 2) X(BoldAndItalic, 3)
#define LABEL_EFFECT_LIST(X) X(None, 0) X(Shadow, 1) X(Outline, 2) X(Outline8, 3)

// A text. Places in it are byte offsets of its characters, and points are in the world.
class Label : public Widget {
    COMPONENT(Label)
public:
    // What happens to a text that is larger than the label: it is drawn smaller, cut off, or the label takes the
    // text's size, or only its height.
    ENUM_IN_CLASS(Overflow, OVERFLOW_LIST)
    ENUM_IN_CLASS(Alignment, LABEL_ALIGNMENT_LIST)  // Automatic goes by the pivot
    ENUM_IN_CLASS(FontStyle, FONT_STYLE_LIST)
    ENUM_IN_CLASS(Effect, LABEL_EFFECT_LIST)

    const std::string& Text() const { return m_text; }
    void SetText(const std::string& text) { Change(m_text, text); }
    int FontSize() const { return m_fontSize; }
    void SetFontSize(int size) { Change(m_fontSize, std::max(size, 1)); }
    // None: the language's font.
    void SetFont(std::shared_ptr<Font> font) { Change(m_font, std::move(font)); }
    std::shared_ptr<Font> UsedFont() const;
    FontStyle GetFontStyle() const { return m_fontStyle; }
    void SetFontStyle(FontStyle style) { Change(m_fontStyle, style); }
    Alignment GetAlignment() const { return m_alignment; }
    void SetAlignment(Alignment alignment) { Change(m_alignment, alignment); }
    Overflow GetOverflow() const { return m_overflow; }
    void SetOverflow(Overflow overflow) { Change(m_overflow, overflow); }
    void SetMaxLines(int lines) { Change(m_maxLines, std::max(lines, 0)); }  // 0: any number
    bool IsMultiLine() const { return m_maxLines != 1; }
    int SpacingY() const { return m_spacingY; }
    void SetSpacingY(int units) { Change(m_spacingY, units); }
    bool HasMarkup() const { return m_hasMarkup; }
    void SetMarkup(bool hasMarkup) { Change(m_hasMarkup, hasMarkup); }
    void SetGradient(bool isOn, const Color& top = {}, const Color& bottom = {0.7f, 0.7f, 0.7f, 1});
    void SetEffect(Effect effect, const Color& color = {0, 0, 0, 1}, glm::vec2 distance = {1, 1});
    Color EffectColor() const { return m_effectColor; }
    void SetEffectColor(const Color& color) { Change(m_effectColor, color); }

    // The size follows the text at once, not only when it is drawn.
    int Width() const override;
    int Height() const override;
    glm::vec2 PrintedSize() const { return Layout().Size(); }
    int LineCount() const { return Layout().LineCount(); }
    bool FitsAll() const { return Layout().FitsAll(); }
    size_t VisibleEnd() const { return Layout().VisibleEnd(); }
    // How many bytes of the text's beginning must go for its end to fit into the label.
    size_t OffsetToFit(const std::string& text) const;
    // Whether the text as a whole fits into the label; `end` tells how much of it does.
    bool Fits(const std::string& text, size_t* end = nullptr) const;

    // The lines that the text would take, as wide as the label.
    std::vector<std::string> Wrap(const std::string& text) const;

    size_t OffsetAt(glm::vec3 point) const;
    size_t OffsetBeside(size_t offset, bool isDown) const;
    std::string LinkAt(glm::vec3 point) const;
    // Quads in the label's space for a field's caret and selection; drawn with a plain white texture.
    void FillCaret(size_t offset, const Color& color, QuadList& quads) const;
    void FillSelection(size_t from, size_t to, const Color& color, QuadList& quads) const;

    std::shared_ptr<Texture> MainTexture() const override { return GlyphCache::Picture(); }
    void MakePixelPerfect() override;
    void MarkChanged() override;
    void OnFill(QuadList& quads) override;

private:
    template <class T, class V>
    void Change(T& field, V&& value) {
        if (field == value) return;
        field = std::forward<V>(value);
        MarkChanged();
    }
    TextStyle Style() const;
    const TextLayout& Layout() const;
    glm::vec2 TextOrigin() const;
    glm::vec2 ToText(glm::vec3 point) const;

    std::string m_text;
    std::shared_ptr<Font> m_font;
    int m_fontSize = 20;
    FontStyle m_fontStyle = FontStyle::Normal;
    Alignment m_alignment = Alignment::Automatic;
    Overflow m_overflow = Overflow::ShrinkToFit;
    int m_maxLines = 0;
    int m_spacingX = 0, m_spacingY = 0;
    bool m_hasMarkup = true;
    bool m_hasGradient = false;
    Color m_gradientTop, m_gradientBottom{0.7f, 0.7f, 0.7f, 1};
    Effect m_effect = Effect::None;
    Color m_effectColor{0, 0, 0, 1};
    glm::vec2 m_effectDistance{1, 1};

    mutable TextLayout m_layout;
    mutable bool m_isLaidOut = false;
};
