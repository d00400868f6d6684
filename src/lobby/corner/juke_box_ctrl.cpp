/*
 * Passes the strip's button presses on to the SoundManager's jukebox and writes the current song
 * on a moving label. The label is found at creation and filled at start with the song already
 * chosen. After that it follows the OnPlayJukeBox event for as long as the component is enabled.
 */
#include "lobby/corner/juke_box_ctrl.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/juke_box.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "core/waiting/open_window.h"
#include "core/widgets/move_label.h"
#include "events/event_hub.h"

REFLECT(JukeBoxCtrl, Component, METHODS(Rewind, Pause, Forward, OnPlayList))
REFLECT(PlayButton, Component, FIELDS(m_Ctrl), METHODS(OnClick))

void JukeBoxCtrl::OnCreate() {
    m_Label = Object().GetInChildren<MoveLabel>(true);
}

void JukeBoxCtrl::OnEnable() {
    EventHub::OnPlayJukeBox.Add(this, &JukeBoxCtrl::ChangeJukeBox);
}

void JukeBoxCtrl::OnStart() {
    // The event only tells of songs while this is subscribed, so the current one is fetched here;
    // a null song leaves the label as it is.
    ChangeJukeBox(SoundManager::JukeBox()->m_Now().get());
}

void JukeBoxCtrl::OnDisable() {
    EventHub::OnPlayJukeBox.Remove(this, &JukeBoxCtrl::ChangeJukeBox);
}

void JukeBoxCtrl::ChangeJukeBox(MusicInfo* song) {
    if (song) m_Label->SetText(fmt::format("{} - {}", song->Title(), song->Singer()));
}

void JukeBoxCtrl::Rewind() {
    SoundManager::JukeBox()->Rewind();
}

void JukeBoxCtrl::Pause() {
    SoundManager::JukeBox()->Pause();
}

void JukeBoxCtrl::Forward() {
    SoundManager::JukeBox()->Forward();
}

void JukeBoxCtrl::OnPlayList() {
    UIManager::Inst()->CloseSlideMenu();
    if (Ref<SceneObject> window = UIManager::Inst()->UIObj(UITYPE::PLAYLIST_UI)) window->SetActive(true);
    OpenWindow(*this, {.type = UITYPE::PLAYLIST_UI});
}
