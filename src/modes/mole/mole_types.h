#pragma once

enum class MoleType { Normal, Mask, Hat };

// What a tap was worth, as the server is told. A mole that goes without one owes a Miss for each.
enum class MoleTap : uint8_t { Miss = 0, Masked = 1, Good = 70, Best = 90 };
