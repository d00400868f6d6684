#pragma once
#include "data/catalogue/item_types.h"

enum class TextEnum : int;
struct BoxItemInfo;

// What a box can hold, beside items: an amount of something.
std::optional<TextEnum> NameOfAmount(eItemType type);
// The number by which its icon is found.
int IconIdOf(const BoxItemInfo& content);
// With the amount; empty for what the tables lack.
std::string NameOf(const BoxItemInfo& content);
