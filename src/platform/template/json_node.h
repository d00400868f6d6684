#pragma once

// A place in a text, counted from 1 as editors do; columns count bytes.
struct TextPlace {
    uint32_t line = 1, column = 1;
};

class JsonSyntaxError : public std::runtime_error {
public:
    JsonSyntaxError(TextPlace place, const std::string& text) : std::runtime_error(text), place(place) {}
    TextPlace place;
};

// JSON that remembers where each value stands, so that whoever wrote it can be told where it is wrong.
struct JsonNode {
    enum class Kind : uint8_t { Null, Bool, Integer, Number, Text, List, Object };

    Kind kind = Kind::Null;
    bool boolean = false;
    TextPlace place;      // of the value
    TextPlace namePlace;  // of its name, in an object
    union {
        int64_t integer = 0;
        double number;
    };
    std::string text;
    std::string name;             // in an object
    std::vector<JsonNode> items;  // of a list or object, in the order written

    const JsonNode* Find(std::string_view member) const;
    bool IsNumber() const { return kind == Kind::Integer || kind == Kind::Number; }
    double ToNumber() const { return kind == Kind::Integer ? double(integer) : number; }
    const char* KindName() const;  // for messages: "a text", "a list"

    static JsonNode Parse(std::string_view text);  // throws a JsonSyntaxError
};
