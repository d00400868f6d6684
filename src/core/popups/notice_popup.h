#pragma once
#include "core/popups/popup_base.h"
#include "core/popups/popup_types.h"

class Label;
class Panel;
class TweenPosition;

// Notices that slide across the screen one after the other. It is gone once the last one has passed.
class NoticePopup : public Popup_Base {
    COMPONENT(NoticePopup)
public:
    struct NoticeQueue {
        std::string Str;
        NoticeType Type{};
    };

    void OnCreate() override;
    void OnFrame() override;

    void SetText(const std::string& text, NoticeType noticeType);
    void Close();  // one has passed

private:
    void Play();

    std::deque<NoticeQueue> m_List;
    Ref<Panel> m_Panel;
    Ref<Label> m_Label;
    Ref<TweenPosition> Tween;  // of the label
    bool m_Plying = false;
    Ref<SceneObject> m_Base, m_RareBase;
};
