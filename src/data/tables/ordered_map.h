#pragma once

// The order of a map's entries. Maps of all types share its code, as the game has hundreds of them.
class EntryOrder {
public:
    struct Link {
        Link *previous = nullptr, *next = nullptr;
    };

    EntryOrder() { m_ends.previous = m_ends.next = &m_ends; }
    EntryOrder(const EntryOrder&) = delete;
    EntryOrder& operator=(const EntryOrder&) = delete;

    Link* First() const { return m_ends.next; }
    Link* Last() const { return m_ends.previous; }
    Link* End() const { return const_cast<Link*>(&m_ends); }
    void Append(Link* link);
    static void Remove(Link* link);
    void Swap(EntryOrder& other) noexcept;

private:
    Link m_ends;  // before the first and after the last one
};

// A map that is walked in the order in which its entries were added, as tables, inventories and lists need it. Looking
// up is one hash probe. Entries stay where they are in memory until they are removed.
template <class Key, class Value>
class OrderedMap {
    using Link = EntryOrder::Link;

    template <class Entry>
    class Place {
    public:
        using iterator_category = std::bidirectional_iterator_tag;
        using value_type = std::remove_const_t<Entry>;
        using difference_type = ptrdiff_t;
        using pointer = Entry*;
        using reference = Entry&;

        Place() = default;
        explicit Place(Link* link) : m_link(link) {}
        operator Place<const Entry>() const { return Place<const Entry>(m_link); }
        Entry& operator*() const { return static_cast<Node*>(m_link)->entry; }
        Entry* operator->() const { return &**this; }
        Place& operator++() { return m_link = m_link->next, *this; }
        Place& operator--() { return m_link = m_link->previous, *this; }
        Place operator++(int) { return Place(std::exchange(m_link, m_link->next)); }
        Place operator--(int) { return Place(std::exchange(m_link, m_link->previous)); }
        friend bool operator==(const Place&, const Place&) = default;

    private:
        friend class OrderedMap;
        Link* m_link = nullptr;
    };

public:
    using key_type = Key;
    using mapped_type = Value;
    using value_type = std::pair<const Key, Value>;
    using iterator = Place<value_type>;
    using const_iterator = Place<const value_type>;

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
    ~OrderedMap() { clear(); }
    void swap(OrderedMap& other) noexcept {
        m_order.Swap(other.m_order);
        m_index.swap(other.m_index);
    }

    iterator begin() { return iterator(m_order.First()); }
    iterator end() { return iterator(m_order.End()); }
    const_iterator begin() const { return const_iterator(m_order.First()); }
    const_iterator end() const { return const_iterator(m_order.End()); }
    value_type& front() { return *begin(); }
    const value_type& front() const { return *begin(); }
    value_type& back() { return *iterator(m_order.Last()); }
    const value_type& back() const { return *const_iterator(m_order.Last()); }

    size_t size() const { return m_index.size(); }
    bool empty() const { return m_index.empty(); }
    bool contains(const Key& key) const { return Find(key) != m_order.End(); }

    iterator find(const Key& key) { return iterator(Find(key)); }
    const_iterator find(const Key& key) const { return const_iterator(Find(key)); }
    // The value, or the value type's empty form: none for pointers, 0 for numbers.
    Value get(const Key& key) const {
        const_iterator found = find(key);
        return found == end() ? Value() : found->second;
    }
    // Throws std::out_of_range when there is no such entry.
    Value& at(const Key& key) { return iterator(m_index.at(Index(key)))->second; }
    const Value& at(const Key& key) const { return const_iterator(m_index.at(Index(key)))->second; }
    Value& operator[](const Key& key) { return emplace(key).first->second; }

    // Adds an entry at the end; one that is there already stays as it is.
    template <class... Args>
    std::pair<iterator, bool> emplace(const Key& key, Args&&... args) {
        if (iterator found = find(key); found != end()) return {found, false};
        Link* node = new Node(key, std::forward<Args>(args)...);
        m_order.Append(node);
        m_index.emplace(Index(key), node);
        return {iterator(node), true};
    }

    size_t erase(const Key& key) {
        iterator found = find(key);
        if (found == end()) return 0;
        erase(found);
        return 1;
    }
    iterator erase(iterator place) {
        m_index.erase(Index(place->first));
        Link* link = std::exchange(place.m_link, place.m_link->next);
        EntryOrder::Remove(link);
        delete static_cast<Node*>(link);
        return place;
    }
    void clear() {
        m_index.clear();
        while (m_order.First() != m_order.End()) {
            Link* link = m_order.First();
            EntryOrder::Remove(link);
            delete static_cast<Node*>(link);
        }
    }
    void reserve(size_t count) { m_index.reserve(count); }

    friend bool operator==(const OrderedMap& a, const OrderedMap& b) {
        return a.size() == b.size() && std::equal(a.begin(), a.end(), b.begin());
    }

private:
    struct Node : Link {
        template <class... Args>
        explicit Node(const Key& key, Args&&... args) : entry(key, Value(std::forward<Args>(args)...)) {}
        value_type entry;
    };
    // Enumerations are looked up as numbers, so that few kinds of index have to be compiled.
    using IndexKey = std::conditional_t<std::is_enum_v<Key>, int64_t, Key>;
    static decltype(auto) Index(const Key& key) {
        if constexpr (std::is_enum_v<Key>)
            return IndexKey(key);
        else
            return (key);
    }

    Link* Find(const Key& key) const {
        auto found = m_index.find(Index(key));
        return found == m_index.end() ? m_order.End() : found->second;
    }

    EntryOrder m_order;
    std::unordered_map<IndexKey, Link*> m_index;
};
