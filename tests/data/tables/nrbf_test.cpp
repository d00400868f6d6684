/*
 * Checks the Nrbf reader and writer against .NET's binary serialization format. Streams are built
 * by hand with Bytes and ClassHead, read into records, and compared value by value; others are
 * written by Nrbf::Write and read back. The later tests feed it wrong types, cut and changed
 * bytes, and streams that unfold into far more than their size. ErrorOf turns a failed read into
 * its message, so a test can tell which check refused the stream.
 */
#include "data/tables/nrbf.h"

#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "avatar/model/figure_char.h"
#include "data/catalogue/item_records.h"
#include "social/social_records.h"

namespace {

// Writes a stream byte by byte as the format's description gives it, so that the reader is checked against the format
// and not against our own writer.
struct Bytes {
    std::vector<uint8_t> out;

    Bytes& B(std::initializer_list<int> bytes) {
        for (int byte : bytes) out.push_back(uint8_t(byte));
        return *this;
    }
    // Lowest byte first, as the format asks: 300 becomes 2C 01 00 00.
    Bytes& I(int32_t value) {
        for (int shift = 0; shift < 32; shift += 8) out.push_back(uint8_t(value >> shift));
        return *this;
    }
    // One length byte is enough for texts below 128 bytes. From there on the format continues the
    // length in a second byte, which this helper doesn't write.
    Bytes& S(std::string_view text) {
        out.push_back(uint8_t(text.size()));
        out.insert(out.end(), text.begin(), text.end());
        return *this;
    }
    // The header names object 1 as the root, so each stream must give its outermost object the id
    // 1.
    Bytes& Head() { return B({0}).I(1).I(-1).I(1).I(0); }
    // Library 2 is what the game's own classes refer to with the I(2) after their member types.
    Bytes& Library() { return B({12}).I(2).S("Lib"); }
};

// The numbers come from two lists of the format. The first five say what kind of member it is, and
// Int32 says which primitive. After the kinds a Primitive adds its type, a SystemClass its name,
// and a Class its name and library id.
constexpr int Primitive = 0, String = 1, SystemClass = 3, Class = 4, StringArray = 6, Int32 = 8;

// A class record with its members' names and kinds; what follows is added by the caller.
Bytes& ClassHead(Bytes& b, int kind, int id, std::string_view name, std::vector<std::string_view> members) {
    // Kind 4 is a system class and ends with its member types. Kind 5 is a class of a library,
    // whose id has to follow them.
    b.B({kind}).I(id).S(name).I(int(members.size()));
    for (auto member : members) b.S(member);
    return b;
}

Bytes ListOfTexts() {
    Bytes b;
    b.Head();
    ClassHead(b, 4, 1, "System.Collections.Generic.List`1[[System.String]]", {"_items", "_size", "_version"})
        .B({StringArray, Primitive, Primitive, Int32, Int32});
    // The array is object 2 and comes later, the size is 3 and the version 7. The size decides how
    // many of the eight places belong to the list.
    b.B({9}).I(2).I(3).I(7);
    // Eight places: the text "one" as object 3, a null, a reference back to object 3, and one
    // record that stands for five nulls.
    b.B({17}).I(2).I(8).B({6}).I(3).S("one").B({10}).B({9}).I(3).B({13, 5});  // the last five places are spare
    return b.B({11});
}

enum class Colour { Red, Blue };
[[maybe_unused]] const EnumInfo& EnumInfoOf(Colour) {
    static constexpr EnumInfo info{"Colour", {}};
    return info;
}

// Next can lead back to the same object, which lets a test build a ring.
struct Link {
    std::string Name;
    std::shared_ptr<Link> Next;
};
struct LinkHolder : Link {
    std::vector<std::shared_ptr<Link>> Links;
    OrderedMap<Colour, double> Weights;
    DateTime When;
    std::vector<uint64_t> Numbers;
    bool IsSet = false;
};
// The second argument names the base record, void where there is none, so the members of Link are
// stored for a LinkHolder too.
STORED(Link, void, Name, Next)
STORED(LinkHolder, Link, Links, Weights, When, Numbers, IsSet)

template <class T>
std::string ErrorOf(const std::vector<uint8_t>& bytes) {
    // Catches Nrbf::Error and nothing else. Another exception, such as a failed allocation, gets
    // through and fails the test.
    try {
        T value{};
        Nrbf::Read(bytes, value);
        return "none";
    } catch (const Nrbf::Error& error) {
        return error.what();
    }
}

}  // namespace

