#include "platform/scene/enums.h"

const EnumEntry* EnumInfo::Find(std::string_view member) const {
    for (const EnumEntry& entry : entries)
        if (member == entry.name) return &entry;
    return nullptr;
}

const EnumEntry* EnumInfo::Find(int64_t value) const {
    // Most lists count up from their first member, so the right place is usually known.
    if (!entries.empty()) {
        uint64_t guess = uint64_t(value - entries[0].value);
        if (guess < entries.size() && entries[guess].value == value) return &entries[guess];
    }
    for (const EnumEntry& entry : entries)
        if (value == entry.value) return &entry;
    return nullptr;
}
