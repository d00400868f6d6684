/*
 * Describes component classes, their fields and their methods in tables, so that data can fill
 * fields and call methods by name. A REFLECT defines the class's StaticClass, which builds its
 * ClassInfo once through MakeClass, and registers that getter for the lookup by name. FIELDS and
 * RECORD list fields, and TypeOf turns the type of each into a TypeInfo: a kind, a size and
 * functions on untyped pointers. METHODS wraps member functions in MethodCall, which converts
 * Values into their parameters. The tables reach one another mostly through getter functions, so a
 * table is made when it is first asked for.
 */
#pragma once

#include "platform/scene/entity.h"
#include "platform/scene/enums.h"
#include "platform/scene/running_as.h"
#include "platform/scene/shapes.h"
#include "platform/scene/value.h"

class CallbackList;
class Component;
class SceneObject;
struct ClassInfo;
struct FieldInfo;
struct TypeInfo;

// How a field's type is read from data and copied. What data may name is a closed set of kinds; everything that
// works on fields (templates, copying) is written once over these tables.
enum class TypeKind {
    Bool,
    Integer,
    Float,
    Double,
    String,
    Vec2,
    Vec3,
    Vec4,
    Quat,
    Color,
    Rect,
    Curve,
    Enum,
    Object,
    Component,
    Asset,
    List,
    Record,
    Callbacks,
};

// The kind decides which of the pointers below may be called; TypeOf leaves those of other kinds
// null. The untyped pointers they take must point at a field of just this type, as they are cast
// back without a check.
struct TypeInfo {
    TypeKind kind;
    // Together with isSigned this tells integers apart: int16_t is an Integer of size 2 with
    // isSigned true, uint8_t one of size 1 with isSigned false.
    uint32_t size;
    bool isSigned = false;
    void (*copy)(void* to, const void* from) = nullptr;

    const EnumInfo* enumeration = nullptr;              // Enum
    const ClassInfo& (*component)() = nullptr;          // Component
    void (*setEntity)(void* field, Entity*) = nullptr;  // Object, Component
    Entity* (*getEntity)(const void* field) = nullptr;
    // Asset: loads it by name into the field; throws an error that names it.
    void (*loadAsset)(void* field, const std::string& name) = nullptr;
    // Looked up on demand, as the types of a record's fields are, so that a record may hold a list
    // of itself.
    const TypeInfo* (*element)() = nullptr;  // List
    size_t (*count)(const void* list) = nullptr;
    void (*resize)(void* list, size_t count) = nullptr;
    // The index must be below count(), since the vector's operator[] doesn't check it. A resize
    // may make pointers from earlier calls invalid.
    void* (*at)(void* list, size_t index) = nullptr;
    std::span<const FieldInfo> (*fields)() = nullptr;  // Record

    bool HoldsEntities() const;
};

// The offset counts from the start of the class that REFLECT or RECORD names, so for a field found
// in a base it is an offset within that base.
struct FieldInfo {
    const char* name;
    uint32_t offset;
    const TypeInfo& (*type)();
};

// The target must really be of the class that listed the method: the call casts it down without a
// check.
struct MethodInfo {
    const char* name;
    void (*call)(Component& target, std::span<const Value> arguments);
};

// Loads an asset that a template names. Each asset type's owner specialises it.
template <class T>
std::shared_ptr<T> LoadAsset(const std::string& name);

// A record that templates may fill: specialised by RECORD.
template <class T>
struct RecordFields;

// REFLECT sets a bit when the class or one of its bases below Component declares the callback
// itself, which shows in the type of the member pointer. A class with its own OnFrame and
// OnFixedStep gets 1 | 4 = 5.
enum CallbackMask : uint32_t {
    CALLS_FRAME = 1,
    CALLS_LATE_FRAME = 2,
    CALLS_FIXED_STEP = 4,
};

// What data and the frame loop know of a component class.
struct ClassInfo {
    const char* name;
    const ClassInfo* base;
    Component* (*create)();  // null for an abstract class
    uint32_t callbacks;
    std::span<const FieldInfo> fields;
    std::span<const MethodInfo> methods;
    // 0 for a class without a base in these tables, otherwise the base's depth plus 1. IsA relies
    // on it.
    int depth = 0;

