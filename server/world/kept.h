#pragma once
#include <nlohmann/json_fwd.hpp>

#include "platform/scene/reflect.h"

// Names the fields of a record that outlive the server's run: KEPT(id, count, until). They may be numbers,
// enumerations, texts, such records, and vectors and maps of these. A field that the file lacks keeps its default.
#define KEPT(...)                          \
    void Keep(::Local::Keeper& keeper_) {  \
        PP_EACH_(KEPT_FIELD_, __VA_ARGS__) \
    }
#define KEPT_FIELD_(field) keeper_.Field(#field, field);

namespace Local {

// A place in the server's file, which a value is either written to or read from.
class Keeper {
public:
    Keeper(nlohmann::json& node, bool isWriting) : m_node(&node), m_isWriting(isWriting) {}

    template <class T>
    void Field(const char* name, T& value) {
        if (std::optional<Keeper> field = Member(name)) field->Keep(value);
    }

    void Keep(bool& value);
    void Keep(int64_t& value);
    void Keep(double& value);
    void Keep(std::string& value);
    void Keep(nlohmann::json& value);
    template <class T>
    void Keep(T& value) {
        if constexpr (std::is_class_v<T>) {
            value.Keep(*this);
        } else {
            auto wide = std::conditional_t<std::is_floating_point_v<T>, double, int64_t>(value);
            Keep(wide);
            value = T(wide);
        }
    }
    template <class T>
    void Keep(std::vector<T>& values) {
        values.resize(Count(values.size()));
        for (size_t i = 0; i < values.size(); ++i) Item(i).Keep(values[i]);
    }
    template <class T>
    void Keep(std::unique_ptr<T>& value) {
        if (!value) value = std::make_unique<T>();
        Keep(*value);
    }
    template <class First, class Second>
    void Keep(std::pair<First, Second>& pair) {
        Count(2);
        Item(0).Keep(pair.first);
        Item(1).Keep(pair.second);
    }
    template <class Key, class T>
    void Keep(std::map<Key, T>& values) {
        std::vector<std::pair<Key, T>> entries(values.begin(), values.end());
        Keep(entries);
        if (!m_isWriting) values = {entries.begin(), entries.end()};
    }

private:
    friend class Shelf;
    std::optional<Keeper> Member(const std::string& name);
    size_t Count(size_t own);  // of a list
    Keeper Item(size_t index);

    nlohmann::json* m_node;
    bool m_isWriting;
};

// What families keep for one owner: at most one record of each type, under the type's NAME. Records of types that
// nobody has asked for in this run stay as the file has them.
class Shelf {
public:
    // `begin` fills a record that has never been there.
    template <class T, class Begin>
    T& Get(Begin begin) {
        Entry& entry = m_entries[T::NAME];
        if (entry.record) return *static_cast<T*>(Checked(entry, typeid(T)));
        auto record = std::make_shared<T>();
        entry = {record, &typeid(T), [](Keeper& keeper, void* kept) { keeper.Keep(*static_cast<T*>(kept)); }};
        if (!Restore(T::NAME, entry)) begin(*record);
        return *record;
    }
    void Keep(Keeper& keeper);

private:
    struct Entry {
        std::shared_ptr<void> record;
        const std::type_info* type = nullptr;
        void (*keep)(Keeper&, void* record) = nullptr;
    };
    static void* Checked(const Entry& entry, const std::type_info& type);
    bool Restore(const char* name, const Entry& entry);

    std::map<std::string, Entry> m_entries;
    std::shared_ptr<nlohmann::json> m_stored;
};

// The text of a file, from and to whatever `keep` names. Reading throws when the text is damaged.
std::string WriteKept(const std::function<void(Keeper&)>& keep);
void ReadKept(const std::string& text, const std::function<void(Keeper&)>& keep);

}  // namespace Local