// The old content is replaced, the null becomes an empty text, and the reference gives "one" a
// second time.
TEST(Nrbf, ReadsAListWithRepeatedMissingAndSpareElements) {
    std::vector<std::string> texts{"old"};
    Nrbf::Read(ListOfTexts().out, texts);
    EXPECT_EQ(texts, (std::vector<std::string>{"one", "", "one"}));
}

// What the servers send: pairs and enumerations as values with negative numbers, texts and objects referred to before
// they come, members behind properties and of base classes, and one that the record doesn't have.
TEST(Nrbf, ReadsADictionaryOfRecordsAsTheServersWriteIt) {
    Bytes b;
    b.Head().Library();
    // Two members are numbers written in place, and two are references to objects 3 and 4, which
    // come further down.
    ClassHead(b, 4, 1, "System.Collections.Generic.Dictionary`2[[..]]",
              {"Version", "Comparer", "HashSize", "KeyValuePairs"})
        .B({Primitive, SystemClass, Primitive, SystemClass, Int32})
        .S("Comparer")
        .B({Int32})
        .S("Pair[]");
    b.I(2).B({9}).I(3).I(3).B({9}).I(4);
    ClassHead(b, 4, 3, "GenericEqualityComparer", {});
    // An array with one dimension and two places. The pairs follow in it directly and have
    // negative ids because they are values.
    b.B({7}).I(4).B({0}).I(1).I(2).B({SystemClass}).S("Pair");
    ClassHead(b, 4, -5, "Pair", {"key", "value"}).B({Primitive, Class, Int32}).S("Game.SetInfo").I(2);
    b.I(70).B({9}).I(6);
    // The second pair repeats the layout of object -5 instead of spelling it out: key 8, value in
    // object 8.
    b.B({1}).I(-7).I(-5).I(8).B({9}).I(8);
    // Type occurs twice, once in the record and once in its base, and the prefix "ItemInfo+" tells
    // them apart. "Later" is the member that the record doesn't know; its four bytes must still be
    // read over, or all that follows would shift.
    ClassHead(b, 5, 6, "Game.SetInfo",
              {"<Type>k__BackingField", "Later", "ItemInfo+<Type>k__BackingField", "ItemInfo+<ID>k__BackingField",
               "ItemInfo+m_path", "ABInfo"})
        .B({Class, Primitive, String, Primitive, String, Class})
        .S("SET_TYPE")
        .I(2)
        .B({Int32, Int32})
        .S("ABInfo")
        .I(2)
        .I(2);
    // An enumeration is written as a small class with one number, here 4.
    ClassHead(b, 5, -9, "SET_TYPE", {"value__"}).B({Primitive, Int32}).I(2).I(4);
    // The rest of the first row in the order of its members: 99 for "Later", the text "kind", the
    // id 70, and references to the path and the address that come after both rows.
    b.I(99).B({6}).I(10).S("kind").I(70).B({9}).I(11).B({9}).I(12);
    // The second row borrows both layouts, that of object 6 for itself and that of -9 for its
    // enumeration of 7. Its text is null, and it shares objects 11 and 12 with the first row.
    b.B({1}).I(8).I(6).B({1}).I(-13).I(-9).I(7).I(99).B({10}).I(8).B({9}).I(11).B({9}).I(12);
    b.B({6}).I(11).S("/path");
    ClassHead(b, 5, 12, "ABInfo", {"Version"}).B({Primitive, Int32}).I(2).I(5);
    b.B({11});

    OrderedMap<int, std::shared_ptr<SetInfo>> sets;
    Nrbf::Read(b.out, sets);
    ASSERT_EQ(sets.size(), 2u);
    const SetInfo& first = *sets.front().second;
    EXPECT_EQ(sets.front().first, 70);
    EXPECT_EQ(first.ID, 70);
    EXPECT_EQ(first.Type, SET_TYPE::HAIR_TOP_BOTTOM);
    EXPECT_EQ(first.ItemInfo::Type, "kind");
    EXPECT_EQ(first.m_path, "/path");
    EXPECT_EQ(sets.at(8)->Type, SET_TYPE::BOTTOM_SHOES);
    EXPECT_EQ(sets.at(8)->ItemInfo::Type, "");
    EXPECT_EQ(first.ABInfo->Version, 5);
    EXPECT_EQ(first.ABInfo, sets.at(8)->ABInfo) << "an object that two rows share stays one";
}

