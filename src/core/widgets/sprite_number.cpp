/*
 * Draws a string as a row of atlas sprites, one for each UTF-8 character. The setters mark the
 * widget as changed only when a value really differs; OnFill builds the quads and updates the
 * label's measured size.
 */
#include "core/widgets/sprite_number.h"

REFLECT(UISpriteNumber, Widget, FIELDS(mAtlas, mText, mSpacing), METHODS(SetText, ReDraw))

void UISpriteNumber::SetAtlas(std::shared_ptr<Atlas> atlas) {
    if (atlas == mAtlas) return;
    mAtlas = std::move(atlas);
    MarkChanged();
}

void UISpriteNumber::SetText(const std::string& text) {
    if (text == mText) return;
    mText = text;
    MarkChanged();
}

void UISpriteNumber::SetSpacing(int units) {
    if (units == mSpacing) return;
    mSpacing = units;
    MarkChanged();
}

// The length of the character that begins here.
static size_t CharacterLength(std::string_view text) {
    size_t length = 1;
    while (length < text.size() && (uint8_t(text[length]) & 0xC0) == 0x80) ++length;
    return length;
}

void UISpriteNumber::OnFill(QuadList& quads) {
    if (!MainTexture()) return;
    Color color = GetColor();
    // Squared, so half alpha draws at a quarter.
    color.a *= color.a;
    float height = float(Height()), x = 0, right = 0;
    size_t first = quads.corners.size();
    for (std::string_view rest = mText; !rest.empty();) {
        size_t length = CharacterLength(rest);
        const SpriteData* sprite = mAtlas->Find(rest.substr(0, length));
        rest.remove_prefix(length);
        if (!sprite || sprite->height == 0) continue;
        mLabelHeight = std::max(mLabelHeight, sprite->height);
        // Keeps the sprite's proportions: one of 30 by 40 in a widget 20 high is 15 wide.
        float width = float(sprite->width) / float(sprite->height) * height;
        quads.Add({x, -height, width, height}, mAtlas->Uv(*sprite), color);
        right = x + width;
        x = std::trunc(right) + float(mSpacing);
    }
    if (quads.corners.size() == first) return;
    mLabelWidth = int(right);
    // Only now is the full width known, so the quads of this call are moved afterwards; earlier
    // ones in the list stay.
    glm::vec2 shift(-PivotOffset(GetPivot()).x * float(mLabelWidth), 0.5f);
    for (size_t i = first; i < quads.corners.size(); ++i) quads.corners[i].position += shift;
}
