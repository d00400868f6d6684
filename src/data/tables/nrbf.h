#pragma once
#include "data/tables/ordered_map.h"
#include "data/tables/shared_text.h"
#include "platform/device/date_time.h"
#include "platform/scene/enums.h"
#include "platform/scene/reflect.h"

// Reads and writes object graphs in the binary object serialization format MS-NRBF, in which the content server sends
// its tables and lists and the client keeps its own.
//
//   std::vector<std::string> names;
//   Nrbf::Read(bytes, names);            // throws Nrbf::Error, and leaves `names` alone, when that isn't what it holds
//   bytes = Nrbf::Write(names);
//
// A graph is read into the type that the caller asks for, never into what the stream names. Those types are numbers,
// enumerations, texts, std::vector for lists and arrays, OrderedMap for dictionaries, and records that STORED
// describes, by value or behind a std::shared_ptr, which keeps shared records shared. A missing text reads as an empty
// one.
namespace Nrbf {

struct Error : std::runtime_error {
    using std::runtime_error::runtime_error;
};

enum class BinaryKind : uint8_t {
    Primitive,
    String,
    Object,
    SystemClass,
    Class,
    ObjectArray,
    StringArray,
    PrimitiveArray
};
enum class Primitive : uint8_t {
    None = 0,
    Boolean = 1,
    Byte = 2,
    Char = 3,
    Decimal = 5,
    Double = 6,
    Int16 = 7,
    Int32 = 8,
    Int64 = 9,
    SByte = 10,
    Single = 11,
    TimeSpan = 12,
    DateTime = 13,
    UInt16 = 14,
    UInt32 = 15,
    UInt64 = 16,
    Null = 17,
    String = 18,
};

// What a class or an array says about one of its values.
struct Slot {
    BinaryKind kind = BinaryKind::Object;
    Primitive primitive = Primitive::None;
};

class Reader;
class Writer;

// How the values of one C++ type are stored.
struct Type {
    void (*read)(Reader&, Slot, void* value);
    void (*write)(Writer&, const void* value);
    Slot slot;
    std::string name;  // of a class, in the stream
};

// What the code that all lists and dictionaries share asks of one.
struct Container {
    const Type& (*key)();  // null for lists
    const Type& (*value)();
    size_t (*count)(const void* container);
    // Calls `next` with each entry's key, null in lists, and its value.
    using Next = void (*)(Writer&, const Container&, const void* key, const void* value);
    void (*each)(const void* container, Writer&, const Container&, Next next);
};
std::string ListName(const Type& element);
std::string DictionaryName(const Type& key, const Type& value);

struct Field {
    const char* name;
    uint32_t offset;
    const Type& (*type)();
};

struct Record {
    const char* name;
    const Record* (*base)();
    std::vector<Field> fields;

    // The field that a member of the stream fills: members of a base class may be named "Base+member", and the values
    // behind properties "<Property>k__BackingField".
    const Field* Find(std::string_view member) const;
    bool IsA(const Record& other) const;
};
// Makes a record known by its class name. An object of the stream fits a record of its own class or of a base.
void Register(const Record& record);

// Filled by STORED.
template <class T>
struct Stored {
    static inline const Record* record = nullptr;
    static const Record& Get() {
        if (!record) Missing(typeid(T).name());
        return *record;
    }
    [[noreturn]] static void Missing(const char* type) { throw std::logic_error(std::string("no STORED for ") + type); }
};

template <class T>
const Type& TypeOf();

// A class as the stream describes it.
struct ClassLayout {
    struct Member {
        std::string_view name;
        Slot slot;
    };
    struct Plan;

    std::string_view name;
    std::vector<Member> members;
    size_t size = 0;  // of an object's values, when they are plain numbers; else 0
    size_t end = 0;   // of the description
    std::vector<std::shared_ptr<Plan>> plans;
};

// A value of the stream that is open for reading.
struct Node {
    enum Kind : uint8_t { None, Text, Value, Object, Array } kind = None;
    Slot element;        // of an array, or the type of a value
    uint32_t count = 0;  // of an array
    int32_t id = 0;
    ClassLayout* layout = nullptr;
    std::string_view text;
    size_t start = 0;
    size_t back = 0;  // where reading goes on after a reference; 0 when the value stands in its place
};

// Reads one graph. First it walks the stream once to check it and to note where each object lies, then it fills the
// caller's value from there, so that nothing is kept but the places.
class Reader {
public:
    explicit Reader(std::span<const uint8_t> stream);
    size_t Size() const { return m_end; }
    void Root(const Type& type, void* value);

