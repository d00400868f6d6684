/*
 * Hashes a name to 32 bits in two halves that take its UTF-16 units by turns, then mixes them.
 */
#include "core/sound/sound_effect.h"

#include "platform/device/text.h"

int32_t SoundEffectKey(std::string_view name) {
    uint32_t odd = 5381, even = 5381;
    bool isOdd = true;
    for (char16_t character : Text::ToUtf16(name)) {
        uint32_t& half = isOdd ? odd : even;
        half = half * 33 ^ character;
        isOdd = !isOdd;
    }
    return int32_t(odd + even * 1'566'083'941);
}
