#pragma once

// Looks into a table of tables, with a key for each level. Where one is missing: the value's empty form.
template <class Map, class Key, class... Deeper>
auto GetNested(const Map& map, const Key& key, const Deeper&... deeper) {
    if constexpr (sizeof...(Deeper) == 0) {
        return map.get(key);
    } else {
        auto found = map.find(key);
        using Value = decltype(GetNested(found->second, deeper...));
        return found == map.end() ? Value() : GetNested(found->second, deeper...);
    }
}
