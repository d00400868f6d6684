/*
 * Keeps Begin and End paired through m_isLow, so repeated calls fade the music once.
 */
#include "shop/boxes/low_music.h"

#include "core/sound/sound_manager.h"

void LowMusic::Begin() {
    if (!std::exchange(m_isLow, true)) SoundManager::Inst()->FadeOutBGM();
}

void LowMusic::End() {
    // The destructor ends here too, possibly when the sound manager has already gone.
    if (std::exchange(m_isLow, false) && SoundManager::Inst()) SoundManager::Inst()->FadeInBGM();
}
