#pragma once
#include "core/popups/popup_base.h"

class Label;
class Sprite;
class TweenAlpha;

// A short message that fades away by itself. Its time begins when no loading screen lies over it.
class PopupMessage : public Popup_Base {
    COMPONENT(PopupMessage)
public:
    void OnCreate() override;
    void OnFrame() override;

    void SetText(const std::string& str);
    void OnClick() { Close(); }
    void Close();

protected:
    void OnClosePopup() override { Close(); }

private:
    void BeginTime();
    void RiseAboveNotice();

    Ref<Label> m_Label;
    Ref<Sprite> m_Sprite;  // behind the text
    Ref<TweenAlpha> m_Tween;
    Ref<SceneObject> m_line;
    int m_depth = 0;
    float m_height = 0;  // of the line, wherever the popup stands
};
