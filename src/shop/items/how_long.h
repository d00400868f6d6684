#pragma once

struct ItemTableClass;

// Until when the player has an owned copy, or how many pieces of it: "2 days left", "Forever", "x3".
std::string HowLongText(const ItemTableClass& item);
bool IsCounted(const ItemTableClass& item);  // it has pieces, which are used up
