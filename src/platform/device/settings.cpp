#include "platform/device/settings.h"

#include <zlib.h>

#include <charconv>

#include "platform/device/date_time.h"
#include "platform/device/files.h"
#include "platform/device/secret_box.h"
#include "platform/device/text.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"

// The file is a text of changes, one a line, of which the last for a key counts:
//
//     checksum kind key TAB value
//
// Kinds are i, f and s for numbers and texts, x for an enciphered value and d for a deleted key. Saving appends lines;
// at the start and at a pause a file that has grown much longer than its content is replaced by one without history.
namespace Settings {
namespace {

// An enciphered value that could not be opened, perhaps because the key file is unreadable just now. It reads as
// missing but stays in the file.
struct Unopened {
    std::string sealed;
    bool operator==(const Unopened&) const = default;
};

using Value = std::variant<int, float, std::string, Unopened>;

std::string Escape(std::string_view text) {
    std::string result;
    for (char letter : text) {
        switch (letter) {
            case '\\':
                result += "\\\\";
                break;
            case '\n':
                result += "\\n";
                break;
            case '\t':
                result += "\\t";
                break;
            default:
                result += letter;
        }
    }
    return result;
}

std::string Unescape(std::string_view text) {
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '\\' || i + 1 == text.size()) {
            result += text[i];
            continue;
        }
        char letter = text[++i];
        result += letter == 'n' ? '\n' : letter == 't' ? '\t' : letter;
    }
    return result;
}

