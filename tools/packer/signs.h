#pragma once
#include "platform/render/image.h"

// Small drawings of things that have no model: a key, a ticket, a jewel. The words of a name say which one, and in what
// colour: "item_golden_key".
namespace Signs {

// With the size of an icon and no rim. What no drawing is known for comes as a parcel.
Image Draw(const std::string& name);
bool Has(const std::string& name);

}  // namespace Signs
