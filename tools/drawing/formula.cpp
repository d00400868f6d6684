/*
 * Replaces each ${...} in a text with the result of its formula. FillFormulas cuts the text up and
 * gives each formula to a Formula, which reckons while it reads: Sum calls Product, Product calls
 * Term, and Term goes back to Sum for brackets. Values pass between them as texts and become
 * numbers only where an operator or function needs one, so words and colours come through
 * unchanged. Errors are thrown from any depth, and FillFormulas puts the formula in front of them.
 */
#include "drawing/formula.h"

#include <charconv>

#include "platform/render/image.h"
#include "platform/scene/entity.h"
#include "platform/template/style_sheet.h"

namespace {

// Everything is a text until it is reckoned with.
using Terms = std::vector<std::string>;

// The whole text must be used up, so 12px and an empty text are errors.
double Number(const std::string& text) {
    double number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) throw Error(fmt::format("\"{}\" is no number", text));
    return number;
}

// Keeps six significant digits, and this happens after every operation: 1 / 3 goes on as 0.333333.
std::string Written(double number) {
    return fmt::format("{:g}", number);
}

std::string Blend(const std::string& from, const std::string& to, const std::string& amount) {
    Color a = StyleSheet::GetColor(from), b = StyleSheet::GetColor(to);
    auto part = [by = float(Number(amount))](float x, float y) { return x + (y - x) * by; };
    return fmt::format("#{:08X}", __builtin_bswap32(PackColor({part(a.r, b.r), part(a.g, b.g), part(a.b, b.b), a.a})));
}

// From 0 to 1, and always the same for the same two numbers.
double Scatter(double first, double second) {
    // Fractions are dropped, so 1.2 and 1.9 count as the same number. The added 1 keeps the pair
    // 0, 0 from staying 0 through both rounds.
    uint32_t bits = uint32_t(int(first)) * 0x9E3779B1u + uint32_t(int(second)) * 0x85EBCA77u + 1;
    for (int round = 0; round < 2; ++round) bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
    return double(bits >> 8) / (1 << 24);
}

struct Function {
    std::string_view name;
    size_t terms;
    std::string (*call)(const Terms&);
};

// A function is found by its name and number of terms together, so `t` has exactly as many entries
// as stated. All terms are reckoned before the call: an error in the branch that `if` doesn't
// choose is still an error. Angles are in degrees.
const Function FUNCTIONS[] = {
    {"min", 2, [](const Terms& t) { return Written(std::min(Number(t[0]), Number(t[1]))); }},
    {"max", 2, [](const Terms& t) { return Written(std::max(Number(t[0]), Number(t[1]))); }},
    {"mod", 2, [](const Terms& t) { return Written(std::fmod(Number(t[0]), Number(t[1]))); }},
    {"abs", 1, [](const Terms& t) { return Written(std::abs(Number(t[0]))); }},
    {"floor", 1, [](const Terms& t) { return Written(std::floor(Number(t[0]))); }},
    {"sin", 1, [](const Terms& t) { return Written(std::sin(glm::radians(Number(t[0])))); }},
    {"cos", 1, [](const Terms& t) { return Written(std::cos(glm::radians(Number(t[0])))); }},
    {"random", 2, [](const Terms& t) { return Written(Scatter(Number(t[0]), Number(t[1]))); }},
    {"if", 3, [](const Terms& t) { return t[0].empty() || t[0] == "0" ? t[2] : t[1]; }},
    {"mix", 3, [](const Terms& t) { return Blend(t[0], t[1], t[2]); }},
    {"light", 2, [](const Terms& t) { return Blend(t[0], "#FFFFFF", t[1]); }},
    // Shadows lean to violet: black makes bright colours muddy.
    {"dark", 2, [](const Terms& t) { return Blend(t[0], "#1A0040", t[1]); }},
};

class Formula {
public:
    Formula(std::string_view text, const PictureValues& values) : m_rest(text), m_values(values) {}