// A round trip through values that are easy to lose: text beyond ASCII, a ring, a null in a list,
// a text whose length of 300 needs two bytes, a map that isn't in key order, and the largest
// 64-bit number.
TEST(Nrbf, WritesWhatItReads) {
    LinkHolder holder;
    holder.Name = "긴 이름";
    holder.Next = std::make_shared<Link>(Link{"ring", nullptr});
    holder.Next->Next = holder.Next;
    holder.Links = {holder.Next, nullptr, std::make_shared<Link>(Link{std::string(300, 'x'), nullptr})};
    holder.Weights = {{Colour::Blue, 0.5}, {Colour::Red, -2}};
    holder.When = DateTime(2024, 2, 29, 12, 30);
    holder.Numbers = {0, std::numeric_limits<uint64_t>::max()};
    holder.IsSet = true;

    LinkHolder read;
    Nrbf::Read(Nrbf::Write(holder), read);
    EXPECT_EQ(read.Name, holder.Name);
    ASSERT_EQ(read.Links.size(), 3u);
    // Compares pointers: the object was stored once and referred to twice, and must come back as
    // one. The same holds for the ring below.
    EXPECT_EQ(read.Links[0], read.Next);
    EXPECT_EQ(read.Next->Next, read.Next);
    EXPECT_EQ(read.Links[1], nullptr);
    EXPECT_EQ(read.Links[2]->Name, holder.Links[2]->Name);
    EXPECT_EQ(read.Weights, holder.Weights);
    EXPECT_EQ(read.When, holder.When);
    EXPECT_EQ(read.Numbers, holder.Numbers);
    EXPECT_TRUE(read.IsSet);
    // Each ring keeps itself alive through its shared pointer and would leak if it weren't opened
    // here.
    read.Next->Next = holder.Next->Next = nullptr;
}

// ReadNext moves the span behind the graph it has read, so the next call starts at the following
// one. The second graph is an empty list and must clear the numbers of the first; after it the
// span is empty, and a further read throws.
TEST(Nrbf, ReadsSeveralGraphsFromOneStream) {
    std::vector<uint8_t> bytes = Nrbf::Write(std::vector<int>{1, 2});
    std::vector<uint8_t> second = Nrbf::Write(std::vector<int>{});
    bytes.insert(bytes.end(), second.begin(), second.end());
    std::span<const uint8_t> rest = bytes;
    std::vector<int> numbers;
    Nrbf::ReadNext(rest, numbers);
    EXPECT_EQ(numbers, (std::vector<int>{1, 2}));
    Nrbf::ReadNext(rest, numbers);
    EXPECT_TRUE(numbers.empty());
    EXPECT_TRUE(rest.empty());
    EXPECT_THROW(Nrbf::ReadNext(rest, numbers), Nrbf::Error);
}

TEST(Nrbf, RefusesWhatIsSomethingElse) {
    std::vector<uint8_t> texts = ListOfTexts().out;
    EXPECT_THAT(ErrorOf<std::vector<int>>(texts), testing::HasSubstr("where a number belongs"));
    EXPECT_THAT((ErrorOf<OrderedMap<int, int>>(texts)), testing::HasSubstr("where a dictionary belongs"));
    auto jewels = Nrbf::Write(std::vector<std::shared_ptr<ChallengeReward>>{std::make_shared<ChallengeReward>()});
    EXPECT_THAT(ErrorOf<std::vector<std::shared_ptr<Reward_Attendance>>>(jewels),
                testing::HasSubstr("has ChallengeReward where Reward_Attendance belongs"));
    // 256 is one more than a byte can hold, so it is refused and not cut to 0.
    EXPECT_THAT(ErrorOf<std::vector<uint8_t>>(Nrbf::Write(std::vector<int>{256})), testing::HasSubstr("too large"));

    // A derived record fits where its base is asked for, and nothing else.
    auto faces = Nrbf::Write(std::vector<std::shared_ptr<ABInfo_Face>>{std::make_shared<ABInfo_Face>("eye", 3, "/p")});
    std::vector<std::shared_ptr<ABInfo>> addresses;
    Nrbf::Read(faces, addresses);
    EXPECT_EQ(addresses.at(0)->AssetName, "eye");
    EXPECT_NE(ErrorOf<std::vector<std::shared_ptr<ABInfo_Notice>>>(faces), "none");
}

