#pragma once
#include "packer/asset_order.h"

class GltfWriter;

// Stages, waiting rooms and the rooms behind players' pages. People stand around the middle and are seen from -z, so
// most things stand behind them.
namespace Places {

bool Has(std::string_view name);
void Build(const std::string& name, GltfWriter& model, int parent = -1);  // the node that it is to hang on

}  // namespace Places
