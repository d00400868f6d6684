#pragma once

#include <any>

#include "platform/scene/entity.h"

// An argument of an operation that is called by name: what data can write down, or any other type for code to pass.
class Value {
public:
    Value() = default;
    Value(bool value) : m_kind(Kind::Bool), m_integer(value) {}
    template <class T>
        requires((std::is_integral_v<T> && !std::is_same_v<T, bool>) || std::is_enum_v<T>)
    Value(T value) : m_kind(Kind::Integer), m_integer(int64_t(value)) {}
    Value(double value) : m_kind(Kind::Real), m_real(value) {}
    Value(float value) : Value(double(value)) {}
    Value(std::string value) : m_kind(Kind::Text), m_text(std::move(value)) {}
    Value(std::string_view value) : Value(std::string(value)) {}
    Value(const char* value) : Value(std::string(value)) {}
    template <class T>
        requires std::is_base_of_v<Entity, T>
    Value(const Ref<T>& value) : m_kind(Kind::Entity), m_entity(value) {}
    template <class T>
        requires std::is_base_of_v<Entity, T>
    Value(T* value) : Value(Ref<T>(value)) {}
    template <class T>
    static Value Of(T value) {
        Value result;
        result.m_kind = Kind::Other;
        result.m_other = std::move(value);
        return result;
    }

    bool IsEmpty() const { return m_kind == Kind::None; }
    Ref<Entity>* AsEntity() { return m_kind == Kind::Entity ? &m_entity : nullptr; }

    // The value as T. Numbers convert into each other; a missing value gives T's default; anything else that
    // doesn't fit is an error.
    template <class T>
    T To() const {
        if constexpr (std::is_same_v<T, Value>) {
            return *this;
        } else if constexpr (std::is_same_v<T, bool>) {
            return Number() != 0;
        } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
            return T(m_kind == Kind::Integer ? m_integer : int64_t(Number()));
        } else if constexpr (std::is_floating_point_v<T>) {
            return T(Number());
        } else if constexpr (std::is_same_v<T, std::string>) {
            return Text();
        } else if constexpr (IsRef<T>) {
            if (IsEmpty()) return {};
            if (m_kind != Kind::Entity) Mismatch();
            using Target = std::remove_reference_t<decltype(*std::declval<T>())>;
            Entity* target = m_entity.Get();
            auto* result = dynamic_cast<Target*>(target);
            if (target && !result) Mismatch();
            return result;
        } else {
            if (IsEmpty()) {
                if constexpr (std::is_default_constructible_v<T>) return T();
            }
            auto* result = std::any_cast<T>(&m_other);
            if (!result) Mismatch();
            return *result;
        }
    }

private:
    template <class T>
    static constexpr bool IsRef = false;
    template <class T>
    static constexpr bool IsRef<Ref<T>> = true;

    double Number() const;
    std::string Text() const;
    [[noreturn]] static void Mismatch();

    // One member for each kind: a variant's code would be compiled into every file that includes this.
    enum class Kind : uint8_t { None, Bool, Integer, Real, Text, Entity, Other };
    Kind m_kind = Kind::None;
    int64_t m_integer = 0;
    double m_real = 0;
    std::string m_text;
    Ref<Entity> m_entity;
    std::any m_other;
};
