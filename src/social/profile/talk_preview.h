#pragma once
#include "platform/scene/scene_object.h"

class TalkSpeechBalloon;
struct TalkInfo;

// The newest notes of the guest book, on the profile tab. A tap leads to the book.
class TalkPreview : public Component {
    COMPONENT(TalkPreview)
public:
    using Notes = std::vector<std::shared_ptr<TalkInfo>>;

    void OnEnable() override { Show(std::move(m_notes)); }
    void Show(Notes newestFirst);  // in a moment, as notes come one by one
    void OnClick();

private:
    Routine ShowSoon();

    std::vector<Ref<TalkSpeechBalloon>> m_Talk;
    Ref<SceneObject> m_Empty;  // says that there are none
    Notes m_notes;
    Routine m_show;
};