    // For the types below.
    template <class T>
    T Raw() {
        Need(sizeof(T));
        T value;
        std::memcpy(&value, m_data + m_place, sizeof(T));
        m_place += sizeof(T);
        return value;
    }
    int64_t Integer(Slot slot, int64_t least, uint64_t most);
    double Real(Slot slot);
    std::string_view Text(Slot slot);
    SharedText Shared(Slot slot);
    std::shared_ptr<void> Object(Slot slot, const Record& record, std::shared_ptr<void> (*create)());
    void Value(Slot slot, const Record& record, void* value);

    // The elements of a list or an array, up to Close.
    class List {
    public:
        List(Reader& reader, Slot slot);
        size_t Count() const { return m_count; }
        // Whether there is a value to read for the next element, which may be none.
        bool Next();
        Slot Element() const { return m_array.element; }
        // Takes all elements at once when they are plain bytes, as a picture's millions are.
        bool TakeBytes(std::vector<uint8_t>& bytes);
        void Close();

    private:
        Reader& m_reader;
        Node m_list, m_array;
        size_t m_count = 0;
        uint32_t m_nulls = 0;
        size_t m_end = 0;
    };

    // The pairs of a dictionary.
    void Dictionary(Slot slot, void* map, void (*reserve)(void* map, size_t count),
                    void (*add)(Reader&, void* map, size_t keyPlace, Slot key, size_t valuePlace, Slot value));
    void Seek(size_t place) { m_place = place; }
    [[noreturn]] void Fail(const std::string& what) const;

private:
    void Need(size_t count) const {
        if (count > m_end - m_place) Fail("ends too early");
    }
    uint8_t Byte() {
        Need(1);
        return m_data[m_place++];
    }
    uint32_t Count();
    std::string_view LengthPrefixed();
    Slot ReadKind();
    void ReadDetails(Slot& slot);
    ClassLayout& ReadLayout(int32_t id, bool isSystem);
    ClassLayout& LayoutOf(int32_t id);

    void Scan();
    void Skip(Slot slot, int depth);
    void SkipDefinition(uint8_t kind, bool isInPlace, int depth);
    void SkipMembers(const ClassLayout& layout, int depth);
    void SkipElements(Slot slot, uint32_t count, int depth);
    void SkipPrimitives(Primitive primitive, size_t count);
    void Define(int32_t id, size_t place, bool isInPlace);
    void Use(int32_t id);

    Node Open(Slot slot);
    void Close(const Node& node);
    void ReadFields(const Node& node, const Record& record, void* value);
    bool IsShared(int32_t id) const { return id > 0 && m_uses[id] > 1; }
    void Spend(size_t work);

    const uint8_t* m_data;
    size_t m_place = 0;
    size_t m_end;
    int32_t m_root = 0;
    std::vector<uint32_t> m_places;  // by object id; 0 for none
    std::vector<uint8_t> m_uses;
    std::deque<ClassLayout> m_layouts;
    std::unordered_map<int32_t, ClassLayout*> m_layoutsById;
    std::pair<int32_t, ClassLayout*> m_lastLayout{};
    std::unordered_map<int32_t, std::pair<std::shared_ptr<void>, const Record*>> m_objects;
    std::vector<SharedText> m_texts;
    bool m_isChecked = false;
    int m_depth = 0;
    size_t m_work = 0;
};

class Writer {
public:
    Writer();
    std::vector<uint8_t> Root(const Type& type, const void* value);

    template <class T>
    void Raw(T value) {
        size_t place = m_out.size();
        m_out.resize(place + sizeof(T));
        std::memcpy(m_out.data() + place, &value, sizeof(T));
    }
    void Bytes(std::span<const uint8_t> bytes) { m_out.insert(m_out.end(), bytes.begin(), bytes.end()); }
    void Text(std::string_view text);
    void Null() { Raw(uint8_t(10)); }
    void Enum(const Type& type, int32_t value);
    // Objects and containers are referred to where they belong and follow later.
    void Refer(const void* object, const Nrbf::Record& record);
    void Refer(const void* value, const Container& container);

    void Record(int32_t id, const Nrbf::Record& record, const void* value);
    int32_t NextId() { return ++m_lastId == Library ? ++m_lastId : m_lastId; }

private:
    static constexpr int32_t Library = 2;
    struct Member {
        std::string name;
        Slot slot;
        std::string type;  // the class's name
    };
    void ClassStart(int32_t id, const std::string& name, bool isSystem, const std::vector<Member>& members);
    void Fields(const Nrbf::Record& record, const void* value);
    void Later(const void* value, const Nrbf::Record* record, const Container* container, bool isContent);
    void List(int32_t id, const Container& list, const void* value);
    void Dictionary(int32_t id, const Container& dictionary, const void* value);
    void Elements(int32_t id, const Container& container, const void* value);
    void LengthPrefixed(std::string_view text);
    void Details(Slot slot, const std::string& type);