    bool IsA(const ClassInfo& other) const {
        const ClassInfo* info = this;
        // From depth 3 to a class of depth 1 this climbs two bases, and then the addresses are
        // compared, which works because StaticClass keeps one ClassInfo per class. If the other
        // class is as deep or deeper, no step is taken and just the class itself can match.
        for (int steps = depth - other.depth; steps > 0; --steps) info = info->base;
        return info == &other;
    }
    const FieldInfo* FindField(std::string_view field) const;  // in this class or a base
    const MethodInfo* FindMethod(std::string_view method) const;

    static const ClassInfo* Find(std::string_view name);
    static std::vector<const ClassInfo*> All();

    // The span's element type picks the overload, so MakeClass can take FIELDS and METHODS in
    // either order, or without one of them. A second table of the same kind would replace the
    // first.
    void Add(std::span<const FieldInfo> table) { fields = table; }
    void Add(std::span<const MethodInfo> table) { methods = table; }
};

namespace detail {

// REFLECT makes one static object of this type per class. It hands over the getter and not the
// ClassInfo, so that no table has to be built during startup.
struct ClassRegistration {
    explicit ClassRegistration(const ClassInfo& (*info)());
};

template <class T>
constexpr bool IsRef = false;
template <class T>
constexpr bool IsRef<Ref<T>> = true;
template <class T>
constexpr bool IsList = false;
template <class T>
constexpr bool IsList<std::vector<T>> = true;
template <class T>
constexpr bool IsAsset = false;
template <class T>
constexpr bool IsAsset<std::shared_ptr<T>> = true;
// RecordFields is declared without a body, so this holds just for types with a RECORD. The RECORD
// has to be seen before TypeOf first asks about the type.
template <class T>
concept IsRecord = requires {
    RecordFields<T>::Get();
};
template <class T>
struct TargetOf;
template <class T>
struct TargetOf<Ref<T>> {
    using type = T;
};
template <class T>
struct TargetOf<std::shared_ptr<T>> {
    using type = T;
};

// The order matters for bool, which is an integral type too and would otherwise become an Integer.
// The last condition depends on T, so it stops the build just for a type that no branch accepts.
template <class T>
constexpr TypeKind PlainKind() {
    if constexpr (std::is_same_v<T, bool>)
        return TypeKind::Bool;
    else if constexpr (std::is_integral_v<T>)
        return TypeKind::Integer;
    else if constexpr (std::is_same_v<T, float>)
        return TypeKind::Float;
    else if constexpr (std::is_same_v<T, double>)
        return TypeKind::Double;
    else if constexpr (std::is_same_v<T, std::string>)
        return TypeKind::String;
    else if constexpr (std::is_same_v<T, glm::vec2>)
        return TypeKind::Vec2;
    else if constexpr (std::is_same_v<T, glm::vec3>)
        return TypeKind::Vec3;
    else if constexpr (std::is_same_v<T, glm::vec4>)
        return TypeKind::Vec4;
    else if constexpr (std::is_same_v<T, glm::quat>)
        return TypeKind::Quat;
    else if constexpr (std::is_same_v<T, Color>)
        return TypeKind::Color;
    else if constexpr (std::is_same_v<T, Rect>)
        return TypeKind::Rect;
    else if constexpr (std::is_same_v<T, Curve>)
        return TypeKind::Curve;
    else if constexpr (std::is_same_v<T, CallbackList>)
        return TypeKind::Callbacks;
    else
        static_assert(!sizeof(T), "data can't hold a field of this type");
}

template <class T>
const TypeInfo& TypeOf() {
    static const TypeInfo info = [] {
        // Record is the kind that stays if T has a RECORD; the other branches set their own.
        TypeInfo type{TypeKind::Record, uint32_t(sizeof(T))};
        // Copies by T's own assignment: a string or a list gets its own contents, while a copied
        // asset field shares the asset.
        type.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
        if constexpr (std::is_enum_v<T>) {
            type.kind = TypeKind::Enum;
            type.enumeration = &EnumInfoOf(T{});
        } else if constexpr (IsRef<T>) {
            using Target = typename TargetOf<T>::type;
            // The cast to Target isn't checked, so the caller must first make sure that the entity
            // is of the class that the field takes.
            type.setEntity = [](void* field, Entity* entity) {
                *static_cast<T*>(field) = static_cast<Target*>(entity);
            };
            type.getEntity = [](const void* field) -> Entity* { return static_cast<const T*>(field)->Get(); };
            if constexpr (std::is_same_v<Target, SceneObject>) {
                type.kind = TypeKind::Object;
            } else {
                type.kind = TypeKind::Component;
                type.component = &Target::StaticClass;
            }
        } else if constexpr (IsAsset<T>) {
            type.kind = TypeKind::Asset;
            type.loadAsset = [](void* field, const std::string& name) {
                *static_cast<T*>(field) = LoadAsset<typename TargetOf<T>::type>(name);
            };
        } else if constexpr (IsList<T>) {
            type.kind = TypeKind::List;
            type.element = [] { return &TypeOf<typename T::value_type>(); };
            type.count = [](const void* list) { return static_cast<const T*>(list)->size(); };
            type.resize = [](void* list, size_t count) { static_cast<T*>(list)->resize(count); };
            // Needs real elements to point at, which is why a std::vector<bool> field doesn't
            // compile.
            type.at = [](void* list, size_t index) -> void* { return &(*static_cast<T*>(list))[index]; };
        } else if constexpr (IsRecord<T>) {
            type.fields = &RecordFields<T>::Get;
        } else {
            type.kind = PlainKind<T>();
            type.isSigned = std::is_signed_v<T>;
        }
        return type;
    }();
    return info;
}

template <auto Method>
struct MethodCall;
template <class C, class R, class... A, R (C::*Method)(A...)>
struct MethodCall<Method> {
    static void Call(Component& target, std::span<const Value> arguments) {
        // Lasts until the method has returned. RoutinePromise::Begin reads RunningAs::s_current to
        // find the owner of a free routine that starts meanwhile.
        RunningAs as(static_cast<C*>(&target));
        Apply(target, arguments, std::index_sequence_for<A...>());
    }
    template <size_t... I>
    static void Apply(Component& target, std::span<const Value> arguments, std::index_sequence<I...>) {
        (static_cast<C&>(target).*
         Method)((I < arguments.size() ? arguments[I] : Value()).template To<std::decay_t<A>>()...);
    }
};
template <class C, class R, class... A, R (C::*Method)(A...) const>
struct MethodCall<Method> {
    static void Call(Component& target, std::span<const Value>) {
        // The condition depends on C, so it fails when a const method is listed and not before.
        static_assert(!sizeof(C), "an operation that data calls must do something");
    }
};

template <class C, class Base, class... Tables>
ClassInfo MakeClass(const char* name, uint32_t callbacks, Tables... tables) {
    static_assert(std::is_base_of_v<Base, C>);
    Component* (*create)() = nullptr;
    // The lambda must not even be compiled for an abstract class, as new C() would be an error
    // there.
    if constexpr (!std::is_abstract_v<C>) create = []() -> Component* { return new C(); };
    const ClassInfo* base = nullptr;
    // Asking for the base's ClassInfo builds it first, whatever the order of registration, so its
    // depth is known below. A Base without a StaticClass ends the chain with null.
    if constexpr (requires { Base::StaticClass(); }) base = &Base::StaticClass();
    ClassInfo info{name, base, create, callbacks, {}, {}, base ? base->depth + 1 : 0};
    (info.Add(tables), ...);
    return info;
}

}  // namespace detail

