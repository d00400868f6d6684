/*
 * Carries values between the server's records and a JSON tree, with the same calls for both
 * directions: the keeper's flag decides whether a node is assigned or read. A shelf holds the tree
 * as it was read and turns a part of it into a live record when that is first asked for. Writing
 * lays the live records over the stored tree.
 */
#include <nlohmann/json.hpp>

#include "server/world/kept.h"

namespace Local {

template <class T>
static void KeepPlain(nlohmann::json& node, bool isWriting, T& value) {
    if (isWriting)
        node = value;
    else
        value = node.get<T>();
}

void Keeper::Keep(bool& value) {
    KeepPlain(*m_node, m_isWriting, value);
}
void Keeper::Keep(int64_t& value) {
    KeepPlain(*m_node, m_isWriting, value);
}
void Keeper::Keep(double& value) {
    KeepPlain(*m_node, m_isWriting, value);
}
void Keeper::Keep(std::string& value) {
    KeepPlain(*m_node, m_isWriting, value);
}
void Keeper::Keep(nlohmann::json& value) {
    KeepPlain(*m_node, m_isWriting, value);
}

std::optional<Keeper> Keeper::Member(const std::string& name) {
    if (!m_isWriting && !m_node->get_ref<nlohmann::json::object_t&>().contains(name)) return std::nullopt;
    return Keeper((*m_node)[name], m_isWriting);
}

// When writing, this makes a list of `own` nulls for Item to fill. When reading, `own` is ignored
// and the file's length counts, to which vectors resize themselves.
size_t Keeper::Count(size_t own) {
    if (m_isWriting) *m_node = nlohmann::json::array_t(own);
    return m_node->get_ref<nlohmann::json::array_t&>().size();
}

Keeper Keeper::Item(size_t index) {
    return {m_node->at(index), m_isWriting};
}

void* Shelf::Checked(const Entry& entry, const std::type_info& type) {
    if (*entry.type != type)
        throw std::logic_error(fmt::format("{} and {} are kept under one name", entry.type->name(), type.name()));
    return entry.record.get();
}

bool Shelf::Restore(const char* name, const Entry& entry) {
    if (!m_stored || !m_stored->contains(name)) return false;
    try {
        Keeper keeper(m_stored->at(name), false);
        entry.keep(keeper, entry.record.get());
    } catch (const nlohmann::json::exception&) {
        m_entries.erase(name);  // or half of it would be written over the whole
        throw;
    }
    return true;
}

void Shelf::Keep(Keeper& keeper) {
    if (!m_stored) m_stored = std::make_shared<nlohmann::json>(nlohmann::json::object());
    keeper.Keep(*m_stored);
    // Reading drops the live records, so that the next Get restores them from the new tree.
    // References from earlier Gets end here.
    if (!keeper.m_isWriting) return m_entries.clear();
    for (const auto& [name, entry] : m_entries) {
        Keeper place = *keeper.Member(name);
        entry.keep(place, entry.record.get());
    }
}

std::string WriteKept(const std::function<void(Keeper&)>& keep) {
    nlohmann::json root;
    Keeper keeper(root, true);
    keep(keeper);
    // Bytes that are no valid UTF-8 are replaced, as dump would throw at them otherwise.
    return root.dump(1, ' ', false, nlohmann::json::error_handler_t::replace) + "\n";
}

void ReadKept(const std::string& text, const std::function<void(Keeper&)>& keep) {
    nlohmann::json root = nlohmann::json::parse(text);
    if (root.is_array()) root = {{"accounts", root}};  // as files were before they held more
    Keeper keeper(root, false);
    keep(keeper);
}

}  // namespace Local