    std::vector<uint8_t> m_out;
    int32_t m_lastId = 0;
    std::unordered_map<std::string, int32_t> m_classes;  // the object that described the class
    std::unordered_map<const Nrbf::Record*, int32_t> m_records;
    std::unordered_map<std::string, int32_t> m_texts;
    std::unordered_map<const void*, int32_t> m_shared;
    struct Pending {
        int32_t id;
        const void* value;
        const Nrbf::Record* record;  // or
        const Container* container;
        bool isContent;  // the array in which a container keeps its elements
    };
    std::deque<Pending> m_pending;
};

// Reads the next graph into a fresh value and moves `stream` past it, for files that hold several.
void ReadNext(std::span<const uint8_t>& stream, const Type& type, void* fresh);
template <class T>
void ReadNext(std::span<const uint8_t>& stream, T& value) {
    T fresh{};
    ReadNext(stream, TypeOf<T>(), &fresh);
    value = std::move(fresh);
}
template <class T>
void Read(std::span<const uint8_t> stream, T& value) {
    ReadNext(stream, value);
}
template <class T>
std::vector<uint8_t> Write(const T& value) {
    return Writer().Root(TypeOf<T>(), &value);
}

// ---- How each type is stored.

template <class T>
struct Codec;

template <class T>
constexpr Primitive PrimitiveOf() {
    if constexpr (std::is_same_v<T, bool>)
        return Primitive::Boolean;
    else if constexpr (std::is_same_v<T, uint8_t>)
        return Primitive::Byte;
    else if constexpr (std::is_same_v<T, int16_t>)
        return Primitive::Int16;
    else if constexpr (std::is_same_v<T, int32_t>)
        return Primitive::Int32;
    else if constexpr (std::is_same_v<T, int64_t>)
        return Primitive::Int64;
    else if constexpr (std::is_same_v<T, uint32_t>)
        return Primitive::UInt32;
    else if constexpr (std::is_same_v<T, uint64_t>)
        return Primitive::UInt64;
    else if constexpr (std::is_same_v<T, float>)
        return Primitive::Single;
    else if constexpr (std::is_same_v<T, double>)
        return Primitive::Double;
    else
        static_assert(!sizeof(T), "not a stored number");
}

const char* PrimitiveName(Primitive primitive);

template <class T>
requires std::is_arithmetic_v<T>
struct Codec<T> {
    static constexpr Slot slot{BinaryKind::Primitive, PrimitiveOf<T>()};
    static std::string Name() { return PrimitiveName(slot.primitive); }
    static void Read(Reader& reader, Slot from, T& value) {
        if (from.kind == BinaryKind::Primitive && from.primitive == slot.primitive && !std::is_same_v<T, bool>)
            value = reader.Raw<T>();
        else if constexpr (std::is_floating_point_v<T>)
            value = T(reader.Real(from));
        else
            value = T(
                reader.Integer(from, int64_t(std::numeric_limits<T>::min()), uint64_t(std::numeric_limits<T>::max())));
    }
    static void Write(Writer& writer, const T& value) { writer.Raw(value); }
};

template <class T>
requires std::is_enum_v<T>
struct Codec<T> {
    static constexpr Slot slot{BinaryKind::Class};
    static std::string Name() { return EnumInfoOf(T{}).name; }
    static void Read(Reader& reader, Slot from, T& value) {
        value = T(reader.Integer(from, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
    }
    static void Write(Writer& writer, const T& value) { writer.Enum(TypeOf<T>(), int32_t(value)); }
};

template <>
struct Codec<std::string> {
    static constexpr Slot slot{BinaryKind::String};
    static std::string Name() { return "System.String"; }
    static void Read(Reader& reader, Slot from, std::string& value) { value = reader.Text(from); }
    static void Write(Writer& writer, const std::string& value) { writer.Text(value); }
};

template <>
struct Codec<SharedText> {
    static constexpr Slot slot{BinaryKind::String};
    static std::string Name() { return "System.String"; }
    static void Read(Reader& reader, Slot from, SharedText& value) { value = reader.Shared(from); }
    static void Write(Writer& writer, const SharedText& value) { writer.Text(value); }
};

template <>
struct Codec<DateTime> {
    static constexpr Slot slot{BinaryKind::Primitive, Primitive::DateTime};
    static std::string Name() { return "System.DateTime"; }
    static void Read(Reader& reader, Slot from, DateTime& value) {
        value = DateTime::FromTicks(reader.Integer(from, 0, uint64_t(DateTime::MaxValue().Ticks())));
    }
    static void Write(Writer& writer, const DateTime& value) { writer.Raw(value.Ticks()); }
};

template <class T>
struct Codec<std::shared_ptr<T>> {
    static constexpr Slot slot{BinaryKind::Class};
    static std::string Name() { return Stored<T>::Get().name; }
    static void Read(Reader& reader, Slot from, std::shared_ptr<T>& value) {
        value = std::static_pointer_cast<T>(
            reader.Object(from, Stored<T>::Get(), []() -> std::shared_ptr<void> { return std::make_shared<T>(); }));
    }
    static void Write(Writer& writer, const std::shared_ptr<T>& value) {
        value ? writer.Refer(value.get(), Stored<T>::Get()) : writer.Null();
    }
};

// A record by value.
template <class T>
struct Codec {
    static constexpr Slot slot{BinaryKind::Class};
    static std::string Name() { return Stored<T>::Get().name; }
    static void Read(Reader& reader, Slot from, T& value) { reader.Value(from, Stored<T>::Get(), &value); }
    static void Write(Writer& writer, const T& value) { writer.Record(writer.NextId(), Stored<T>::Get(), &value); }
};

template <class T>
struct Codec<std::vector<T>> {
    static constexpr Slot slot{BinaryKind::SystemClass};
    static std::string Name() { return ListName(TypeOf<T>()); }
    static void Read(Reader& reader, Slot from, std::vector<T>& value) {
        Reader::List list(reader, from);
        if constexpr (std::is_same_v<T, uint8_t>)
            if (list.TakeBytes(value)) return list.Close();
        value.clear();
        value.reserve(list.Count());
        for (size_t i = 0; i < list.Count(); ++i) {
            T& element = value.emplace_back();
            if (list.Next()) Codec<T>::Read(reader, list.Element(), element);
        }
        list.Close();
    }
    static void Write(Writer& writer, const std::vector<T>& value) { writer.Refer(&value, container); }
    static constexpr Container container{
        nullptr, &TypeOf<T>, [](const void* list) { return static_cast<const std::vector<T>*>(list)->size(); },
        [](const void* list, Writer& writer, const Container& own, Container::Next next) {
            const auto& elements = *static_cast<const std::vector<T>*>(list);
            if constexpr (std::is_same_v<T, uint8_t>)
                writer.Bytes(elements);
            else
                for (const T& element : elements) next(writer, own, nullptr, &element);
        }};
};

template <class K, class V>
struct Codec<OrderedMap<K, V>> {
    using Map = OrderedMap<K, V>;
    static constexpr Slot slot{BinaryKind::SystemClass};
    static std::string Name() { return DictionaryName(TypeOf<K>(), TypeOf<V>()); }
    static void Read(Reader& reader, Slot from, Map& value) {
        value.clear();
        reader.Dictionary(
            from, &value, [](void* map, size_t count) { static_cast<Map*>(map)->reserve(count); },
            [](Reader& reader, void* map, size_t keyPlace, Slot keySlot, size_t valuePlace, Slot valueSlot) {
                K key{};
                reader.Seek(keyPlace);
                Codec<K>::Read(reader, keySlot, key);
                auto [entry, isNew] = static_cast<Map*>(map)->emplace(key);
                if (!isNew) reader.Fail("has a key twice");
                reader.Seek(valuePlace);
                Codec<V>::Read(reader, valueSlot, entry->second);
            });
    }
    static void Write(Writer& writer, const Map& value) { writer.Refer(&value, container); }
    static constexpr Container container{
        &TypeOf<K>, &TypeOf<V>, [](const void* map) { return static_cast<const Map*>(map)->size(); },
        [](const void* map, Writer& writer, const Container& own, Container::Next next) {
            for (const auto& [key, value] : *static_cast<const Map*>(map)) next(writer, own, &key, &value);
        }};
};

template <class T>
const Type& TypeOf() {
    static const Type type{
        [](Reader& reader, Slot slot, void* value) { Codec<T>::Read(reader, slot, *static_cast<T*>(value)); },
        [](Writer& writer, const void* value) { Codec<T>::Write(writer, *static_cast<const T*>(value)); },
        Codec<T>::slot, Codec<T>::Name()};
    return type;
}

template <class Base>
const Record* BaseOf() {
    if constexpr (std::is_void_v<Base>)
        return nullptr;
    else
        return &Stored<Base>::Get();
}

}  // namespace Nrbf

#define STORED_FIELD_(field) Nrbf::Field{#field, uint32_t(offsetof(Self, field)), &Nrbf::TypeOf<decltype(Self::field)>},

// Says once how a record is stored, for reading and writing: STORED(SetInfo, EquipInfo, Type, Category, ItemGroup).
// Stands in a .cpp file; the base is void for a record without one.
#define STORED(RecordType, Base, ...)                                                                               \
    static const bool PP_JOIN_(s_stored, __COUNTER__) = [] {                                                        \
        using Self = RecordType;                                                                                    \
        static const Nrbf::Record record{#RecordType, &Nrbf::BaseOf<Base>, {PP_EACH_(STORED_FIELD_, __VA_ARGS__)}}; \
        Nrbf::Stored<Self>::record = &record;                                                                       \
        Nrbf::Register(record);                                                                                     \
        return true;                                                                                                \
    }();
