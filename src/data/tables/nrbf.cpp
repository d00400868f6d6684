/*
 * Turns .NET binary object streams into C++ records and back, guided by Type and Record
 * descriptions. A Reader first scans the stream, checks its structure and notes where each object
 * lies and whether it is used more than once. Root then reads typed values, jumping to referenced
 * objects and back, and relies on what the scan has checked. A Writer works through a queue: a
 * record or container that it meets is replaced by a reference and written later, until nothing is
 * pending. Both sides must agree on the order of names, kinds and details in a class description.
 */
#include "data/tables/nrbf.h"

namespace Nrbf {

namespace {

// These numbers are the bytes that begin each record in a stream, so they can't be renumbered.
// Kinds without an entry, such as 2 and 3, end in Fail.
enum RecordKind : uint8_t {
    Header = 0,
    ClassWithId = 1,
    SystemClassWithMembersAndTypes = 4,
    ClassWithMembersAndTypes = 5,
    ObjectString = 6,
    BinaryArray = 7,
    PrimitiveTyped = 8,
    Reference = 9,
    ObjectNull = 10,
    MessageEnd = 11,
    LibraryName = 12,
    NullMultiple256 = 13,
    NullMultiple = 14,
    ArrayOfPrimitives = 15,
    ArrayOfObjects = 16,
    ArrayOfStrings = 17,
};

// Tables nest about ten levels deep.
constexpr int MaxDepth = 100;

// 0 for values of varying length.
constexpr size_t SizeOf(Primitive primitive) {
    switch (primitive) {
        case Primitive::Boolean:
        case Primitive::Byte:
        case Primitive::SByte:
            return 1;
        case Primitive::Int16:
        case Primitive::UInt16:
            return 2;
        case Primitive::Int32:
        case Primitive::UInt32:
        case Primitive::Single:
            return 4;
        case Primitive::Int64:
        case Primitive::UInt64:
        case Primitive::Double:
        case Primitive::TimeSpan:
        case Primitive::DateTime:
            return 8;
        // Char, Decimal and String land here, and so does a byte that names no primitive at all.
        // ReadDetails tells the two cases apart.
        default:
            return 0;
    }
}

std::vector<const Record*>& KnownRecords() {
    // Created on first use, so that Register finds it ready even if it is called while static
    // objects of other files are being set up.
    static std::vector<const Record*> records;
    return records;
}

// The class's own name, without the namespace and the class around it.
std::string_view OwnName(std::string_view name) {
    // Game.Shop+Item gives Item: the search takes the last separator of either sort.
    size_t start = name.find_last_of(".+");
    return start == std::string_view::npos ? name : name.substr(start + 1);
}

// Accepts the record's own name or that of a registered record derived from it. Namespaces don't
// count, and the first registered record with the name decides, so two records of one name would
// hide each other.
bool Fits(std::string_view className, const Record& record) {
    className = OwnName(className);
    if (className == record.name) return true;
    for (const Record* known : KnownRecords())
        if (className == known->name) return known->IsA(record);
    return false;
}

}  // namespace

void Register(const Record& record) {
    // Only the address is kept, so the record has to stay alive and in place for as long as
    // streams are read.
    KnownRecords().push_back(&record);
}

// Records are told apart by address, not by name. A record also counts as its own kind.
bool Record::IsA(const Record& other) const {
    for (const Record* record = this; record; record = record->base())
        if (record == &other) return true;
    return false;
}

// Searches from the derived record to its bases, so a plain name finds the most derived field. A
// base field hidden by one of the same name is reached with its owner in front, as in Base+count.
// Writer::Record produces such names.
const Field* Record::Find(std::string_view member) const {
    std::string_view owner;
    if (size_t plus = member.find('+'); plus != std::string_view::npos) {
        owner = OwnName(member.substr(0, plus));
        member = member.substr(plus + 1);
    }
    // .NET names the field behind an automatic property like <Gold>k__BackingField. The closing
    // bracket is at 5, so 4 characters are taken from 1 on, which leaves Gold.
    if (member.starts_with('<')) member = member.substr(1, member.find('>') - 1);
    for (const Record* record = this; record; record = record->base()) {
        if (!owner.empty() && owner != record->name) continue;
        for (const Field& field : record->fields)
            if (member == field.name) return &field;
    }
    return nullptr;
}

const char* PrimitiveName(Primitive primitive) {
    switch (primitive) {
        case Primitive::Boolean:
            return "System.Boolean";
        case Primitive::Byte:
            return "System.Byte";
        case Primitive::Int16:
            return "System.Int16";
        case Primitive::Int32:
            return "System.Int32";
        case Primitive::Int64:
            return "System.Int64";
        case Primitive::UInt32:
            return "System.UInt32";
        case Primitive::UInt64:
            return "System.UInt64";
        case Primitive::Single:
            return "System.Single";
        case Primitive::Double:
            return "System.Double";
        // Reached by Char, SByte, UInt16 and others too, so their real names are lost here.
        default:
            return "System.Object";
    }
}

// ---- Reading

struct ClassLayout::Plan {
    // One step for each member of the stream's class and in the same order, so that ReadFields can
    // walk both side by side.
    struct Step {
        void (*read)(Reader&, Slot, void*) = nullptr;  // none for a member that the record lacks
        uint32_t offset = 0;
    };
    // Tells the plans of a layout apart, since one class of the stream may be read both as its own
    // record and as a base.
    const Record* record;
    std::vector<Step> steps;
};

Reader::Reader(std::span<const uint8_t> stream) : m_data(stream.data()), m_end(stream.size()) {
    // Places are kept as uint32_t, so a larger stream couldn't be addressed.
    if (stream.size() >= std::numeric_limits<uint32_t>::max()) Fail("is too large");
    Scan();
}

// Always throws. Callers count on not getting back, for instance before they use an index that
// they have just refused.
void Reader::Fail(const std::string& what) const {
    throw Error(fmt::format("the object stream {} (at byte {} of {})", what, m_place, m_end));
}

void Reader::Root(const Type& type, void* value) {
    // Place 0 holds the header, never an object, so a 0 in m_places means that the scan met no
    // object of that number.
    if (m_root <= 0 || size_t(m_root) >= m_places.size() || !m_places[m_root]) Fail("has no root object");
    m_place = m_places[m_root];
    // The slot is Object because nothing declares the root's type; the record found at that place
    // tells what it is.
    type.read(*this, {BinaryKind::Object}, value);
}

uint32_t Reader::Count() {
    int32_t count = Raw<int32_t>();
    if (count < 0) Fail("has a negative count");
    return uint32_t(count);
}

// The length comes in groups of 7 bits, lowest first, with the top bit set while more follow: 0xAC
// 0x02 is 44 + (2 << 7) = 300. The result points into the stream and isn't a copy, so it lasts
// only as long as those bytes.
std::string_view Reader::LengthPrefixed() {
    uint32_t length = 0;
    for (int shift = 0;; shift += 7) {
        uint8_t byte = Byte();
        // The fifth byte has room for 3 bits, which keeps the length below 2^31. A set top bit is
        // refused here as well, so the loop ends at the fifth byte.
        if (shift == 28 && byte > 7) Fail("has a text of impossible length");
        length |= uint32_t(byte & 0x7f) << shift;
        if (!(byte & 0x80)) break;
    }
    Need(length);
    std::string_view text(reinterpret_cast<const char*>(m_data + m_place), length);
    m_place += length;
    return text;
}

Slot Reader::ReadKind() {
    uint8_t kind = Byte();
    if (kind > uint8_t(BinaryKind::PrimitiveArray)) Fail("names an unknown kind of value");
    return {BinaryKind(kind)};
}

// Reads what follows the kind of a slot. Only the type of a single primitive is kept, as its size
// is needed later. For the rest it is enough to move past the bytes: an array states its element
// type again in its own record.
void Reader::ReadDetails(Slot& slot) {
    switch (slot.kind) {
        case BinaryKind::Primitive:
            slot.primitive = Primitive(Byte());
            if (!SizeOf(slot.primitive) && slot.primitive != Primitive::Char && slot.primitive != Primitive::Decimal &&
                slot.primitive != Primitive::String)
                Fail("names an unknown kind of number");
            break;
        case BinaryKind::PrimitiveArray:
            Byte();
            break;
        case BinaryKind::SystemClass:
            LengthPrefixed();
            break;
        case BinaryKind::Class:
            LengthPrefixed();
            Raw<int32_t>();
            break;
        default:
            break;
    }
}

// The scan reads the description and stores it under the number of the object that carries it. The
// second pass meets the same description again and just jumps behind it.
ClassLayout& Reader::ReadLayout(int32_t id, bool isSystem) {
    if (m_isChecked) {
        ClassLayout& known = LayoutOf(id);
        m_place = known.end;
        return known;
    }
    // m_layoutsById and the nodes hold pointers to this entry, so adding further layouts must not
    // move it.
    ClassLayout& layout = m_layouts.emplace_back();
    layout.name = LengthPrefixed();
    uint32_t count = Count();
    // A member takes at least one byte, so a larger count can't be true. Checked before the
    // resize, which would otherwise claim memory for a made-up number.
    if (count > m_end - m_place) Fail("has a class with too many members");
    layout.members.resize(count);
    // The stream lists all names first, then all kinds, then the details of all members, hence
    // three loops that can't be merged.
    for (auto& member : layout.members) member.name = LengthPrefixed();
    for (auto& member : layout.members) member.slot = ReadKind();
    for (auto& member : layout.members) ReadDetails(member.slot);
    if (!isSystem) Raw<int32_t>();
    // Adds up the bytes of a class made only of fixed-size numbers: Int32, Boolean and Single give
    // 4 + 1 + 4 = 9. One member of another sort sets the sum back to 0, which tells SkipMembers to
    // go member by member.
    for (const auto& member : layout.members) {
        size_t size = member.slot.kind == BinaryKind::Primitive ? SizeOf(member.slot.primitive) : 0;
        layout.size = size ? layout.size + size : 0;
        if (!size) break;
    }
    layout.end = m_place;
    if (!m_layoutsById.emplace(id, &layout).second) Fail("describes two classes under one number");
    return layout;
}

// Objects of one class often follow each other, so the last answer is tried before the map. During
// the scan a class has to be described before an object can name it.
ClassLayout& Reader::LayoutOf(int32_t id) {
    if (m_lastLayout.second && m_lastLayout.first == id) return *m_lastLayout.second;
    auto known = m_layoutsById.find(id);
    if (known == m_layoutsById.end()) Fail("has an object of a class that it doesn't describe");
    m_lastLayout = *known;
    return *known->second;
}

void Reader::Define(int32_t id, size_t place, bool isInPlace) {
    if (m_isChecked || id <= 0) return;  // values have no identity
    // An object that stands inside a member or an element is used there already, so one reference
    // from elsewhere makes it shared. An object at the top level starts without a use.
    if (isInPlace)
        Use(id);
    else if (size_t(id) > m_end)
        Fail("has an object with an impossible number");
    if (size_t(id) >= m_places.size()) m_places.resize(std::max<size_t>(id + 1, m_places.size() * 2));
    if (size_t(id) >= m_uses.size()) m_uses.resize(m_places.size());
    // The first place under a number stays; a later object with the same number doesn't replace
    // it.
    if (!m_places[id]) m_places[id] = uint32_t(place);
}

// Counts only up to 2, which is enough to tell a single use from several. The bound is checked
// before the resize, so the table can't grow beyond what the stream's size allows.
void Reader::Use(int32_t id) {
    if (m_isChecked) return;
    // Every object takes some bytes, so a larger number is made up.
    if (id <= 0 || size_t(id) > m_end) Fail("refers to an impossible object");
    if (size_t(id) >= m_uses.size()) m_uses.resize(std::max<size_t>(id + 1, m_uses.size() * 2));
    if (m_uses[id] < 2) ++m_uses[id];
}

// Runs once, from the constructor. It walks the records at the top level up to the end mark, and
// what they contain through SkipDefinition, without creating a value.
void Reader::Scan() {
    if (Byte() != Header) Fail("has no header");
    m_root = Raw<int32_t>();
    Raw<int32_t>();
    if (Raw<int32_t>() != 1 || Raw<int32_t>() != 0) Fail("has an unknown version");
    for (;;) {
        uint8_t kind = Byte();
        if (kind == MessageEnd) break;
        if (kind == LibraryName) {
            Raw<int32_t>();
            LengthPrefixed();
            continue;
        }
        SkipDefinition(kind, false, 0);
    }
    // From here on the end mark is the limit, since another stream may follow in the same bytes.
    m_end = m_place;
    // Makes both tables equally long, so that a number seen by either Use or Define can index both
    // without a further check. Numbers without an object keep place 0.
    m_uses.resize(std::max(m_places.size(), m_uses.size()));
    m_places.resize(m_uses.size());
    // Set last: from now on Define and Use do nothing, and ReadLayout looks up instead of storing.
    m_isChecked = true;
}

void Reader::SkipPrimitives(Primitive primitive, size_t count) {
    if (size_t size = SizeOf(primitive)) {
        // Divides instead of multiplying, so that a huge count can't overflow and pass the test.
        if (count > (m_end - m_place) / size) Fail("ends too early");
        m_place += count * size;
        return;
    }
    for (; count > 0; --count) {
        if (primitive == Primitive::Char) {
            // A Char is stored as UTF-8, and its first byte tells the length: 0xEA lies below
            // 0xF0, so 2 more bytes follow.
            uint8_t first = Byte();
            size_t more = first < 0xc0 ? 0 : first < 0xe0 ? 1 : first < 0xf0 ? 2 : 3;
            Need(more);
            m_place += more;
        } else {
            // Decimal and String are both stored as text with a length in front.
            LengthPrefixed();
        }
    }
}

// Moves past one value and, during the scan, checks it on the way. References are counted but not
// followed, so circles between objects can't trap it and the cost stays within the bytes passed.
void Reader::Skip(Slot slot, int depth) {
    if (slot.kind == BinaryKind::Primitive) return SkipPrimitives(slot.primitive, 1);
    uint8_t kind = Byte();
    // The description of a library may stand right in front of the value that needs it.
    while (kind == LibraryName) {
        Raw<int32_t>();
        LengthPrefixed();
        kind = Byte();
    }
    if (kind == Reference) return Use(Raw<int32_t>());
    if (kind == ObjectNull) return;
    if (kind == PrimitiveTyped) return SkipPrimitives(Primitive(Byte()), 1);
    SkipDefinition(kind, true, depth + 1);
}

// Expects that the kind has just been read. During the scan the object is noted before its
// contents are walked.
void Reader::SkipDefinition(uint8_t kind, bool isInPlace, int depth) {
    if (depth > MaxDepth) Fail("nests too deeply");
    // Steps back onto the kind byte, because Open reads it again when it jumps here.
    size_t place = m_place - 1;
    int32_t id = Raw<int32_t>();
    Define(id, place, isInPlace);
    switch (kind) {
        case ClassWithId:
            SkipMembers(LayoutOf(Raw<int32_t>()), depth);
            break;
        case SystemClassWithMembersAndTypes:
        case ClassWithMembersAndTypes:
            SkipMembers(ReadLayout(id, kind == SystemClassWithMembersAndTypes), depth);
            break;
        case ObjectString:
            LengthPrefixed();
            break;
        case BinaryArray: {
            uint8_t shape = Byte();
            // Only shapes 0 and 1 with a single dimension pass. Their header has no bounds and is
            // thus 1 + 4 bytes long, which Open relies on.
            if (shape > 1 || Raw<int32_t>() != 1) Fail("has an array of several dimensions");
            uint32_t count = Count();
            Slot slot = ReadKind();
            ReadDetails(slot);
            SkipElements(slot, count, depth);
            break;
        }
        case ArrayOfPrimitives: {
            uint32_t count = Count();
            SkipPrimitives(Primitive(Byte()), count);
            break;
        }
        case ArrayOfObjects:
        case ArrayOfStrings:
            // Strings in an array are full records or references too, so they go the same way as
            // objects.
            SkipElements({BinaryKind::Object}, Count(), depth);
            break;
        default:
            Fail("has an unknown kind of record");
    }
}

void Reader::SkipMembers(const ClassLayout& layout, int depth) {
    if (layout.size) {
        Need(layout.size);
        m_place += layout.size;
        return;
    }
    for (const auto& member : layout.members) Skip(member.slot, depth);
}

// One record can stand for a run of nulls. With 5 elements, a text, a run of 3 and another text
// take the count from 5 to 4, 1 and 0. A single ObjectNull goes through Skip and counts as one.
void Reader::SkipElements(Slot slot, uint32_t count, int depth) {
    if (slot.kind == BinaryKind::Primitive) return SkipPrimitives(slot.primitive, count);
    while (count > 0) {
        Need(1);
        uint32_t nulls = 0;
        if (m_data[m_place] == NullMultiple256) {
            ++m_place;
            nulls = Byte();
        } else if (m_data[m_place] == NullMultiple) {
            ++m_place;
            nulls = Count();
        } else {
            Skip(slot, depth);
            --count;
            continue;
        }
        // A run beyond the count would make the unsigned count wrap around.
        if (!nulls || nulls > count) Fail("has an impossible run of missing elements");
        count -= nulls;
    }
}

// Objects that many others refer to are read again for each unless they are shared. A stream made to grow without
// bounds that way ends here; real tables stay far below.
void Reader::Spend(size_t work) {
    m_work += work;
    // The limit grows with the stream: 1 MiB of data may cause up to 17 MiB of repeated work.
    if (m_work > m_end * 16 + (1 << 20)) Fail("repeats itself too often");
}

// Leaves m_place at the contents and tells the caller what they are. Numbers are left for the
// caller to read, while texts are taken at once. A null gives a node of kind None. Each Open needs
// its Close, or the same steps by hand as in Shared, because m_depth also counts followed
// references and so ends circles of values.
Node Reader::Open(Slot slot) {
    if (++m_depth > MaxDepth) Fail("nests too deeply");
    Node node;
    if (slot.kind == BinaryKind::Primitive) {
        node.kind = slot.primitive == Primitive::String ? Node::Text : Node::Value;
        node.element = slot;
        if (node.kind == Node::Text) node.text = LengthPrefixed();
        return node;
    }
    uint8_t kind = Byte();
    while (kind == LibraryName) {
        Raw<int32_t>();
        LengthPrefixed();
        kind = Byte();
    }
    if (kind == Reference) {
        int32_t id = Raw<int32_t>();
        // The scan has sized m_places for each number that is referred to, so the index holds.
        // Objects that come later in the stream are found as well, since their places are known by
        // now.
        if (!m_places[id]) Fail("refers to a missing object");
        // Where reading goes on after the referenced object. It stays 0 for a value that stands in
        // place.
        node.back = m_place;
        m_place = m_places[id];
        kind = Byte();
    }
    if (kind == ObjectNull) return node;
    if (kind == PrimitiveTyped) {
        node.kind = Node::Value;
        node.element = {BinaryKind::Primitive, Primitive(Byte())};
        return node;
    }
    node.id = Raw<int32_t>();
    switch (kind) {
        case ClassWithId:
            node.layout = &LayoutOf(Raw<int32_t>());
            break;
        case SystemClassWithMembersAndTypes:
        case ClassWithMembersAndTypes:
            node.layout = &ReadLayout(node.id, kind == SystemClassWithMembersAndTypes);
            break;
        case ObjectString:
            node.kind = Node::Text;
            node.text = LengthPrefixed();
            break;
        case BinaryArray:
            node.kind = Node::Array;
            m_place += 5;  // the shape, checked before
            node.count = Count();
            node.element = ReadKind();
            ReadDetails(node.element);
            break;
        case ArrayOfPrimitives:
            node.kind = Node::Array;
            node.count = Count();
            node.element = {BinaryKind::Primitive, Primitive(Byte())};
            break;
        case ArrayOfObjects:
        case ArrayOfStrings:
            node.kind = Node::Array;
            node.count = Count();
            break;
        default:
            Fail("has an unknown kind of record");
    }
    if (node.layout) node.kind = Node::Object;
    // Taken after the header and, for texts, after the text itself. Close therefore adds the size
    // of a text separately.
    node.start = m_place;
    return node;
}

// Contents that stand in place need no jump and no charge, since the stream passes them once. Only
// followed references count as repeated work, and only for what was really read: an object already
// known costs nothing.
void Reader::Close(const Node& node) {
    --m_depth;
    if (!node.back) return;
    if (node.kind != Node::None) Spend(node.text.size() + (m_place > node.start ? m_place - node.start : 0));
    m_place = node.back;
}

// Reads a whole number of any stored width and checks it against the range of the target. For a
// range of -128 to 127, -5 passes and 200 fails.
int64_t Reader::Integer(Slot slot, int64_t least, uint64_t most) {
    Node node = Open(slot);
    // An enum is stored as an object with a single number in it. Open has stopped right at that
    // member, so only the slot changes.
    if (node.kind == Node::Object && node.layout->members.size() == 1)
        slot = node.layout->members[0].slot;
    else if (node.kind == Node::Value)
        slot = node.element;
    else
        Fail("has something else where a number belongs");

    int64_t value = 0;
    switch (slot.kind == BinaryKind::Primitive ? slot.primitive : Primitive::None) {
        case Primitive::Boolean:
            value = Raw<uint8_t>() != 0;
            break;
        case Primitive::Byte:
            value = Raw<uint8_t>();
            break;
        case Primitive::SByte:
            value = Raw<int8_t>();
            break;
        case Primitive::Int16:
            value = Raw<int16_t>();
            break;
        case Primitive::UInt16:
            value = Raw<uint16_t>();
            break;
        case Primitive::Int32:
            value = Raw<int32_t>();
            break;
        case Primitive::UInt32:
            value = Raw<uint32_t>();
            break;
        case Primitive::TimeSpan:
        case Primitive::Int64:
            value = Raw<int64_t>();
            break;
        // The two upper bits tell the time zone.
        case Primitive::DateTime:
            value = Raw<int64_t>() & 0x3fffffffffffffff;
            break;
        case Primitive::UInt64: {
            // Compared as unsigned before the cast, because a value from 2^63 on turns negative as
            // int64_t. The caller gets the same bits back and has to cast them to its own type.
            uint64_t large = Raw<uint64_t>();
            if (large > most) Fail("has a number that is too large");
            Close(node);
            return int64_t(large);
        }
        default:
            Fail("has something else where a whole number belongs");
    }
    // Negative numbers skip the second test, where the cast would turn them into huge ones.
    if (value < least || (value > 0 && uint64_t(value) > most)) Fail("has a number that is too large");
    Close(node);
    return value;
}

double Reader::Real(Slot slot) {
    Node node = Open(slot);
    if (node.kind != Node::Value) Fail("has something else where a number belongs");
    double value;
    switch (node.element.primitive) {
        case Primitive::Single:
            value = Raw<float>();
            break;
        case Primitive::Double:
            value = Raw<double>();
            break;
        default:
            // Nothing of the number has been read yet, so Integer can open the same primitive slot
            // again at the same place. An unsigned number above the int64_t range fails there.
            value =
                double(Integer(node.element, std::numeric_limits<int64_t>::min(), std::numeric_limits<int64_t>::max()));
    }
    Close(node);
    return value;
}

// A null and an empty text look the same to the caller. The view stays valid after Close, as it
// points into the stream.
std::string_view Reader::Text(Slot slot) {
    Node node = Open(slot);
    if (node.kind != Node::Text && node.kind != Node::None) Fail("has something else where a text belongs");
    Close(node);
    return node.text;
}

SharedText Reader::Shared(Slot slot) {
    Node node = Open(slot);
    if (node.kind != Node::Text && node.kind != Node::None) Fail("has something else where a text belongs");
    // Goes back by hand instead of through Close, so that repeated references to one text aren't
    // charged as work: such a text is kept in m_texts and handed out again.
    if (node.back) m_place = node.back;
    --m_depth;
    if (node.text.empty() || !IsShared(node.id)) return SharedText(node.text);
    if (m_texts.empty()) m_texts.resize(m_uses.size());
    SharedText& text = m_texts[node.id];
    // An empty entry means not made yet. That is unambiguous, because empty texts have returned
    // above.
    if (text.empty()) text = node.text;
    return text;
}

// Fills a record from the members of an object. The name check and the search for fields happen
// once for each pair of layout and record; later objects follow the stored plan. Members that the
// record lacks are skipped, and fields that the stream lacks keep their value.
void Reader::ReadFields(const Node& node, const Record& record, void* value) {
    ClassLayout& layout = *node.layout;
    const ClassLayout::Plan* plan = nullptr;
    for (const auto& known : layout.plans)
        if (known->record == &record) plan = known.get();
    if (!plan) {
        if (!Fits(layout.name, record)) Fail(fmt::format("has {} where {} belongs", OwnName(layout.name), record.name));
        auto fresh = std::make_shared<ClassLayout::Plan>();
        fresh->record = &record;
        for (const auto& member : layout.members) {
            const Field* field = record.Find(member.name);
            fresh->steps.push_back(field ? ClassLayout::Plan::Step{field->type().read, field->offset}
                                         : ClassLayout::Plan::Step{});
        }
        // Reading a field may meet the same class and add another plan. The plan is held by a
        // shared_ptr, so this pointer stays good even if the list of plans grows.
        plan = layout.plans.emplace_back(std::move(fresh)).get();
    }
    const auto* member = layout.members.data();
    for (const auto& step : plan->steps) {
        if (step.read)
            step.read(*this, member->slot, static_cast<char*>(value) + step.offset);
        else
            Skip(member->slot, 0);
        ++member;
    }
}

// Returns null for a null. An object with several uses is created once and handed out each time,
// so its users share it as they did when it was stored; one with a single use isn't remembered.
std::shared_ptr<void> Reader::Object(Slot slot, const Record& record, std::shared_ptr<void> (*create)()) {
    Node node = Open(slot);
    std::shared_ptr<void> object;
    if (node.kind == Node::Object && IsShared(node.id)) {
        // Noted before its fields are read, so that an object may refer back to itself.
        auto& [known, knownRecord] = m_objects[node.id];
        if (!known) {
            known = object = create();
            knownRecord = &record;
            // May add further entries to m_objects, so known and knownRecord are set before and
            // not touched afterwards.
            ReadFields(node, record, object.get());
        } else {
            // The pointer has lost its type, so handing it out as another record would misread its
            // memory. This also refuses an object expected once as a base and once as the derived
            // record.
            if (knownRecord != &record) Fail("has one object in two places that expect different records");
            object = known;
            // A reference earlier in the stream has already read this object. Standing at its own
            // place now, the reader still has to pass its members to reach what comes next.
            if (!node.back) SkipMembers(*node.layout, 0);
        }
    } else if (node.kind == Node::Object) {
        object = create();
        ReadFields(node, record, object.get());
    } else if (node.kind != Node::None) {
        Fail(fmt::format("has something else where {} belongs", record.name));
    }
    Close(node);
    return object;
}

// Reads into storage that the caller owns. A null leaves the value as it was, and a shared object
// is read anew for each place.
void Reader::Value(Slot slot, const Record& record, void* value) {
    Node node = Open(slot);
    if (node.kind == Node::Object)
        ReadFields(node, record, value);
    else if (node.kind != Node::None)
        Fail(fmt::format("has something else where {} belongs", record.name));
    Close(node);
}

// Accepts a bare array or a .NET list object, which wraps its array in _items and gives the length
// in _size. The members may come in either order: the first walk notes where _items starts, and
// the array is opened afterwards.
Reader::List::List(Reader& reader, Slot slot) : m_reader(reader), m_list(reader.Open(slot)) {
    if (m_list.kind == Node::None) return;
    if (m_list.kind == Node::Array) {
        m_array = m_list;
        m_count = m_array.count;
    } else {
        if (m_list.kind != Node::Object) reader.Fail("has something else where a list belongs");
        size_t items = 0;
        Slot itemsSlot;
        for (const auto& member : m_list.layout->members) {
            if (member.name == "_size") {
                m_count = size_t(reader.Integer(member.slot, 0, std::numeric_limits<int>::max()));
                continue;
            }
            if (member.name == "_items") {
                items = reader.m_place;
                itemsSlot = member.slot;
            }
            reader.Skip(member.slot, 0);
        }
        // Place 0 is the header, so 0 can only mean that no _items member was met.
        if (!items) reader.Fail("has something else where a list belongs");
        m_end = reader.m_place;
        reader.m_place = items;
        m_array = reader.Open(itemsSlot);
        // The array may be longer than the list, as .NET keeps spare room: 5 entries in an array
        // of 8 read as 5. The opposite can't be read.
        if (m_count > m_array.count) reader.Fail("has a list that is longer than its elements");
    }
    // A run of nulls takes a few bytes but can claim a vast number of elements, so the count is
    // charged before the caller acts on it.
    reader.Spend(m_count);
}

// To be called before each element: true means that a value stands at m_place for the caller to
// read, false that the element is null and already dealt with.
bool Reader::List::Next() {
    if (m_array.element.kind == BinaryKind::Primitive) return true;
    if (m_nulls > 0) {
        --m_nulls;
        return false;
    }
    m_reader.Need(1);
    switch (m_reader.m_data[m_reader.m_place]) {
        case ObjectNull:
            ++m_reader.m_place;
            return false;
        case NullMultiple256:
            ++m_reader.m_place;
            // This call answers for the first null itself: a run of 3 returns false now and leaves
            // 2 for the next calls. The scan has refused runs of 0, which would wrap here.
            m_nulls = m_reader.Byte() - 1u;
            return false;
        case NullMultiple:
            ++m_reader.m_place;
            m_nulls = m_reader.Count() - 1;
            return false;
        default:
            return true;
    }
}

// Copies a byte array in one go. On false nothing has moved, so the caller can still read element
// by element.
bool Reader::List::TakeBytes(std::vector<uint8_t>& bytes) {
    if (m_array.element.kind != BinaryKind::Primitive || m_array.element.primitive != Primitive::Byte) return false;
    m_reader.Need(m_count);
    const uint8_t* first = m_reader.m_data + m_reader.m_place;
    bytes.assign(first, first + m_count);
    m_reader.m_place += m_count;
    return true;
}

// Undoes the Opens in reverse order. For a list object the array comes first, then the jump behind
// its last member. A bare array was opened once and is closed once.
void Reader::List::Close() {
    if (m_list.kind == Node::Object) {
        m_reader.Close(m_array);
        m_reader.m_place = m_end;
    }
    m_reader.Close(m_list);
}

// Finds the pairs among the members and hands each to add as two places with their slots. An empty
// dictionary has no KeyValuePairs and leaves the map untouched. HashSize is what tells a
// dictionary from other objects.
void Reader::Dictionary(Slot slot, void* map, void (*reserve)(void* map, size_t count),
                        void (*add)(Reader&, void* map, size_t keyPlace, Slot key, size_t valuePlace, Slot value)) {
    Node node = Open(slot);
    if (node.kind == Node::None) return Close(node);
    if (node.kind != Node::Object) Fail("has something else where a dictionary belongs");
    size_t pairs = 0;
    Slot pairsSlot;
    bool isDictionary = false;
    for (const auto& member : node.layout->members) {
        if (member.name == "HashSize") isDictionary = true;
        if (member.name == "KeyValuePairs") {
            pairs = m_place;
            pairsSlot = member.slot;
        }
        Skip(member.slot, 0);
    }
    if (!isDictionary) Fail("has something else where a dictionary belongs");
    size_t end = m_place;
    if (pairs) {
        m_place = pairs;
        Node array = Open(pairsSlot);
        if (array.kind != Node::Array && array.kind != Node::None) Fail("has a dictionary without pairs");
        // Charged before reserve, so that an inflated count fails before memory is claimed for it.
        Spend(array.count);
        reserve(map, array.count);
        for (uint32_t i = 0; i < array.count; ++i) {
            Node pair = Open(array.element);
            if (pair.kind != Node::Object || pair.layout->members.size() != 2) Fail("has a dictionary without pairs");
            const auto& members = pair.layout->members;
            bool isKeyFirst = members[0].name == "key";
            if (members[isKeyFirst ? 0 : 1].name != "key" || members[isKeyFirst ? 1 : 0].name != "value")
                Fail("has a dictionary without pairs");
            // Both members are passed over first to learn where they start, so add can read key
            // and value in the order it needs, whichever comes first in the stream.
            size_t first = m_place;
            Skip(members[0].slot, 0);
            size_t second = m_place;
            Skip(members[1].slot, 0);
            size_t pairEnd = m_place;
            if (isKeyFirst)
                add(*this, map, first, members[0].slot, second, members[1].slot);
            else
                add(*this, map, second, members[1].slot, first, members[0].slot);
            // Wherever add has left the reader, the next pair starts here.
            m_place = pairEnd;
            Close(pair);
        }
        Close(array);
    }
    m_place = end;
    Close(node);
}

// Reads one stream and cuts it off the front, so that the next call finds the one behind it. If
// reading throws, the span stays as it was, but fresh may be partly filled.
void ReadNext(std::span<const uint8_t>& stream, const Type& type, void* fresh) {
    Reader reader(stream);
    reader.Root(type, fresh);
    stream = stream.subspan(reader.Size());
}

// ---- Writing

Writer::Writer() = default;

// Good for one call, because the output is moved out at the end. The header names object 1 as the
// root, so the root has to be the first to take a number.
std::vector<uint8_t> Writer::Root(const Type& type, const void* value) {
    Raw(uint8_t(Header));
    Raw(int32_t(1));
    Raw(int32_t(-1));
    Raw(int32_t(1));
    Raw(int32_t(0));
    Raw(uint8_t(LibraryName));
    Raw(Library);
    LengthPrefixed("Game");
    size_t place = m_out.size();
    type.write(*this, value);
    // A record or container at the root has only queued itself and left a reference. Nothing needs
    // that reference, so it is cut off, and the queue writes the object in its place.
    if (m_out[place] == Reference) m_out.resize(place);  // the root itself follows
    while (!m_pending.empty()) {
        // Taken out as a copy before writing, since writing adds new entries to the queue.
        Pending next = m_pending.front();
        m_pending.pop_front();
        if (next.record)
            Record(next.id, *next.record, next.value);
        else if (next.isContent)
            Elements(next.id, *next.container, next.value);
        else if (next.container->key)
            Dictionary(next.id, *next.container, next.value);
        else
            List(next.id, *next.container, next.value);
    }
    Raw(uint8_t(MessageEnd));
    return std::move(m_out);
}

void Writer::LengthPrefixed(std::string_view text) {
    uint32_t length = uint32_t(text.size());
    // Reverses Reader::LengthPrefixed: 300 gives 0xAC, then 300 >> 7 = 2 gives 0x02. The cast to a
    // byte drops the higher bits.
    for (; length >= 0x80; length >>= 7) Raw(uint8_t(length | 0x80));
    Raw(uint8_t(length));
    m_out.insert(m_out.end(), text.begin(), text.end());
}

// Writes a text in full once and refers to it by number afterwards. Both forms start with a kind
// and a number, so they share the two lines in the middle.
void Writer::Text(std::string_view text) {
    auto [known, isNew] = m_texts.try_emplace(std::string(text));
    if (isNew) known->second = NextId();
    Raw(uint8_t(isNew ? ObjectString : Reference));
    Raw(known->second);
    if (isNew) LengthPrefixed(text);
}

// Has to put out exactly what Reader::ReadDetails takes in, kind by kind.
void Writer::Details(Slot slot, const std::string& type) {
    switch (slot.kind) {
        case BinaryKind::Primitive:
        case BinaryKind::PrimitiveArray:
            Raw(slot.primitive);
            break;
        case BinaryKind::SystemClass:
            LengthPrefixed(type);
            break;
        case BinaryKind::Class:
            LengthPrefixed(type);
            Raw(Library);
            break;
        default:
            break;
    }
}

// Starts an object; the caller must write the values of the members right behind it. The first
// object of a class carries the full description, and later ones name that object's number
// instead.
void Writer::ClassStart(int32_t id, const std::string& name, bool isSystem, const std::vector<Member>& members) {
    // An empty dictionary has fewer members than others of its class.
    auto [known, isNew] = m_classes.try_emplace(name + char('0' + members.size() % 64), id);
    // The count of members is part of the key, so a dictionary of 3 members and one of 4 each get
    // their own description.
    if (!isNew) {
        Raw(uint8_t(ClassWithId));
        Raw(id);
        Raw(known->second);
        return;
    }
    Raw(uint8_t(isSystem ? SystemClassWithMembersAndTypes : ClassWithMembersAndTypes));
    Raw(id);
    LengthPrefixed(name);
    Raw(int32_t(members.size()));
    for (const Member& member : members) LengthPrefixed(member.name);
    for (const Member& member : members) Raw(member.slot.kind);
    for (const Member& member : members) Details(member.slot, member.type);
    if (!isSystem) Raw(Library);
}

void Writer::Enum(const Type& type, int32_t value) {
    // The same form that Reader::Integer takes apart: an object with one Int32 member. It takes a
    // number of its own although nothing refers to it.
    ClassStart(NextId(), type.name, false, {{"value__", {BinaryKind::Primitive, Primitive::Int32}, {}}});
    Raw(value);
}

// Objects at the same address become one object in the stream. Each is queued only once, so
// circles between them come to an end.
void Writer::Refer(const void* object, const Nrbf::Record& record) {
    if (auto [known, isNew] = m_shared.try_emplace(object); isNew) {
        Later(object, &record, nullptr, false);
        // Later has just drawn this number through NextId.
        known->second = m_lastId;
    } else {
        Raw(uint8_t(Reference));
        Raw(known->second);
    }
}

// Containers aren't tracked by address, so one that is met twice is written twice.
void Writer::Refer(const void* value, const Container& container) {
    Later(value, nullptr, &container, false);
}

void Writer::Later(const void* value, const Nrbf::Record* record, const Container* container, bool isContent) {
    // Only the address is queued, so the value has to stay alive and unchanged until Root has
    // returned.
    m_pending.push_back({NextId(), value, record, container, isContent});
    Raw(uint8_t(Reference));
    Raw(m_lastId);
}

void Writer::Record(int32_t id, const Nrbf::Record& record, const void* value) {
    if (auto known = m_records.find(&record); known != m_records.end()) {
        Raw(uint8_t(ClassWithId));
        Raw(id);
        Raw(known->second);
    } else {
        std::vector<Member> members;
        std::vector<const Nrbf::Record*> chain;
        // Puts bases in front, the order in which Fields writes the values.
        for (const Nrbf::Record* part = &record; part; part = part->base()) chain.insert(chain.begin(), part);
        for (const Nrbf::Record* part : chain) {
            for (const Field& field : part->fields) {
                // A field is hidden if a search for its name ends at another field, one of a
                // derived record. It then gets its owner's name in front, which Record::Find
                // understands.
                bool isHidden = record.Find(field.name) != &field;
                members.push_back({isHidden ? std::string(part->name) + "+" + field.name : field.name,
                                   field.type().slot, field.type().name});
            }
        }
        ClassStart(id, record.name, false, members);
        m_records.emplace(&record, id);
    }
    Fields(record, value);
}

void Writer::Fields(const Nrbf::Record& record, const void* value) {
    // The address isn't adjusted for the base, so a base's offsets have to hold from the start of
    // the whole object.
    if (const Nrbf::Record* base = record.base()) Fields(*base, value);
    for (const Field& field : record.fields) field.type().write(*this, static_cast<const char*>(value) + field.offset);
}

std::string ListName(const Type& element) {
    return "System.Collections.Generic.List`1[[" + element.name + "]]";
}

static std::string OfPair(const char* generic, const Type& key, const Type& value) {
    return fmt::format("System.Collections.Generic.{}`2[[{}],[{}]]", generic, key.name, value.name);
}

std::string DictionaryName(const Type& key, const Type& value) {
    return OfPair("Dictionary", key, value);
}

// Writes the list object only; its elements follow later as an array of their own. The default
// kind of _items, SystemClass, remains for elements that are themselves .NET types, such as nested
// lists.
void Writer::List(int32_t id, const Container& list, const void* value) {
    const Type& element = list.value();
    Slot items{BinaryKind::SystemClass};
    if (element.slot.kind == BinaryKind::Primitive) items = {BinaryKind::PrimitiveArray, element.slot.primitive};
    if (element.slot.kind == BinaryKind::String) items = {BinaryKind::StringArray};
    if (element.slot.kind == BinaryKind::Class) items = {BinaryKind::Class};
    Slot number{BinaryKind::Primitive, Primitive::Int32};
    ClassStart(id, ListName(element), true,
               {{"_items", items, element.name + "[]"}, {"_size", number, {}}, {"_version", number, {}}});
    // Queued as content, so that Root writes the elements and not the list object again. The
    // reference put out here is the value of _items, followed by _size and _version.
    Later(value, nullptr, &list, true);
    Raw(int32_t(list.count(value)));
    Raw(int32_t(0));
}

void Writer::Dictionary(int32_t id, const Container& dictionary, const void* value) {
    const Type &key = dictionary.key(), &entry = dictionary.value();
    size_t count = dictionary.count(value);
    Slot number{BinaryKind::Primitive, Primitive::Int32};
    std::string comparer = "System.Collections.Generic.GenericEqualityComparer`1[[" + key.name + "]]";
    std::vector<Member> members{
        {"Version", number, {}}, {"Comparer", {BinaryKind::SystemClass}, comparer}, {"HashSize", number, {}}};
    // An empty dictionary goes without its pairs, and Reader::Dictionary accepts that.
    if (count)
        members.push_back({"KeyValuePairs", {BinaryKind::SystemClass}, OfPair("KeyValuePair", key, entry) + "[]"});
    ClassStart(id, DictionaryName(key, entry), true, members);
    // The values follow the order of the members: Version, Comparer, HashSize. The comparer stands
    // in place and has no members.
    Raw(int32_t(count));
    ClassStart(NextId(), comparer, true, {});
    Raw(int32_t(count));
    if (count) Later(value, nullptr, &dictionary, true);
}

// Writes the array behind a list or dictionary. Numbers and strings have compact kinds of their
// own; everything else needs a BinaryArray that describes its elements.
void Writer::Elements(int32_t id, const Container& container, const void* value) {
    const Type& entry = container.value();
    Slot slot = container.key ? Slot{BinaryKind::SystemClass} : entry.slot;
    std::string name = container.key ? OfPair("KeyValuePair", container.key(), entry) : entry.name;
    bool isPlain = slot.kind == BinaryKind::Primitive || slot.kind == BinaryKind::String;
    Raw(uint8_t(!isPlain ? BinaryArray : slot.kind == BinaryKind::String ? ArrayOfStrings : ArrayOfPrimitives));
    Raw(id);
    if (!isPlain) {
        // Shape and number of dimensions, together the 5 bytes that Open steps over.
        Raw(uint8_t(0));
        Raw(int32_t(1));
    }
    Raw(int32_t(container.count(value)));
    if (!isPlain) Raw(slot.kind);
    // An array of numbers puts its type here without a kind in front, a BinaryArray puts both, and
    // an array of strings needs neither.
    if (slot.kind != BinaryKind::String) Details(slot, name);

    container.each(
        value, *this, container, [](Writer& writer, const Container& own, const void* key, const void* value) {
            // A key marks a dictionary: each entry becomes a pair object written in place, with
            // the key before the value. A list has no keys and writes bare elements.
            if (key) {
                const Type &keyType = own.key(), &valueType = own.value();
                writer.ClassStart(writer.NextId(), OfPair("KeyValuePair", keyType, valueType), true,
                                  {{"key", keyType.slot, keyType.name}, {"value", valueType.slot, valueType.name}});
                keyType.write(writer, key);
            }
            own.value().write(writer, value);
        });
}

}  // namespace Nrbf
