/*
 * Parts the shooter's layers from all they shouldn't meet for as long as the object lives, and
 * joins them again in the destructor. It only takes meetings away: the wanted pairs stay as they
 * were set.
 */
#include "games/shooter/kit/meeting_layers.h"

#include "games/shooter/kit/spectrum_define.h"
#include "platform/physics/physics2d.h"

using Define = Spectrum_Define;

static constexpr int LAYER_COUNT = 32;

static bool DoMeet(int layer, int other) {
    const std::pair<int, int> MEETINGS[] = {
        {Define::playerLayer, Define::enumyLayer}, {Define::playerLayer, Define::enumyObjectLayer},
        {Define::playerLayer, Define::itemLayer},  {Define::areaLayer, Define::itemLayer},
        {Define::bulletLayer, Define::enumyLayer},
    };
    return std::ranges::any_of(MEETINGS, [&](std::pair<int, int> pair) {
        return pair == std::pair(layer, other) || pair == std::pair(other, layer);
    });
}

MeetingLayers::MeetingLayers() {
    for (int layer :
         {int(Define::playerLayer), int(Define::areaLayer), int(Define::enumyLayer), int(Define::enumyObjectLayer),
          int(Define::bulletLayer), int(Define::itemLayer), int(Define::lowerUILayer)})
        for (int other = 0; other < LAYER_COUNT; ++other) {
            // Pairs that were apart already are not noted down, or the destructor would join
            // layers that never met before. It also keeps a pair of two shooter layers, which
            // comes up in both orders, from being noted twice.
            if (DoMeet(layer, other) || !Physics2D::DoLayersMeet(layer, other)) continue;
            Physics2D::SetLayersMeet(layer, other, false);
            m_parted.emplace_back(layer, other);
        }
}

MeetingLayers::~MeetingLayers() {
    for (auto [layer, other] : m_parted) Physics2D::SetLayersMeet(layer, other, true);
}
