#pragma once
#include "core/texts/text_enum.h"

namespace NameRules {

// What is wrong with a player's new name, if anything.
std::optional<TextEnum> NicknameFault(const std::string& name);

}  // namespace NameRules
