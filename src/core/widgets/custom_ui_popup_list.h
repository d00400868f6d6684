#pragma once
#include "platform/ui/popup_list.h"

// A drop-down list whose highlight has a size of its own, and which can come out from under its button.
class CustomUIPopupList : public PopupList {
    COMPONENT(CustomUIPopupList)
public:
#define LAYER_DEPTH_LIST(X) X(Upper, 0) X(Under, 1)
    ENUM_IN_CLASS(LayerDepth, LAYER_DEPTH_LIST)
#undef LAYER_DEPTH_LIST

    void Set(const std::string& value, bool isTold = true) override;
    glm::vec3 GetHighlightPosition() const override;
    void AnimatePosition(Widget& widget, bool isAbove, float bottom) override;
    void Show() override;

private:
    Rect SourceArea() const;
    SceneObject& MakeList();

    LayerDepth layerDepth = LayerDepth::Upper;
    int HighlightSpriteWidth = 0, HighlightSpriteHeight = 0;
    int mParentSpriteWidth = 0, mParentSpriteHeight = 0;  // what a row offers to the highlight
};
