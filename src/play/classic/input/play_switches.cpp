#include "play/classic/input/play_switches.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/sprite.h"

REFLECT(PlaySwitch, Component, METHODS(OnClick))
REFLECT(InputChange_Classic, PlaySwitch)
REFLECT(Vibrate, PlaySwitch)
REFLECT(SpectatorsOnly, Component)

void PlaySwitch::OnCreate() {
    Set(PlayerPrefsManager::GetBoolean(Setting()));
}

void PlaySwitch::Set(bool isOn) {
    m_isOn = isOn;
    Object().Get<Sprite>()->SetSpriteName(fmt::format("{}_{}", SpriteStem(), isOn ? "on" : "off"));
    PlayerPrefsManager::SetBoolean(Setting(), isOn);
}

void SpectatorsOnly::OnStart() {
    Object().SetActive(PlayerInfo::Inst()->IsObserver());
}