#define PP_PARENS_ ()
// Four levels of four make the preprocessor scan the text at least 4 * 4 * 4 * 4 = 256 times.
// PP_EACH_STEP_ needs a further scan for each further entry, so this bounds the length of a list.
#define PP_EXPAND_(...) PP_EXPAND4_(PP_EXPAND4_(PP_EXPAND4_(PP_EXPAND4_(__VA_ARGS__))))
#define PP_EXPAND4_(...) PP_EXPAND3_(PP_EXPAND3_(PP_EXPAND3_(PP_EXPAND3_(__VA_ARGS__))))
#define PP_EXPAND3_(...) PP_EXPAND2_(PP_EXPAND2_(PP_EXPAND2_(PP_EXPAND2_(__VA_ARGS__))))
#define PP_EXPAND2_(...) PP_EXPAND1_(PP_EXPAND1_(PP_EXPAND1_(PP_EXPAND1_(__VA_ARGS__))))
#define PP_EXPAND1_(...) __VA_ARGS__
#define PP_EACH_(macro, ...) __VA_OPT__(PP_EXPAND_(PP_EACH_STEP_(macro, __VA_ARGS__)))
// A macro can't expand itself within one scan, so the name PP_EACH_AGAIN_ is kept apart from its
// parentheses until the next. For the entries a, b the first scan gives macro(a) and
// PP_EACH_AGAIN_ () (macro, b); the next turns that into PP_EACH_STEP_(macro, b), which gives
// macro(b) and ends.
#define PP_EACH_STEP_(macro, first, ...) macro(first) __VA_OPT__(PP_EACH_AGAIN_ PP_PARENS_(macro, __VA_ARGS__))
#define PP_EACH_AGAIN_() PP_EACH_STEP_
#define PP_JOIN2_(a, b) a##b
// The extra step expands the arguments before they are joined; with ## directly, __COUNTER__ would
// be pasted as a word and not as its number.
#define PP_JOIN_(a, b) PP_JOIN2_(a, b)

