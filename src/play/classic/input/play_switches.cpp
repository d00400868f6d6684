/*
 * Keeps a switch, its sprite and its stored setting in step: a click goes through Set, which
 * changes all three, and OnCreate sends the stored value the same way.
 */
#include "play/classic/input/play_switches.h"

#include "app/player_prefs_manager.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/sprite.h"

REFLECT(PlaySwitch, Component, METHODS(OnClick))
REFLECT(InputChange_Classic, PlaySwitch)
REFLECT(Vibrate, PlaySwitch)

void PlaySwitch::OnCreate() {
    Set(PlayerPrefsManager::GetBoolean(Setting()));
}

void PlaySwitch::Set(bool isOn) {
    m_isOn = isOn;
    Object().Get<Sprite>()->SetSpriteName(fmt::format("{}_{}", SpriteStem(), isOn ? "on" : "off"));
    PlayerPrefsManager::SetBoolean(Setting(), isOn);
}
