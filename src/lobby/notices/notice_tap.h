#pragma once
#include "core/widgets/swipe.h"
#include "platform/scene/component.h"

class ScrollBar_Count;
class Texture;
class TextureWidget;

// Notices that come with their template, to swipe through from the first to the last.
class NoticeTap : public Component {
    COMPONENT(NoticeTap)
public:
    void OnStart() override;
    void OnDisable() override;

    void SetNotice(int count);
    void Next() { Turn(1); }
    void Previous() { Turn(-1); }
    void OnPress(bool isPressed);
    void AttendanceButton();

private:
    void Turn(int direction);
    Routine Slide(int direction);
    void EndSlide();
    TextureWidget& PictureOf(int page) const;

    Ref<ScrollBar_Count> m_Scroll;
    std::vector<std::shared_ptr<Texture>> m_Texture;
    std::vector<Ref<TextureWidget>> m_Notice;  // two, which take turns
    int m_NoticeNum = 0, m_MaxNotice = 0;
    bool m_isMoving = false;
    SwipeReader m_swipe;
    Routine m_slide;
};
