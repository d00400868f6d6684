/*
 * Shows one number at a time by changing the sprite and playing its pop again; the caller sets the
 * pace and says whether it is heard.
 */
#include "play/bubble/display/count_number.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "play/bubble/notes/rewind.h"

REFLECT(CountNumber, Component, FIELDS(m_sprite, m_pop, m_prefix))

void CountNumber::Show(int number, bool isHeard) {
    constexpr float ENLARGED = 1.3f;
    m_sprite->SetSpriteName(m_prefix + std::to_string(number));
    if (const SpriteData* picture = m_sprite->Data()) {
        // Cut to whole pixels: 55 by 33 becomes 71 by 42.
        glm::ivec2 size(glm::vec2(picture->width, picture->height) * (number == 0 ? 1 : ENLARGED));
        m_sprite->SetSize(size.x, size.y);
    }
    m_sprite->SetAlpha(1);
    Replay(*m_pop);
    if (!isHeard || !SoundManager::Inst()) return;
    if (number == 3) SoundManager::Inst()->PlaySE(eSoundEffect::SE_Ready);
    if (number == 0) SoundManager::Inst()->PlaySE(eSoundEffect::SE_Go);
}