// Any damage ends in an error or in other values, never in a crash, and leaves the caller's value alone.
TEST(Nrbf, SurvivesEveryCutAndEveryChangedByte) {
    // The row appears under two keys and one text repeats, so the stream holds references and
    // nulls for the damage to hit.
    auto dj = std::make_shared<DJInfo>();
    dj->DJ_Name = "dj";
    dj->IntroArray = {"a", "b", "a"};
    dj->Costume = std::make_shared<FigureChar>();
    OrderedMap<int, std::shared_ptr<DJInfo>> table{{1, dj}, {2, dj}, {3, nullptr}};
    const std::vector<uint8_t> whole = Nrbf::Write(table);
    // Stops one short of the whole length. Even the longest cut lacks the end record and must
    // therefore throw, while key 7 shows that the caller's map wasn't touched.
    for (size_t length = 0; length < whole.size(); ++length) {
        std::vector<uint8_t> cut(whole.begin(), whole.begin() + length);
        OrderedMap<int, std::shared_ptr<DJInfo>> kept{{7, nullptr}};
        EXPECT_THROW(Nrbf::Read(cut, kept), Nrbf::Error) << length;
        EXPECT_TRUE(kept.contains(7));
    }
    for (size_t place = 0; place < whole.size(); ++place) {
        // The four patterns flip the lowest bit, all but the highest, the highest, and all eight.
        // That turns small numbers into neighbours, into large ones and into negative ones.
        for (int change : {0x01, 0x7f, 0x80, 0xff}) {
            std::vector<uint8_t> damaged = whole;
            damaged[place] = uint8_t(damaged[place] ^ change);
            // The text isn't looked at, because some changes still give a readable table. What
            // counts is that nothing but an Nrbf::Error is thrown.
            ErrorOf<OrderedMap<int, std::shared_ptr<DJInfo>>>(damaged);
        }
    }
}

// A few hundred bytes that ask for gigabytes.
TEST(Nrbf, BoundsWhatAStreamMayUnfoldInto) {
    Bytes nulls;
    // 32 bytes that announce an array of 2147483647 places and fill it with a single record of as
    // many nulls. The reader has to refuse before it makes room for them.
    nulls.Head().B({16}).I(1).I(0x7fffffff).B({14}).I(0x7fffffff).B({11});
    EXPECT_THAT(ErrorOf<std::vector<std::string>>(nulls.out), testing::HasSubstr("repeats itself"));

    Bytes doubling;  // each list holds the next one many times
    doubling.Head();
    // Three levels of 2000 references each are about 30,000 bytes, but unfolded into vectors they
    // would be 2000 * 2000 * 2000, or eight billion, texts.
    for (int id = 1; id <= 3; ++id) {
        doubling.B({16}).I(id).I(2000);
        for (int i = 0; i < 2000; ++i) doubling.B({9}).I(id + 1);
    }
    doubling.B({6}).I(4).S("end").B({11});
    EXPECT_THAT((ErrorOf<std::vector<std::vector<std::vector<std::string>>>>(doubling.out)),
                testing::HasSubstr("repeats itself"));

    Bytes deep;
    deep.Head();
    // Each object starts inside the member of the one before, 200 levels down, and none is
    // finished. The limit on depth must strike before the reader runs out of bytes or stack.
    for (int i = 0; i < 200; ++i) ClassHead(deep, 4, i + 1, "Link", {"Next"}).B({2});
    EXPECT_THAT(ErrorOf<Link>(deep.out), testing::HasSubstr("too deeply"));
}
