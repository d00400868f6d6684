/*
 * Rotates a byte block by an amount computed from its length and the name, and puts filler in
 * front. Both directions take the filler's length from HeaderSize and the amount from MovedSize,
 * so a change to either makes everything stored earlier unreadable.
 */
#include "assets/scramble.h"

#include "platform/device/text.h"
#include "platform/scene/entity.h"

namespace {

constexpr int64_t HEADER_FACTOR = 2, BLOCK_DIVISOR = 16, NAME_DIVISOR = 3;

int64_t HeaderSize(std::string_view name) {
    return int64_t(Text::Length(name)) * HEADER_FACTOR;
}

// The divisions drop remainders, in this order: 1600 bytes under a name of 12 give 1600 / 16 / 4 *
// 25 = 625. Names below three characters move nothing.
int64_t MovedSize(int64_t payload, std::string_view name) {
    int64_t shares = int64_t(Text::Length(name)) / NAME_DIVISOR;
    return shares == 0 ? 0 : payload / BLOCK_DIVISOR / shares * (HeaderSize(name) + 1);
}

}  // namespace

std::vector<uint8_t> Scramble::Hide(std::span<const uint8_t> bytes, std::string_view name) {
    auto moved = size_t(MovedSize(int64_t(bytes.size()), name));
    if (moved > bytes.size()) throw Error(fmt::format("\"{}\" can't be scrambled under this name", name));
    std::vector<uint8_t> stored;
    // The header looks like the rest, and is the same every time.
    uint32_t noise = 0x9E3779B9;
    for (int64_t i = HeaderSize(name); i > 0; --i)
        stored.push_back(uint8_t((noise = noise * 1664525 + 1013904223) >> 24));
    stored.insert(stored.end(), bytes.begin() + ptrdiff_t(moved), bytes.end());
    stored.insert(stored.end(), bytes.begin(), bytes.begin() + ptrdiff_t(moved));
    return stored;
}

std::vector<uint8_t> Scramble::Reveal(std::span<const uint8_t> stored, std::string_view name) {
    int64_t payload = int64_t(stored.size()) - HeaderSize(name);
    if (payload < 1) return {};
    // Computed from the size without the header, as in Hide; otherwise the cut would fall
    // elsewhere.
    int64_t moved = MovedSize(payload, name);
    if (moved > payload) throw Error(fmt::format("the scrambled asset {} is damaged", name));
    std::span<const uint8_t> rest = stored.last(size_t(payload));
    std::vector<uint8_t> bytes;
    bytes.reserve(rest.size());
    bytes.insert(bytes.end(), rest.end() - moved, rest.end());
    bytes.insert(bytes.end(), rest.begin(), rest.end() - moved);
    return bytes;
}
