#pragma once

// A text of the item tables and asset addresses. The catalogue holds tens of thousands of rows of some thirty texts,
// most of them empty or equal to others, so a row keeps eight bytes for each, and equal texts share one copy.
// It reads like a std::string; a whole new text is assigned, single characters never change.
class SharedText {
public:
    SharedText() = default;
    SharedText(const char* text) : SharedText(std::string_view(text)) {}
    SharedText(const std::string& text) : SharedText(std::string_view(text)) {}
    SharedText(std::string_view text);
    SharedText(const SharedText& other) : m_block(other.m_block) { Keep(); }
    SharedText(SharedText&& other) noexcept : m_block(std::exchange(other.m_block, nullptr)) {}
    ~SharedText() { Release(); }
    SharedText& operator=(SharedText other) noexcept {
        std::swap(m_block, other.m_block);
        return *this;
    }

    std::string_view view() const {
        return m_block ? std::string_view(reinterpret_cast<const char*>(m_block + 1), m_block->size)
                       : std::string_view();
    }
    std::string str() const { return std::string(view()); }
    operator std::string_view() const { return view(); }
    operator std::string() const { return str(); }

    bool empty() const { return !m_block; }
    size_t size() const { return view().size(); }
    size_t find(std::string_view part, size_t from = 0) const { return view().find(part, from); }

    friend bool operator==(const SharedText& a, const SharedText& b) {
        return a.m_block == b.m_block || a.view() == b.view();
    }
    friend bool operator==(const SharedText& a, std::string_view b) { return a.view() == b; }
    friend bool operator==(const SharedText& a, const std::string& b) { return a.view() == b; }
    friend bool operator==(const SharedText& a, const char* b) { return a.view() == b; }
    template <std::convertible_to<std::string_view> Other>
    friend std::string operator+(const SharedText& a, const Other& b) {
        return a.str().append(std::string_view(b));
    }
    template <std::convertible_to<std::string_view> Other>
        requires(!std::same_as<Other, SharedText>)
    friend std::string operator+(const Other& a, const SharedText& b) {
        return std::string(std::string_view(a)).append(b.view());
    }

private:
    // The characters follow the block.
    struct Block {
        std::atomic<uint32_t> users;
        uint32_t size;
    };
    void Keep() {
        if (m_block) m_block->users.fetch_add(1, std::memory_order_relaxed);
    }
    void Release();

    Block* m_block = nullptr;
};

template <>
struct fmt::formatter<SharedText> : fmt::formatter<std::string_view> {
    auto format(const SharedText& text, format_context& context) const {
        return fmt::formatter<std::string_view>::format(text.view(), context);
    }
};

template <>
struct std::hash<SharedText> {
    size_t operator()(const SharedText& text) const { return std::hash<std::string_view>()(text.view()); }
};
