#pragma once
#include "platform/scene/component.h"

class MoveLabel;
struct MusicInfo;

// The jukebox's strip: the song's name, its buttons, and the way to the play list.
class JukeBoxCtrl : public Component {
    COMPONENT(JukeBoxCtrl)
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

    void Rewind();
    void Pause();  // or go on
    void Forward();
    void OnPlayList();

private:
    void ChangeJukeBox(MusicInfo* song);

    Ref<MoveLabel> m_Label;
};

class PlayButton : public Component {
    COMPONENT(PlayButton)
public:
    void OnClick() { m_Ctrl->Pause(); }

private:
    Ref<JukeBoxCtrl> m_Ctrl;
};
