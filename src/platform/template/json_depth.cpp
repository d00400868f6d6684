#include "platform/template/json_depth.h"

// The place of the last character of the text or comment that begins at `at`; `at` itself when none does.
static size_t EndOfTextOrComment(std::string_view json, size_t at) {
    if (json[at] == '"') {
        for (++at; at < json.size() && json[at] != '"'; ++at) at += json[at] == '\\';
        return at;
    }
    if (json.substr(at, 2) == "//") return std::min(json.find_first_of("\r\n", at), json.size());
    if (json.substr(at, 2) == "/*") return std::min(json.find("*/", at + 2), json.size()) + 1;
    return at;
}

void CheckJsonDepth(std::string_view text) {
    constexpr int DEEPEST = 100;
    int depth = 0;
    for (size_t at = 0; at < text.size(); ++at) {
        char c = text[at];
        if (c == '"' || c == '/')
            at = EndOfTextOrComment(text, at);
        else if (c == ']' || c == '}')
            --depth;
        else if ((c == '[' || c == '{') && ++depth > DEEPEST)
            throw std::runtime_error("it is nested too deeply");
    }
}
