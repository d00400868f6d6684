#pragma once
#include "platform/ui/atlas.h"
#include "platform/ui/widget.h"

// A text of pictures, one sprite for each character, which is the sprite's name. They are as high as the widget and
// hang from its object. Characters that the atlas lacks are left out.
class UISpriteNumber : public Widget {
    COMPONENT(UISpriteNumber)
public:
    const std::shared_ptr<Atlas>& GetAtlas() const { return mAtlas; }
    void SetAtlas(std::shared_ptr<Atlas> atlas);
    const std::string& Text() const { return mText; }
    void SetText(const std::string& text);
    void SetSpacing(int units);
    int LabelWidth() const { return mLabelWidth; }    // of the row as it was last drawn
    int LabelHeight() const { return mLabelHeight; }  // of the highest sprite met
    void ReDraw() { MarkChanged(); }

    std::shared_ptr<Texture> MainTexture() const override { return mAtlas ? mAtlas->GetTexture() : nullptr; }
    void OnFill(QuadList& quads) override;

private:
    std::shared_ptr<Atlas> mAtlas;
    std::string mText;
    int mSpacing = 0;  // after each sprite
    int mLabelWidth = 0, mLabelHeight = 0;
};
