/*
 * Turns JSON text into a tree of JsonNode in one pass by recursive descent, with a place noted for
 * each value and each member's name. The parser moves a single pointer forward; each parse method
 * starts on the first character of its value and leaves the pointer just behind it. The first
 * mistake throws a JsonSyntaxError with its place, so a caller gets either the whole tree or none.
 * Line comments and a leading byte order mark are accepted too.
 */
#include "platform/template/json_node.h"

#include <charconv>

namespace {

class JsonParser {
public:
    explicit JsonParser(std::string_view text) : m_at(text.data()), m_end(m_at + text.size()), m_lineStart(m_at) {
        // The line starts behind the mark as well, so the first visible character is in column 1.
        if (text.starts_with("\xEF\xBB\xBF")) m_lineStart = m_at += 3;  // some editors mark UTF-8 so
    }

    void ParseAll(JsonNode& root) {
        SkipSpace();
        ParseValue(root, 0);
        SkipSpace();
        if (m_at != m_end) Fail("there is more text after the end");
    }

private:
    TextPlace Here() const { return {m_line, uint32_t(m_at - m_lineStart) + 1}; }
    [[noreturn]] void Fail(const std::string& text) const { throw JsonSyntaxError(Here(), text); }

    void SkipSpace() {
        for (; m_at != m_end; ++m_at) {
            if (*m_at == '\n')
                ++m_line, m_lineStart = m_at + 1;
            else if (std::string_view(m_at, m_end).starts_with("//"))
                m_at = std::find(m_at, m_end, '\n') - 1;
            else if (*m_at != ' ' && *m_at != '\t' && *m_at != '\r')
                return;
        }
    }

    bool Take(char wanted) {
        SkipSpace();
        if (m_at == m_end || *m_at != wanted) return false;
        ++m_at;
        return true;
    }

    void ParseValue(JsonNode& node, int depth) {
        // Each level of nesting is a level of recursion, so this bounds the use of the stack. The
        // root has depth 0.
        if (depth > 200) Fail("it is nested too deeply");
        node.place = Here();
        if (m_at == m_end) Fail("the text ends too early");
        switch (*m_at) {
            case '{':
                ParseObject(node, depth);
                return;
            case '[':
                ParseList(node, depth);
                return;
            case '"':
                node.kind = JsonNode::Kind::Text;
                ParseText(node.text);
                return;
            case 't':
                ParseWord(node, "true", JsonNode::Kind::Bool);
                return;
            case 'f':
                ParseWord(node, "false", JsonNode::Kind::Bool);
                return;
            case 'n':
                ParseWord(node, "null", JsonNode::Kind::Null);
                return;
            default:
                ParseNumber(node);
        }
    }

    void ParseObject(JsonNode& node, int depth) {
        node.kind = JsonNode::Kind::Object;
        ++m_at;
        if (Take('}')) return;
        do {
            SkipSpace();
            TextPlace place = Here();
            if (m_at == m_end || *m_at != '"') Fail("a name in quotes is missing here");
            std::string name;
            ParseText(name);
            // Checked before the new item is added, or the name would find itself. The error takes
            // the place of the name, as the pointer is already behind it.
            if (node.Find(name)) throw JsonSyntaxError(place, fmt::format("\"{}\" stands here twice", name));
            if (!Take(':')) Fail("a colon is missing here");
            SkipSpace();
            // The reference stays good during the recursion, because parsing the item grows only
            // the item's own list and not this one.
            JsonNode& item = node.items.emplace_back();
            item.name = std::move(name);
            item.namePlace = place;
            ParseValue(item, depth + 1);
        } while (Take(','));
        if (!Take('}')) Fail("a comma or } is missing here");
    }

    void ParseList(JsonNode& node, int depth) {
        node.kind = JsonNode::Kind::List;
        ++m_at;
        if (Take(']')) return;
        do {
            SkipSpace();
            // After a comma a value must follow: in [1,] the bracket reaches ParseNumber, which
            // reports that it is no value.
            ParseValue(node.items.emplace_back(), depth + 1);
        } while (Take(','));
        if (!Take(']')) Fail("a comma or ] is missing here");
    }

    void ParseWord(JsonNode& node, std::string_view word, JsonNode::Kind kind) {
        if (!std::string_view(m_at, m_end).starts_with(word)) Fail("this is no value");
        m_at += word.size();
        node.kind = kind;
        node.boolean = word == "true";
    }

