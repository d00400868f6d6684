#pragma once

enum class TextEnum : int;
struct ItemInfo;

// How many of a limited item the player has bought: in all or, where the limit is for each day, today.
uint32_t BoughtOf(const ItemInfo& item);
// Why the player gets no more of it; none while there is something left, and for items without a limit.
std::optional<TextEnum> LimitReached(const ItemInfo& item);
