#pragma once
#include "packer/asset_order.h"
#include "platform/scene/shapes.h"

class GltfWriter;

// Stages, waiting rooms and the rooms behind players' pages. People stand around the middle and are seen from -z, so
// most things stand behind them.
namespace Places {

bool Has(std::string_view name);
void Build(const std::string& name, GltfWriter& model, int parent = -1);  // the node that it is to hang on
void AddGame(const std::string& name, GltfWriter& model);  // boards and machinery, which games find by name
bool HasPool(std::string_view name);

}  // namespace Places

namespace PlaceColors {
constexpr Color GRASS = Color::Hex(0x8FCB74FF), SAND = Color::Hex(0xF2DDA8FF), PLANK = Color::Hex(0xC99765FF),
                TILE = Color::Hex(0xD9CFE8FF), ASPHALT = Color::Hex(0x6E6A80FF), ICE = Color::Hex(0xCDEBF7FF),
                CARPET = Color::Hex(0xA8425AFF), METAL = Color::Hex(0x7D88A6FF), EARTH = Color::Hex(0x8A6B58FF);
}
