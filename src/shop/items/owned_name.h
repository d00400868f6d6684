#pragma once

struct ItemTableClass;

// What the player calls a thing of theirs: a pet goes by its own name.
std::string OwnedName(const ItemTableClass& item);
// The same for a question about all of it: "Pet Fish (20 pieces)".
std::string OwnedNameAndCount(const ItemTableClass& item);
