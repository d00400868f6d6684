/*
 * Counts and lists the values of an enum from its table of entries.
 */
#pragma once
#include "platform/scene/enums.h"

namespace EnumExt {

template <NamedEnum T>
constexpr int Count() {
    return int(EnumInfoOf(T()).entries.size());
}

// All values, the negative ones last.
template <NamedEnum T>
std::vector<T> GetValues() {
    std::vector<T> values;
    for (const EnumEntry& entry : EnumInfoOf(T()).entries) values.push_back(T(entry.value));
    // As an unsigned number -1 is the largest, so it sorts behind every positive value.
    std::ranges::stable_sort(values, {}, [](T value) { return uint64_t(value); });
    return values;
}

}  // namespace EnumExt
