#pragma once

enum class TextEnum : int;

namespace NameRules {

// What is wrong with a new name, if anything.
std::optional<TextEnum> NicknameFault(const std::string& name);
std::optional<TextEnum> FamNameFault(const std::string& name);

}  // namespace NameRules
