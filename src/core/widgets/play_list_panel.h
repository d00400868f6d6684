#pragma once
#include "core/sound/juke_box.h"
#include "core/widgets/swipe.h"

class JukeBoxCtrl;
class MoveLabel;
class Sprite;

// The jukebox as a small panel: the song's name runs through it while it plays. A tap pauses, a swipe changes the song.
class PlayList_Panel : public Component {
    COMPONENT(PlayList_Panel)
public:
    void OnFrame() override;
    void OnPress(bool isPress);
    void CustomClick();
    void DragScroll(bool isNext);

private:
    Ref<JukeBoxCtrl> JBCtrl;
    Ref<MoveLabel> Label;
    Ref<Sprite> PauseMask;
    SwipeReader m_swipe;
    JukeBox::eJukeBoxState m_jukeboxState = JukeBox::eJukeBoxState::Create;
};
