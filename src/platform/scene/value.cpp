/*
 * Holds the conversions behind Value::To for numbers and text: an empty value gives 0 or empty
 * text, and a kind that doesn't fit throws.
 */
#include "platform/scene/value.h"

double Value::Number() const {
    switch (m_kind) {
        case Kind::None:
            return 0;
        case Kind::Bool:
        case Kind::Integer:
            return double(m_integer);
        case Kind::Real:
            return m_real;
        default:
            Mismatch();
    }
}

std::string Value::Text() const {
    switch (m_kind) {
        case Kind::None:
            return {};
        case Kind::Integer:
            return std::to_string(m_integer);
        case Kind::Text:
            return m_text;
        // Bool and Real end here too: only an Integer is turned into text.
        default:
            Mismatch();
    }
}

void Value::Mismatch() {
    throw Error("An argument doesn't have the type that the called operation takes");
}
