#pragma once
#include <list>

// A map that is walked in the order in which its entries were added, as tables, inventories and lists need it. Looking
// up is one hash probe. Entries stay where they are in memory until they are removed.
template <class Key, class Value>
class OrderedMap {
public:
    using key_type = Key;
    using mapped_type = Value;
    using value_type = std::pair<const Key, Value>;
    using iterator = typename std::list<value_type>::iterator;
    using const_iterator = typename std::list<value_type>::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> entries) {
        for (const value_type& entry : entries) emplace(entry.first, entry.second);
    }
    OrderedMap(const OrderedMap& other) {
        for (const value_type& entry : other) emplace(entry.first, entry.second);
    }
    OrderedMap(OrderedMap&& other) noexcept { swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        swap(other);
        return *this;
    }
    void swap(OrderedMap& other) noexcept {
        m_entries.swap(other.m_entries);
        m_index.swap(other.m_index);
    }

    iterator begin() { return m_entries.begin(); }
    iterator end() { return m_entries.end(); }
    const_iterator begin() const { return m_entries.begin(); }
    const_iterator end() const { return m_entries.end(); }
    value_type& front() { return m_entries.front(); }
    const value_type& front() const { return m_entries.front(); }
    value_type& back() { return m_entries.back(); }
    const value_type& back() const { return m_entries.back(); }

    size_t size() const { return m_entries.size(); }
    bool empty() const { return m_entries.empty(); }
    bool contains(const Key& key) const { return m_index.contains(key); }

    iterator find(const Key& key) {
        auto found = m_index.find(key);
        return found == m_index.end() ? end() : found->second;
    }
    const_iterator find(const Key& key) const {
        auto found = m_index.find(key);
        return found == m_index.end() ? end() : const_iterator(found->second);
    }
    // The value, or the value type's empty form: none for pointers, 0 for numbers.
    Value get(const Key& key) const {
        auto found = m_index.find(key);
        return found == m_index.end() ? Value() : found->second->second;
    }
    // Throws std::out_of_range when there is no such entry.
    Value& at(const Key& key) { return m_index.at(key)->second; }
    const Value& at(const Key& key) const { return m_index.at(key)->second; }
    Value& operator[](const Key& key) { return emplace(key).first->second; }

    // Adds an entry at the end; one that is there already stays as it is.
    template <class... Args>
    std::pair<iterator, bool> emplace(const Key& key, Args&&... args) {
        if (auto found = m_index.find(key); found != m_index.end()) return {found->second, false};
        m_entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(key),
                               std::forward_as_tuple(std::forward<Args>(args)...));
        iterator place = std::prev(m_entries.end());
        m_index.emplace(key, place);
        return {place, true};
    }

    size_t erase(const Key& key) {
        auto found = m_index.find(key);
        if (found == m_index.end()) return 0;
        m_entries.erase(found->second);
        m_index.erase(found);
        return 1;
    }
    iterator erase(iterator place) {
        m_index.erase(place->first);
        return m_entries.erase(place);
    }
    void clear() {
        m_index.clear();
        m_entries.clear();
    }
    void reserve(size_t count) { m_index.reserve(count); }

    friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.m_entries == b.m_entries; }

private:
    std::list<value_type> m_entries;
    std::unordered_map<Key, iterator> m_index;
};
