/*
 * Holds a player's warehouses by index, each with its name and things; a new record starts with
 * warehouse 1.
 */
#pragma once
#include "server/items/belongings.h"

namespace Local {

struct Warehouse {
    static constexpr size_t ROOM = 100;  // things
    std::string name;
    std::vector<OwnedThing> things;
    KEPT(name, things)
};

struct Warehouses {
    static constexpr const char* NAME = "warehouses";

    std::map<uint32_t, Warehouse> byIndex{{1, {}}};
    KEPT(byIndex)
};

}  // namespace Local
