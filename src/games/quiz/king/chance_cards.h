#pragma once

// The kinds of chance cards, as QUIZ_CHANCE_DATA::Type numbers them: higher ones cost their players something.
namespace ChanceCards {
constexpr int GOLD = 1, GOOD = 2;
constexpr const char* BLANK_ICON = "chance_icon_fail";  // no card, or one that has been drawn
}  // namespace ChanceCards
