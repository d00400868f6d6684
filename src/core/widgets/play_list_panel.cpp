/*
 * Shows on a small panel whether the jukebox plays or pauses, and passes taps and swipes on to the
 * JukeBoxCtrl. OnFrame asks for the state at each frame but touches the label and the mask only
 * when it has changed.
 */
#include "core/widgets/play_list_panel.h"

#include "core/sound/sound_manager.h"
#include "core/widgets/move_label.h"
#include "lobby/corner/juke_box_ctrl.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"

REFLECT(PlayList_Panel, Component, FIELDS(JBCtrl, Label, PauseMask), METHODS(OnPress, CustomClick, DragScroll))

void PlayList_Panel::OnFrame() {
    using State = JukeBox::eJukeBoxState;
    JukeBox* box = SoundManager::JukeBox();
    if (!box || box->JukeBoxState() == m_jukeboxState) return;
    m_jukeboxState = box->JukeBoxState();
    // Other states are remembered too, but leave the label and the mask as they were.
    if (m_jukeboxState != State::Play && m_jukeboxState != State::Pause) return;
    Label->SetPauseText(m_jukeboxState == State::Pause && !Label->PauseText());
    PauseMask->SetAlpha(Label->PauseText() ? 1 : 0);
}

void PlayList_Panel::OnPress(bool isPress) {
    m_swipe.Press(
        Object(), isPress, [this] { CustomClick(); }, [this](bool isNext) { DragScroll(isNext); });
}

void PlayList_Panel::CustomClick() {
    if (JBCtrl) JBCtrl->Pause();
}

void PlayList_Panel::DragScroll(bool isNext) {
    if (JBCtrl) isNext ? JBCtrl->Forward() : JBCtrl->Rewind();
}