template <class Number>
std::optional<Value> NumberFrom(std::string_view text) {
    Number number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

std::string ClearForm(const Value& value) {
    if (const int* number = std::get_if<int>(&value)) return fmt::format("i{}", *number);
    if (const float* number = std::get_if<float>(&value)) return fmt::format("f{}", *number);
    return "s" + std::get<std::string>(value);
}

std::optional<Value> FromClearForm(char kind, std::string_view text) {
    if (kind == 'i') return NumberFrom<int>(text);
    if (kind == 'f') return NumberFrom<float>(text);
    if (kind == 's') return std::string(text);
    return std::nullopt;
}

std::string WithChecksum(const std::string& content) {
    uLong sum = crc32(0, reinterpret_cast<const Bytef*>(content.data()), uInt(content.size()));
    return fmt::format("{:08x} {}\n", sum, content);
}

using Keys = std::set<std::string, std::less<>>;

// What is secret is known to the program, not to one file, so it outlives a reload.
Keys& SecretKeys() {
    static Keys keys;
    return keys;
}

class SettingsStore {
public:
    SettingsStore() : m_path(Files::DataFolder() + "/settings.txt") { Load(); }

    const Value* Find(std::string_view key) const {
        auto found = m_values.find(key);
        return found == m_values.end() || std::holds_alternative<Unopened>(found->second) ? nullptr : &found->second;
    }

    bool IsLocked(std::string_view key) {
        auto found = m_values.find(key);
        const Unopened* unopened = found == m_values.end() ? nullptr : std::get_if<Unopened>(&found->second);
        if (!unopened) return false;
        // The device key may be readable by now.
        if (std::optional<Value> value = OpenSecret(found->first, unopened->sealed)) found->second = *value;
        return std::holds_alternative<Unopened>(found->second);
    }

    void Set(std::string_view key, Value value) {
        auto found = m_values.find(key);
        if (found != m_values.end() && found->second == value) return;
        m_values.insert_or_assign(std::string(key), std::move(value));
        m_changed.emplace(key);
    }

    void Delete(std::string_view key) {
        auto found = m_values.find(key);
        if (found == m_values.end()) return;
        m_storedLines.erase(found->first);
        m_values.erase(found);
        m_changed.emplace(key);
    }

    void DeleteAll() {
        m_values.clear();
        m_storedLines.clear();
        m_isRewriteDue = true;
    }

    void MarkSecret(std::string_view key) {
        SecretKeys().emplace(key);
        // An enciphered line behind a clear one would not help: the clear one has to go.
        if (m_clearKeys.contains(key)) m_isRewriteDue = true;
    }

    void Save() {
        if (!m_unsealed.empty() && std::chrono::steady_clock::now() >= m_nextSealing) SealAgain();
        if (m_changed.empty() && !m_isRewriteDue) return;
        // A full disk stays full for a while; trying every frame would only slow the game down.
        auto now = std::chrono::steady_clock::now();
        if (now < m_nextTry) return;
        if (m_isRewriteDue ? Rewrite() : AppendChanges()) return;
        m_isRewriteDue = true;
        m_nextTry = now + PAUSE_AFTER_FAILURE;
    }

    void SaveForGood() {
        m_nextTry = m_nextSealing = {};
        if (IsMostlyHistory()) m_isRewriteDue = true;
        Save();
        if (std::exchange(m_isFlushDue, false)) Files::Flush(m_path);
    }

private:
    static constexpr std::chrono::seconds PAUSE_AFTER_FAILURE{5};

    void SealAgain() {
        m_nextSealing = std::chrono::steady_clock::now() + PAUSE_AFTER_FAILURE;
        if (!SecretBox::Seal({}, {})) return;
        m_unsealed.clear();
        m_isRewriteDue = true;
    }

    bool IsMostlyHistory() const { return m_lines > 2 * m_values.size() + 200; }

    void Load() {
        std::optional<std::string> text = Files::Read(m_path);
        if (!text && Files::Exists(m_path)) {
            std::string aside = AsideName();
            Log::Error("the settings file {} cannot be read; it is kept as {}", m_path, aside);
            Files::Move(m_path, aside);
            return;
        }
        if (!text) return;
        size_t damaged = 0;
        std::string_view rest = *text;
        while (!rest.empty()) {
            size_t end = std::min(rest.find('\n'), rest.size());
            // A line without an end was cut off by a crash, even if its checksum happens to be right so far.
            if (end == rest.size() || !ReadLine(rest.substr(0, end))) ++damaged;
            rest.remove_prefix(std::min(end + 1, rest.size()));
        }
        auto isExposed = [](const std::string& key) { return SecretKeys().contains(key); };
        m_isRewriteDue = IsMostlyHistory() || std::any_of(m_clearKeys.begin(), m_clearKeys.end(), isExposed);
        if (damaged == 0) return;
        std::string aside = AsideName();
        Log::Error("the settings file {} has {} damaged lines; {} values could be read. The old file is kept as {}",
                   m_path, damaged, m_values.size(), aside);
        Files::Write(aside, *text, Files::Access::OwnerOnly);
        m_isRewriteDue = true;
        Save();
    }

    bool ReadLine(std::string_view line) {
        constexpr size_t checksumLength = 9;
        if (line.size() <= checksumLength) return false;
        std::string_view content = line.substr(checksumLength);
        size_t tab = content.find('\t');
        if (tab == content.npos || WithChecksum(std::string(content)) != std::string(line) + "\n") return false;
        ++m_lines;
        char kind = content[0];
        std::string key = Unescape(content.substr(1, tab - 1)), text = Unescape(content.substr(tab + 1));
        if (kind == 'd') {
            m_values.erase(key);
            m_storedLines.erase(key);
            return true;
        }
        std::optional<Value> value = kind == 'x' ? OpenSecret(key, text) : FromClearForm(kind, text);
        if (!value) return false;
        (kind == 'x' ? SecretKeys() : m_clearKeys).insert(key);
        m_values.insert_or_assign(key, std::move(*value));
        m_storedLines[key] = std::string(line) + "\n";
        return true;
    }

    static std::optional<Value> OpenSecret(const std::string& key, const std::string& text) {
        std::optional<std::string> sealed = Text::FromBase64(text);
        std::optional<std::string> clear = sealed ? SecretBox::Open(*sealed, key) : std::nullopt;
        if (clear && !clear->empty()) return FromClearForm((*clear)[0], std::string_view(*clear).substr(1));
        Log::Warning("the secret setting {} cannot be opened on this device", key);
        return Unopened{text};
    }

    // The line for a key as it stands now; a secret that cannot be enciphered keeps the line it had, if any.
    std::string Line(const std::string& key) {
        auto found = m_values.find(key);
        if (found == m_values.end()) return WithChecksum("d" + Escape(key) + "\t");
        const Value& value = found->second;
        if (const Unopened* unopened = std::get_if<Unopened>(&value))
            return WithChecksum("x" + Escape(key) + "\t" + unopened->sealed);
        std::string clear = ClearForm(value);
        if (!SecretKeys().contains(key)) {
            m_clearKeys.insert(key);
            return WithChecksum(clear[0] + Escape(key) + "\t" + Escape(std::string_view(clear).substr(1)));
        }
        std::optional<std::string> sealed = SecretBox::Seal(clear, key);
        if (sealed) return m_storedLines[key] = WithChecksum("x" + Escape(key) + "\t" + Text::ToBase64(*sealed));
        if (m_unsealed.insert(key).second)
            Log::Error("the secret setting {} is not stored yet: there is no device key", key);
        return m_storedLines[key];
    }

    bool AppendChanges() {
        std::string lines;
        for (const std::string& key : m_changed) lines += Line(key);
        if (!Files::Append(m_path, lines, Files::Access::OwnerOnly)) return false;
        m_lines += m_changed.size();
        m_changed.clear();
        m_isFlushDue = true;
        return true;
    }

    bool Rewrite() {
        m_clearKeys.clear();
        std::string lines;
        for (const auto& [key, value] : m_values) lines += Line(key);
        if (!Files::Write(m_path, lines, Files::Access::OwnerOnly)) return false;
        m_lines = m_values.size();
        m_changed.clear();
        m_isRewriteDue = m_isFlushDue = false;
        return true;
    }

    std::string AsideName() const { return m_path + "." + DateTime::UtcNow().ToString("yyyyMMdd_HHmmss") + ".damaged"; }

    std::string m_path;
    std::map<std::string, Value, std::less<>> m_values;
    Keys m_changed;
    // Keys whose value stands in the clear on some line of the file.
    Keys m_clearKeys;
    Keys m_unsealed;                                   // secrets that wait for the device key
    std::map<std::string, std::string> m_storedLines;  // what is known to be a key's last line in the file
    size_t m_lines = 0;
    bool m_isRewriteDue = false;
    bool m_isFlushDue = false;
    std::chrono::steady_clock::time_point m_nextTry, m_nextSealing;
};

std::unique_ptr<SettingsStore> g_store;

void SaveIfLoaded() {
    if (g_store) g_store->Save();
}

SettingsStore& Store() {
    static bool isInFrame = false;
    if (!std::exchange(isInFrame, true)) Engine::Join(Engine::Phase::EndOfFrame, SaveIfLoaded);
    if (!g_store) g_store = std::make_unique<SettingsStore>();
    return *g_store;
}

template <class Kind>
Kind ValueOr(std::string_view key, Kind fallback) {
    const Value* value = Store().Find(key);
    const Kind* content = value ? std::get_if<Kind>(value) : nullptr;
    return content ? *content : fallback;
}

}  // namespace

int GetInt(std::string_view key, int fallback) {
    return ValueOr(key, fallback);
}
float GetFloat(std::string_view key, float fallback) {
    return ValueOr(key, fallback);
}
std::string GetString(std::string_view key, std::string_view fallback) {
    return ValueOr(key, std::string(fallback));
}
void SetInt(std::string_view key, int value) {
    Store().Set(key, value);
}
void SetFloat(std::string_view key, float value) {
    Store().Set(key, value);
}
void SetString(std::string_view key, std::string_view value) {
    Store().Set(key, std::string(value));
}
bool Has(std::string_view key) {
    return Store().Find(key) != nullptr;
}
bool IsLocked(std::string_view key) {
    return Store().IsLocked(key);
}
void Delete(std::string_view key) {
    Store().Delete(key);
}
void DeleteAll() {
    Store().DeleteAll();
}
void Save() {
    Store().Save();
}
void SaveForGood() {
    Store().SaveForGood();
}
void MarkSecret(std::string_view key) {
    Store().MarkSecret(key);
}
void Reload() {
    g_store.reset();
    SecretKeys().clear();
}

}  // namespace Settings