    std::string Whole() {
        std::string result = Sum();
        SkipSpace();
        if (!m_rest.empty()) throw Error(fmt::format("\"{}\" is left over", m_rest));
        return result;
    }

private:
    // When only spaces are left, the search gives npos, and the smaller of the two removes them
    // all.
    void SkipSpace() { m_rest.remove_prefix(std::min(m_rest.find_first_not_of(' '), m_rest.size())); }

    // Spaces are dropped even if the sign isn't there; Term relies on this to find its word at the
    // very start.
    bool Take(char sign) {
        SkipSpace();
        if (!m_rest.starts_with(sign)) return false;
        m_rest.remove_prefix(1);
        return true;
    }

    // Works from left to right, so 10 - 4 - 3 is 3. Products are read whole before they are added:
    // 2 + 3 * 4 gives 2 + 12 = 14. Without an operator the text is returned as it is.
    std::string Sum() {
        for (std::string left = Product();;) {
            if (Take('+'))
                left = Written(Number(left) + Number(Product()));
            else if (Take('-'))
                left = Written(Number(left) - Number(Product()));
            else
                return left;
        }
    }

    std::string Product() {
        for (std::string left = Term();;) {
            if (Take('*'))
                left = Written(Number(left) * Number(Term()));
            else if (Take('/'))
                left = Written(Number(left) / Number(Term()));
            else
                return left;
        }
    }

    std::string Term() {
        // The minus binds to the next term alone, so -2 * 3 is (-2) * 3.
        if (Take('-')) return Written(-Number(Term()));
        if (Take('(')) return Bracketed().front();
        // A word may be a name, a number or a colour such as #FF8800. A hyphen isn't part of it,
        // so a-b is a subtraction.
        auto end = std::ranges::find_if(m_rest, [](char c) { return !std::isalnum(uint8_t(c)) && !strchr("_.#", c); });
        std::string word(m_rest.begin(), end);
        m_rest.remove_prefix(word.size());
        if (word.empty()) throw Error("a value is missing");
        if (Take('(')) return Call(word, Bracketed());
        // Values come before colours, so a value hides a colour of the same name. Its text is
        // returned as it is, not read as a formula.
        if (auto value = m_values.find(word); value != m_values.end()) return value->second;
        if (std::isdigit(uint8_t(word[0])) || word[0] == '.' || StyleSheet::FindColor(word)) return word;
        throw Error(fmt::format("there is no value {}", word));
    }

    // The opening bracket is already taken. At least one term is read, so empty brackets end in "a
    // value is missing".
    Terms Bracketed() {
        Terms terms;
        do terms.push_back(Sum());
        while (Take(','));
        if (!Take(')')) throw Error("a bracket is left open");
        return terms;
    }

    static std::string Call(const std::string& name, const Terms& terms) {
        for (const Function& function : FUNCTIONS)
            if (function.name == name && function.terms == terms.size()) return function.call(terms);
        throw Error(fmt::format("there is no function {} of {} values", name, terms.size()));
    }

    std::string_view m_rest;
    const PictureValues& m_values;
};

}  // namespace

std::string FillFormulas(std::string_view text, const PictureValues& values) {
    std::string filled;
    // Results go to `filled` and are never searched again, so a ${ inside a value stays plain
    // text. With w = 10, "a${w/2}b" becomes "a5b".
    for (size_t start; (start = text.find("${")) != text.npos;) {
        size_t end = text.find('}', start);
        if (end == text.npos) throw Error(fmt::format("a brace is left open in \"{}\"", text));
        std::string_view formula = text.substr(start + 2, end - start - 2);
        try {
            filled.append(text.substr(0, start)).append(Formula(formula, values).Whole());
        } catch (const Error& error) {
            throw Error(fmt::format("${{{}}}: {}", formula, error.what()));
        }
        text.remove_prefix(end + 1);
    }
    return filled.append(text);
}
