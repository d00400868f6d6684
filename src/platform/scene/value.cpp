#include "platform/scene/value.h"

double Value::Number() const {
    if (auto* value = std::get_if<bool>(&m_data)) return *value;
    if (auto* value = std::get_if<int64_t>(&m_data)) return double(*value);
    if (auto* value = std::get_if<double>(&m_data)) return *value;
    if (IsEmpty()) return 0;
    Mismatch();
}

std::string Value::Text() const {
    if (auto* value = std::get_if<std::string>(&m_data)) return *value;
    if (IsEmpty()) return {};
    if (auto* value = std::get_if<int64_t>(&m_data)) return std::to_string(*value);
    Mismatch();
}

void Value::Mismatch() { throw Error("An argument doesn't have the type that the called operation takes"); }
