/*
 * Turns the text of a sprite file into one record for each sprite. ReadSpriteFile takes the lines
 * in turn: a line is cut into words, each word is spelled out once for each choice in the name,
 * and the spellings with the same index are read together as one sprite. The helpers throw bare
 * messages, and ReadSpriteFile alone puts the line's number before them.
 */
#include "drawing/sprite_file.h"

#include <sstream>

#include "platform/scene/entity.h"

namespace {

constexpr int LARGEST_SIDE = 2048;

// Quotes keep spaces in a word.
std::vector<std::string> WordsOf(std::string_view line) {
    // The last word is the one being built. A space opens a new one only when that one has
    // letters, so runs of spaces add nothing, and an empty word left at the end is dropped.
    std::vector<std::string> words(1);
    bool isQuoted = false;
    for (char letter : line) {
        if (letter == '"')
            isQuoted = !isQuoted;
        else if (isQuoted || !std::isspace(uint8_t(letter)))
            words.back() += letter;
        else if (!words.back().empty())
            words.emplace_back();
    }
    if (isQuoted) throw Error("a quote is left open");
    if (words.back().empty()) words.pop_back();
    return words;
}

// "on,off" or "01..12", whose numbers are as wide as the first.
std::vector<std::string> ChoicesOf(const std::string& text) {
    std::vector<std::string> choices;
    int first = 0, last = 0, firstEnd = 0;
    // %n notes where the first number ends and isn't counted in the result: 01..12 gives a width
    // of 2, and so 01, 02 and on to 12. A range that runs downward gives no choices, which Spelled
    // refuses.
    if (std::sscanf(text.c_str(), "%d%n..%d", &first, &firstEnd, &last) == 2) {
        for (int number = first; number <= last; ++number) choices.push_back(fmt::format("{:0{}}", number, firstEnd));
        return choices;
    }
    // getline gives nothing after a final comma, so one more is added to keep an empty last
    // choice: "on," has two choices.
    std::istringstream list(text + ",");
    for (std::string choice; std::getline(list, choice, ',');) choices.push_back(choice);
    return choices;
}

// The word for each sprite of its line. The name's choices are `named`, and {} stands for them.
std::vector<std::string> Spelled(const std::string& word, std::vector<std::string>& named) {
    // Only the first pair of braces in a word is replaced. The first word that has choices fills
    // `named`, so the name must be spelled before the others.
    size_t open = word.find('{'), close = word.find('}', open);
    if (close == word.npos) return std::vector(std::max<size_t>(named.size(), 1), word);
    std::vector<std::string> choices = close == open + 1 ? named : ChoicesOf(word.substr(open + 1, close - open - 1));
    if (named.empty()) named = choices;
    if (choices.empty() || choices.size() != named.size())
        throw Error(fmt::format("{} has {} choices, the name has {}", word, choices.size(), named.size()));
    for (std::string& choice : choices) choice = word.substr(0, open) + choice + word.substr(close + 1);
    return choices;
}

void SetBorder(SpriteLine& sprite, const std::string& text) {
    auto& [left, right, top, bottom] = sprite.border;
    int count = std::sscanf(text.c_str(), "%d,%d,%d,%d", &left, &right, &top, &bottom);
    if (count == 1) right = top = bottom = left;
    if (count != 1 && count != 4) throw Error("a border is one number, or left,right,top,bottom");
    // Needs the size, which SpriteOf therefore reads first. At a height of 80, borders of 39 leave
    // 2 rows, and borders of 40 are refused.
    if (left + right >= sprite.width || top + bottom >= sprite.height) throw Error("the border leaves no middle");
}

SpriteLine SpriteOf(const std::vector<std::string>& words) {
    SpriteLine sprite{words[0], words[1]};
    if (std::sscanf(words[2].c_str(), "%dx%d", &sprite.width, &sprite.height) != 2 ||
        std::min(sprite.width, sprite.height) < 1 || std::max(sprite.width, sprite.height) > LARGEST_SIDE)
        throw Error(fmt::format("a size is written as 200x80, and is at most {}", LARGEST_SIDE));
    for (const std::string& word : std::span(words).subspan(3)) {
        // Cut at the first sign, so that a value may hold further ones.
        size_t sign = word.find('=');
        if (sign == word.npos) throw Error(fmt::format("{} isn't written as name=value", word));
        if (word.starts_with("border="))
            SetBorder(sprite, word.substr(sign + 1));
        else
            sprite.values[word.substr(0, sign)] = word.substr(sign + 1);
    }
    return sprite;
}

std::vector<SpriteLine> SpritesOf(std::string_view line) {
    std::vector<std::string> words = WordsOf(line), named;
    if (words.empty()) return {};
    if (words.size() < 3) throw Error("a sprite has a name, a family and a size");
    std::vector<std::vector<std::string>> spelled;
    // The name comes first and sets the count for the rest: a plain name has 1, so
    // color={gold,mist} beside it is refused.
    for (const std::string& word : words) {
        spelled.push_back(Spelled(word, named));
        if (spelled.back().size() != spelled.front().size())
            throw Error("only a name with choices has values with them");
    }
    std::vector<SpriteLine> sprites;
    for (size_t choice = 0; choice < spelled.front().size(); ++choice) {
        for (size_t i = 0; i < words.size(); ++i) words[i] = spelled[i][choice];
        sprites.push_back(SpriteOf(words));
    }
    return sprites;
}

}  // namespace

std::vector<SpriteLine> ReadSpriteFile(const std::string& text) {
    std::vector<SpriteLine> sprites;
    std::set<std::string> names;
    std::istringstream lines(text);
    int number = 0;
    try {
        // Counted before the read, so that the first line is 1 and the number still fits when an
        // error is caught below.
        for (std::string line; ++number, std::getline(lines, line);) {
            if (line.starts_with('#')) continue;
            for (SpriteLine& sprite : SpritesOf(line)) {
                // Also catches a name whose own choices repeat, such as tab_{on,on}.
                if (!names.insert(sprite.name).second) throw Error(fmt::format("{} stands here twice", sprite.name));
                sprite.line = number;
                sprites.push_back(std::move(sprite));
            }
        }
    } catch (const Error& error) {
        throw Error(fmt::format("{}: {}", number, error.what()));
    }
    return sprites;
}