// Self is the alias that REFLECT and RECORD set up. The comma at the end separates the entries, as
// PP_EACH_ puts none between them.
#define FIELD_ENTRY_(field) FieldInfo{#field, uint32_t(offsetof(Self, field)), &detail::TypeOf<decltype(Self::field)>},
#define METHOD_ENTRY_(method) MethodInfo{#method, &detail::MethodCall<&Self::method>::Call},

// Stands first in a component's class.
#define COMPONENT(C)                          \
public:                                       \
    static const ClassInfo& StaticClass();    \
    const ClassInfo& Class() const override { \
        return StaticClass();                 \
    }                                         \
                                              \
private:

// Stands in the class's .cpp file and says once which fields and operations data may name:
//   REFLECT(Popup_Ok, Popup_Base, FIELDS(m_label), METHODS(OnClick))
#define REFLECT(C, Base, ...)                                                                                      \
    const ClassInfo& C::StaticClass() {                                                                            \
        using Self = C;                                                                                            \
        static const ClassInfo info = detail::MakeClass<C, Base>(                                                  \
            #C, (std::is_same_v<decltype(&Self::OnFrame), void (Component::*)()> ? 0 : CALLS_FRAME) |              \
                    (std::is_same_v<decltype(&Self::OnLateFrame), void (Component::*)()> ? 0 : CALLS_LATE_FRAME) | \
                    (std::is_same_v<decltype(&Self::OnFixedStep), void (Component::*)()> ? 0 : CALLS_FIXED_STEP)   \
                        __VA_OPT__(, ) __VA_ARGS__);                                                               \
        return info;                                                                                               \
    }                                                                                                              \
    static const detail::ClassRegistration PP_JOIN_(s_registration, __COUNTER__)(&C::StaticClass);

// The table is static, so the span stays valid after the lambda returns. The lambda runs inside
// StaticClass, a member of the class, and may therefore name private fields; a RECORD stands
// outside its type and can't.
#define FIELDS(...)                                                             \
    []() -> std::span<const FieldInfo> {                                        \
        static const FieldInfo table[] = {PP_EACH_(FIELD_ENTRY_, __VA_ARGS__)}; \
        return table;                                                           \
    }()
// An entry takes the address of one member function, so an overloaded name doesn't compile here.
#define METHODS(...)                                                              \
    []() -> std::span<const MethodInfo> {                                         \
        static const MethodInfo table[] = {PP_EACH_(METHOD_ENTRY_, __VA_ARGS__)}; \
        return table;                                                             \
    }()

// Lets templates fill a plain record: RECORD(J5W_Key, time, value). Stands in the header, at file level.
#define RECORD(Type, ...)                                                           \
    template <>                                                                     \
    struct RecordFields<Type> {                                                     \
        using Self = Type;                                                          \
        static std::span<const FieldInfo> Get() {                                   \
            static const FieldInfo table[] = {PP_EACH_(FIELD_ENTRY_, __VA_ARGS__)}; \
            return table;                                                           \
        }                                                                           \
    };
