#pragma once

#include <any>

#include "platform/scene/entity.h"

// An argument of an operation that is called by name: what data can write down, or any other type for code to pass.
class Value {
public:
    Value() = default;
    Value(bool value) : m_data(value) {}
    template <class T>
        requires(std::is_integral_v<T> && !std::is_same_v<T, bool>)
    Value(T value) : m_data(int64_t(value)) {}
    template <class T>
        requires std::is_enum_v<T>
    Value(T value) : m_data(int64_t(value)) {}
    Value(double value) : m_data(value) {}
    Value(float value) : m_data(double(value)) {}
    Value(std::string value) : m_data(std::move(value)) {}
    Value(std::string_view value) : m_data(std::string(value)) {}
    Value(const char* value) : m_data(std::string(value)) {}
    template <class T>
        requires std::is_base_of_v<Entity, T>
    Value(const Ref<T>& value) : m_data(Ref<Entity>(value)) {}
    template <class T>
        requires std::is_base_of_v<Entity, T>
    Value(T* value) : m_data(Ref<Entity>(value)) {}
    template <class T>
    static Value Of(T value) {
        Value result;
        result.m_data = std::any(std::move(value));
        return result;
    }

    bool IsEmpty() const { return std::holds_alternative<std::monostate>(m_data); }
    Ref<Entity>* AsEntity() { return std::get_if<Ref<Entity>>(&m_data); }

    // The value as T. Numbers convert into each other; a missing value gives T's default; anything else that
    // doesn't fit is an error.
    template <class T>
    T To() const {
        if constexpr (std::is_same_v<T, Value>) {
            return *this;
        } else if constexpr (std::is_same_v<T, bool>) {
            return Number() != 0;
        } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
            if (auto* integer = std::get_if<int64_t>(&m_data)) return T(*integer);
            return T(int64_t(Number()));
        } else if constexpr (std::is_floating_point_v<T>) {
            return T(Number());
        } else if constexpr (std::is_same_v<T, std::string>) {
            return Text();
        } else if constexpr (IsRef<T>) {
            if (IsEmpty()) return {};
            auto* entity = std::get_if<Ref<Entity>>(&m_data);
            if (!entity) Mismatch();
            using Target = std::remove_reference_t<decltype(*std::declval<T>())>;
            Entity* target = entity->Get();
            auto* result = dynamic_cast<Target*>(target);
            if (target && !result) Mismatch();
            return result;
        } else {
            if (IsEmpty()) {
                if constexpr (std::is_default_constructible_v<T>) return T();
            }
            auto* any = std::get_if<std::any>(&m_data);
            auto* result = any ? std::any_cast<T>(any) : nullptr;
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

    std::variant<std::monostate, bool, int64_t, double, std::string, Ref<Entity>, std::any> m_data;
};
