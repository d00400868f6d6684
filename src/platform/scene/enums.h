#pragma once

// Enumerations whose members are written once and known by name at run time:
//   #define SCENE_LIST(X) X(NONE, -1) X(LOGO, 0) X(LOGIN, 1)
//   ENUM(SCENE, SCENE_LIST)
struct EnumEntry {
    const char* name;
    int64_t value;
};

struct EnumInfo {
    const char* name;
    std::span<const EnumEntry> entries;

    const EnumEntry* Find(std::string_view member) const;
    const EnumEntry* Find(int64_t value) const;
};

#define ENUM_MEMBER_(member, value) member = value,
#define ENUM_ENTRY_(member, value) EnumEntry{#member, int64_t(value)},

#define ENUM_OF(Name, Type, LIST)                                   \
    enum class Name : Type { LIST(ENUM_MEMBER_) };                  \
    inline const EnumInfo& EnumInfoOf(Name) {                       \
        static constexpr EnumEntry entries[] = {LIST(ENUM_ENTRY_)}; \
        static constexpr EnumInfo info{#Name, entries};             \
        return info;                                                \
    }
#define ENUM(Name, LIST) ENUM_OF(Name, int, LIST)

// The same for an enumeration that belongs to a class.
#define ENUM_IN_CLASS(Name, LIST)                                   \
    enum class Name : int { LIST(ENUM_MEMBER_) };                   \
    friend const EnumInfo& EnumInfoOf(Name) {                       \
        static constexpr EnumEntry entries[] = {LIST(ENUM_ENTRY_)}; \
        static constexpr EnumInfo info{#Name, entries};             \
        return info;                                                \
    }

template <class T>
concept NamedEnum = std::is_enum_v<T> && requires(T value) { EnumInfoOf(value); };

// The member's name; a value without a member gives its number as text, as stored data may hold.
template <NamedEnum T>
std::string EnumName(T value) {
    const EnumEntry* entry = EnumInfoOf(value).Find(int64_t(value));
    return entry ? entry->name : std::to_string(int64_t(value));
}

template <NamedEnum T>
std::optional<T> EnumFromName(std::string_view name) {
    const EnumEntry* entry = EnumInfoOf(T{}).Find(name);
    return entry ? std::optional<T>(T(entry->value)) : std::nullopt;
}

template <NamedEnum T>
bool IsDeclared(T value) {
    return EnumInfoOf(value).Find(int64_t(value)) != nullptr;
}
