/*
 * Plays the chosen sound effect on a tap if a SoundManager exists, and swaps a sprite's name
 * between pressed and released when one is set.
 */
#include "core/widgets/sound_button.h"

#include "core/sound/sound_manager.h"
#include "platform/ui/sprite.h"

REFLECT(SoundButton, Component, FIELDS(playSE), METHODS(OnClick))
REFLECT(SoundButton_ChangeSprite, SoundButton, FIELDS(Normal, Click, Button), METHODS(OnPress))

void SoundButton::OnClick() {
    if (SoundManager::Inst()) SoundManager::Inst()->PlaySE(playSE);
}

void SoundButton_ChangeSprite::OnPress(bool isPressed) {
    if (Button) Button->SetSpriteName(isPressed ? Click : Normal);
}
