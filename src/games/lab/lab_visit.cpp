#include "games/lab/lab_visit.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/sound/juke_box.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"

LabVisit LabVisit::Begin() {
    LabVisit visit;
    visit.m_held.isBegun = true;
    PlayerInfo::Inst()->PlayingQuaveraLab = true;
    if (Ref<SoundManager> sound = SoundManager::Inst()) {
        visit.m_held.hasPausedMusic = SoundManager::JukeBox()->JukeBoxState() == JukeBox::eJukeBoxState::Play;
        if (visit.m_held.hasPausedMusic) SoundManager::JukeBox()->Pause();
        sound->Object().SetActive(false);
    }
    return visit;
}

LabVisit& LabVisit::operator=(LabVisit&& other) noexcept {
    Held next = std::exchange(other.m_held, {});
    End();
    m_held = next;
    return *this;
}

void LabVisit::HideInterface() {
    UIManager::Inst()->DisableUIRoot();
}

// The upper interface has bars over all that a wide screen leaves free, which an upright game fills.
static void ShowBars(bool areShown) {
    Ref<SceneObject> root = Scene::Find("UpperUI Root");
    if (Ref<SceneObject> bars = root ? root->FindChild("Blank") : nullptr) bars->SetActive(areShown);
}

bool LabVisit::TurnUpright() {
    ShowBars(false);
    if (!CustomFunction::IsLandscape()) return false;
    PlayerInfo::Inst()->prevDisplay = true;
    CustomFunction::SetPortrait();
    return true;
}

// Without a player the client is on its way to the logo, which lies across.
bool LabVisit::TurnBack() {
    ShowBars(true);
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    if (player && !std::exchange(player->prevDisplay, false)) return false;
    CustomFunction::SetLandscape();
    return true;
}

// The whole scene may be on its way out, and parts of it gone.
void LabVisit::End() {
    Held held = std::exchange(m_held, {});
    if (!held.isBegun) return;
    TurnBack();
    if (Ref<PlayerInfo> player = PlayerInfo::Inst()) player->PlayingQuaveraLab = false;
    if (Ref<SoundManager> sound = SoundManager::Inst()) {
        sound->Object().SetActive(true);
        // The next scene may have stopped it for good.
        JukeBox* jukeBox = SoundManager::JukeBox();
        if (held.hasPausedMusic && jukeBox && jukeBox->JukeBoxState() == JukeBox::eJukeBoxState::Pause)
            jukeBox->Pause();
    }
    if (UIManager::Inst() && Scene::Find("UI Root")) {
        UIManager::Inst()->EnableUIRoot();
        EventHub::ChangeUILayer(UIManager::Inst()->State());  // an alert that came meanwhile goes below the windows
    }
    EventHub::ActiveWallObject(false);
}