    void ParseNumber(JsonNode& node) {
        const char* end = m_at;
        while (end != m_end && std::strchr("+-.0123456789eE", *end) && *end) ++end;
        // The spelling decides, not the value: 1000 becomes an Integer, while 1e3 and 1000.0
        // become a Number. Only the matching member of the union is written, so readers must look
        // at the kind first or use ToNumber.
        bool isWhole = std::string_view(m_at, end).find_first_of(".eE") == std::string_view::npos;
        node.kind = isWhole ? JsonNode::Kind::Integer : JsonNode::Kind::Number;
        std::from_chars_result result =
            isWhole ? std::from_chars(m_at, end, node.integer) : std::from_chars(m_at, end, node.number);
        if (result.ec == std::errc::result_out_of_range) Fail("this number is too large");
        // The run of characters was gathered loosely, so 1.2.3 or 1-2 gets this far. The
        // conversion stops early there and its end differs from the run's.
        if (result.ec != std::errc() || result.ptr != end) Fail("this is no value");
        m_at = end;
    }

    void ParseText(std::string& text) {
        ++m_at;
        for (;;) {
            // Plain characters are appended as a whole run up to the next quote, backslash or
            // control character. A newline is such a control character, so an unclosed text is
            // reported on its own line.
            const char* start = m_at;
            while (m_at != m_end && *m_at != '"' && *m_at != '\\' && uint8_t(*m_at) >= 0x20) ++m_at;
            text.append(start, m_at);
            if (m_at == m_end || uint8_t(*m_at) < 0x20) Fail("a text must end on its line");
            if (*m_at++ == '"') return;
            ParseEscape(text);
        }
    }

    void ParseEscape(std::string& text) {
        // The two strings run in parallel: the letter at an index stands for the value at the same
        // index.
        static constexpr std::string_view letters = "\"\\/bfnrt", values = "\"\\/\b\f\n\r\t";
        if (m_at == m_end) Fail("the text ends too early");
        char letter = *m_at++;
        if (size_t index = letters.find(letter); index != letters.npos) {
            text += values[index];
            return;
        }
        if (letter != 'u') Fail("there is no such \\ sign");
        uint32_t code = ParseHex();
        if (code >= 0xD800 && code < 0xDC00 && std::string_view(m_at, m_end).starts_with("\\u")) {
            m_at += 2;
            uint32_t low = ParseHex();
            if (low < 0xDC00 || low > 0xDFFF) Fail("half of a character is missing here");
            code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
        }
        if (code >= 0xD800 && code < 0xE000) Fail("half of a character is missing here");
        AppendUtf8(text, code);
    }

    uint32_t ParseHex() {
        uint32_t code = 0;
        if (m_end - m_at < 4 || std::from_chars(m_at, m_at + 4, code, 16).ptr != m_at + 4)
            Fail("\\u takes four hexadecimal digits");
        m_at += 4;
        return code;
    }

    static void AppendUtf8(std::string& text, uint32_t code) {
        if (code < 0x80) {
            text += char(code);
            return;
        }
        int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
        // The first byte has as many leading ones as the character has bytes, and each further
        // byte carries six bits. For 0xE9, more is 1: 0xC0 | 3 gives 0xC3, then 0x80 | 0x29 gives
        // 0xA9.
        text += char((0xFF00 >> (more + 1) & 0xFF) | code >> 6 * more);
        while (more-- > 0) text += char(0x80 | (code >> 6 * more & 0x3F));
    }

    const char* m_at;
    const char* m_end;
    const char* m_lineStart;
    uint32_t m_line = 1;
};

}  // namespace

// The result points into items, so it lasts only until that list changes or the node goes. A value
// without members gives null, so callers needn't check the kind first.
const JsonNode* JsonNode::Find(std::string_view member) const {
    for (const JsonNode& item : items)
        if (item.name == member) return &item;
    return nullptr;
}

const char* JsonNode::KindName() const {
    // In the order of Kind, which serves as the index: a new kind needs its words at the same
    // position.
    static const char* const names[] = {"nothing", "true or false", "a number", "a number",
                                        "a text",  "a list",        "an object"};
    return names[int(kind)];
}

JsonNode JsonNode::Parse(std::string_view text) {
    JsonNode root;
    JsonParser(text).ParseAll(root);
    return root;
}
