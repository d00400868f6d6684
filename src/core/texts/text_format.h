#pragma once

// A value that a text of the game names as {0}, {1} ...
class TextArgument {
public:
    template <class T>
        requires(std::is_integral_v<T> && !std::is_same_v<T, bool>)
    TextArgument(T value) : m_value(int64_t(value)) {}
    TextArgument(double value) : m_value(value) {}
    TextArgument(float value) : m_value(value) {}
    TextArgument(std::string value) : m_value(std::move(value)) {}
    TextArgument(const char* value) : m_value(std::string(value)) {}

    // Numbers follow a format such as "n0" (1,234), "F2" (12.50), "D3" or "000" (007) and "#,##0"; texts stay as they
    // are. "day|days" is the first word for a count of 1, else the second, so "{0} {0:day|days}" reads well with any.
    std::string Print(std::string_view format) const;

private:
    std::variant<int64_t, double, float, std::string> m_value;
};

// The text with its places filled. Places without an argument stay as they are: a wrong text shows, and harms nothing.
std::string FillText(std::string_view text, std::span<const TextArgument> arguments);
template <class... Args>
std::string FillText(std::string_view text, const Args&... arguments) {
    return FillText(text, std::span<const TextArgument>(std::array<TextArgument, sizeof...(Args)>{arguments...}));
}
