// Small files that would overrun memory or the stack, or never end.
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>
#include <ogg/ogg.h>
#include <zlib.h>

#include "platform/audio/audio_clip.h"
#include "platform/audio/sound_data.h"
#include "platform/bundle/bundle.h"
#include "platform/bundle/bundle_writer.h"
#include "platform/render/image.h"
#include "platform/scene/scene.h"
#include "platform/stage/animation_clip.h"
#include "platform/stage/animator.h"
#include "platform/stage/model.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "support/bench.h"

using testing::HasSubstr;

namespace {

using Bytes = std::vector<uint8_t>;

Bytes BytesOf(std::string_view text) {
    return {text.begin(), text.end()};
}

// The separator goes between repeats only, so a JSON list gets no trailing comma, and zero times
// gives an empty text.
std::string Repeated(const std::string& text, int times, const std::string& between = "") {
    std::string all;
    for (int i = 0; i < times; ++i) all += (i ? between : "") + text;
    return all;
}

// Gives the message of the exception that load throws. A load that succeeds gives a text of its
// own, so a test can ask for success too.
std::string FailureOf(const std::function<void()>& load) {
    try {
        load();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "it was taken";
}

std::string BigEndian(uint32_t value) {
    return {char(value >> 24), char(value >> 16), char(value >> 8), char(value)};
}

// The length counts the content alone, while the checksum covers the kind as well.
std::string PngChunk(const std::string& kind, const std::string& content) {
    Bytes body = BytesOf(kind + content);
    return BigEndian(uint32_t(content.size())) + kind + content +
           BigEndian(uint32_t(crc32_z(0, body.data(), body.size())));
}

// `rows` each begin with their filter's number.
Bytes Png(uint32_t width, uint32_t height, char bits, char colors, const Bytes& rows, const std::string& chunks = "") {
    // compressBound gives the most that compress may need. It sets size to the real length, and
    // the rest is cut off below.
    std::string packed(compressBound(rows.size()), 0);
    uLongf size = packed.size();
    compress(reinterpret_cast<Bytef*>(packed.data()), &size, rows.data(), rows.size());
    return BytesOf("\x89PNG\r\n\x1a\n" +
                   PngChunk("IHDR", BigEndian(width) + BigEndian(height) + std::string{bits, colors, 0, 0, 0}) +
                   chunks + PngChunk("IDAT", packed.substr(0, size)) + PngChunk("IEND", ""));
}

// A JPEG with bytes written over it, so far after the first marker of a kind.
Bytes ChangedJpeg(uint8_t marker, ptrdiff_t distance, const Bytes& bytes) {
    // A real picture is encoded first, so that all but the overwritten bytes is valid. The
    // distance counts from the marker's 0xFF, with two bytes of marker and two of length ahead of
    // the content.
    Bytes jpeg = Image(16, 16, {1, 0, 0, 1}).ToJpeg();
    std::ranges::copy(bytes, std::ranges::search(jpeg, Bytes{0xFF, marker}).begin() + distance);
    return jpeg;
}

class HostileFiles : public testing::Test {
protected:
    Bench bench{{.width = 64, .height = 64}};
};

}  // namespace

TEST(PngFiles, EveryKindOfColourComesAsFourBytes) {
    // Each row is the filter number 0 and then the samples. The one-bit pixel is the top bit of
    // 0x80. Of 16 bits one byte remains, so 1, 0 becomes 1. Palette index 1 picks "def" and the
    // alpha "y". A file without alpha gets 255.
    const std::tuple<const char*, Bytes, Bytes> cases[] = {
        {"grey of one bit", Png(1, 1, 1, 0, {0, 0x80}), {255, 255, 255, 255}},
        {"grey with alpha", Png(1, 1, 8, 4, {0, 7, 9}), {7, 7, 7, 9}},
        {"colours of 16 bits", Png(1, 1, 16, 2, {0, 1, 0, 2, 0, 3, 0}), {1, 2, 3, 255}},
        {"a palette with alpha", Png(1, 1, 8, 3, {0, 1}, PngChunk("PLTE", "abcdef") + PngChunk("tRNS", "xy")),
         BytesOf("defy")},
        {"a gamma, which changes nothing",
         Png(1, 1, 8, 2, {0, 50, 100, 150}, PngChunk("gAMA", BigEndian(100000))),
         {50, 100, 150, 255}},
    };
    for (const auto& [what, file, pixel] : cases) EXPECT_EQ(Image::Decode(file, what).pixels, pixel) << what;
}

TEST_F(HostileFiles, PicturesAreRefusedWithTheirReason) {
    Bytes cut = Image(64, 64, {1, 0, 0, 1}).ToJpeg();
    cut.resize(cut.size() - 20);
    // At distance 5 a Huffman segment has its 16 counts, and a frame header its height and width:
    // 0x3FFF is 16383, 0x4000 is 16384. The large PNG brings one row, a filter byte and 2,048
    // bytes of pixels, yet its header asks for about a gigabyte at four bytes a pixel.
    const std::pair<Bytes, const char*> cases[] = {
        {ChangedJpeg(0xC4, 5, Bytes(16, 255)), "Huffman"},
        {ChangedJpeg(0xC0, 5, {0x3F, 0xFF, 0x40, 0}), "16384 x 16383 pixels"},
        {cut, "Premature end"},
        {Png(16384, 16383, 1, 0, Bytes(2049)), "16384 x 16383 pixels"},
        {{}, "ends too early"},
    };
    for (const auto& [bytes, reason] : cases)
        EXPECT_THAT(FailureOf([&] { Image::Decode(bytes, "photo"); }), HasSubstr(reason));
}

TEST_F(HostileFiles, AnOggWhosePagesHoldNoSoundIsRefused) {
    std::vector<SoundData::Frame> noise(100'000);
    for (size_t i = 0; i < noise.size(); ++i) noise[i].left = int16_t(i * i * 7919);
    Bytes bytes = SoundWriter::ToVorbis(noise, 44100);
    for (size_t at = 0; at < bytes.size();) {
        // A page header is 27 bytes and a table whose length is in byte 26; the body is as long as
        // the table's entries together. The page points into bytes, so changing it changes the
        // file.
        ogg_page page{.header = &bytes[at], .header_len = 27 + bytes[at + 26]};
        page.body = page.header + page.header_len;
        for (long i = 27; i < page.header_len; ++i) page.body_len += page.header[i];
        // A packet that begins with an odd byte is no sound.
        if (ogg_page_granulepos(&page) != 0) std::fill_n(page.body, page.body_len, 9);
        // The checksum covers the body, so without a new one the page would be dropped as damaged
        // before its packets are looked at. The Vorbis header pages, at position 0, keep their
        // content.
        ogg_page_checksum_set(&page);
        at += size_t(page.header_len + page.body_len);
    }
    EXPECT_THAT(FailureOf([&] { AudioClip("hollow", bytes); }), HasSubstr("nothing in it can be decoded"));
}

TEST_F(HostileFiles, DeepJsonIsRefused) {
    std::string deep = std::string(200'000, '[') + std::string(200'000, ']');
    // The escaped quote in the name, like the one in the atlas's comment below, would mislead a
    // depth count that takes each quote for the start or end of a text.
    std::string model = R"({"asset": {"version": "2.0"}, "name": "\"", "extras": )" + deep + "}";
    std::string binary = std::string("glTF\2\0\0\0", 8);
    // These are the two lengths of a binary glTF: the whole file, with 12 bytes of header and 8 of
    // chunk header, and then the JSON. They are little-endian, hence the swap before BigEndian.
    for (uint32_t size : {uint32_t(model.size()) + 20, uint32_t(model.size())})
        binary += BigEndian(__builtin_bswap32(size));
    binary += "JSON" + model;
    auto texture = std::make_shared<Texture>(Image(4, 4));
    const std::function<void()> loads[] = {
        [&] { AnimationClip::FromJson(R"({"events": )" + deep + "}", "clip"); },
        [&] { AnimatorController::FromJson(R"({"parameters": )" + deep + "}", "controller"); },
        [&] { Model::Load(BytesOf(model), "model"); },
        [&] { Model::Load(BytesOf(binary), "binary model"); },
        [&] { Atlas::Parse(R"({/* " */ "sprites": )" + deep + "}", texture, "atlas"); },
    };
    for (const auto& load : loads) EXPECT_THAT(FailureOf(load), HasSubstr("nested too deeply"));

    // Brackets in a text are no nesting.
    auto clip = AnimationClip::FromJson(R"({"events": [[0, "Say", "\")" + deep + R"("]]})", "clip");
    EXPECT_EQ(clip->Events().size(), 1u);
}

TEST_F(HostileFiles, AModelCannotAskForMoreNumbersThanItBrings) {
    // The 480,000 letters A are Base64 for 360,000 zero bytes, just what 30,000 points of three
    // 4-byte floats need. The source text ties the accessor to those bytes or leaves them out, and
    // nodes is how often the one mesh is used.
    auto load = [](const std::string& source, int nodes) {
        // 30,000 points at the origin.
        std::string text =
            R"({"asset": {"version": "2.0"}, "meshes": [{"primitives": [{"attributes": {"POSITION": 0}}]}],
            "bufferViews": [{"buffer": 0, "byteLength": 360000}],
            "buffers": [{"byteLength": 360000, "uri": "data:application/octet-stream;base64,)" +
            std::string(480'000, 'A') + R"("}], "accessors": [{)" + source +
            R"("componentType": 5126, "count": 30000, "type": "VEC3"}], "nodes": [)" +
            Repeated(R"({"mesh": 0})", nodes, ",") + "]}";
        return FailureOf([&] { Model::Load(BytesOf(text), "model"); });
    };
    EXPECT_EQ(load(R"("bufferView": 0,)", 2), "it was taken");
    EXPECT_THAT(load("", 2), HasSubstr("no bytes behind them"));
    // Ten thousand nodes share the mesh, so a file of about 600 KB asks for 300 million points.
    EXPECT_THAT(load(R"("bufferView": 0,)", 10'000), HasSubstr("more numbers than any model"));
}

TEST_F(HostileFiles, AClipCannotAskForEndlessKeys) {
    // Only three keys are written; it is the size of the turn between them that asks for more.
    std::string text = R"({"smooth": true, "objects": {"Wheel": {"rotation": [[0, 0], [100, 1e9], [200, 0]]}}})";
    EXPECT_THAT(FailureOf([&] { AnimationClip::FromJson(text, "spin"); }), HasSubstr("more keys than any clip"));
}

TEST_F(HostileFiles, TemplatesThatIncludeEachOtherManyTimesOverAreRefused) {
    // Level n has (8^(n+1) - 1) / 7 objects: 4,681 at level 4, of which level 5 wants eight.
    constexpr int TOP = 20;
    BundleWriter writer("nest");
    for (int level = 0; level <= TOP; ++level) {
        // For level 0 this names a level-1 that does not exist, but there the child is repeated
        // zero times.
        std::string child = fmt::format(R"({{"template": "level{}"}})", level - 1);
        writer.Add("template", fmt::format("level{}", level),
                   R"({"name": "Level", "children": [)" + Repeated(child, level ? 8 : 0, ",") + "]}");
    }
    std::shared_ptr<Bundle> bundle = Bundle::FromMemory(writer.Finish(), 0);
    EXPECT_TRUE(bundle->Load<SceneObject>("level4"));

    bench.ExpectError("includes more than");
    // The refusal climbs: level 5 is too large, so level 6 finds no level5 and can't be used, and
    // so on up to level 20. In full, the top would have more than 10^18 objects.
    for (int level = 5; level < TOP; ++level) {
        bench.ExpectError(fmt::format("There is no template level{}", level));
        bench.ExpectError(fmt::format("the template level{} can't be used", level + 1));
    }
    EXPECT_FALSE(bundle->Load<SceneObject>(fmt::format("level{}", TOP)));
}

TEST_F(HostileFiles, NoSpeedKeepsAnAnimatorInItsFrame) {
    auto controller = [](const std::string& speed) {
        return AnimatorController::FromJson(R"({"layers": [{"states": [{"name": "Spin", "speed": )" + speed + "}]}]}",
                                            "wheel");
    };
    EXPECT_THAT(FailureOf([&] { controller("2147483648"); }), HasSubstr("has a speed of"));

    // The component's own speed may be anything.
    auto clips = std::make_shared<AnimatorOverride>(controller("1"));
    clips->SetClip("Spin", AnimationClip::FromJson(R"({"loop": true, "length": 1, "events": [[0.5, "Tick"]],
        "objects": {"": {"position": [[0, 0, 0, 0], [1, 0, 0, 1]]}}})",
                                                   "spin"));
    Animator& animator = Scene::Create("Wheel").Add<Animator>();
    // With root motion each turn of the clip adds its one unit of z to the object, so the position
    // tells how many turns were counted.
    animator.SetRootMotion(true);
    animator.SetController(clips);
    // At this speed a second holds over two billion turns of the one-second clip, each with its
    // Tick; the result shows only about a hundred.
    animator.SetSpeed(2147483648.f);
    bench.Step(2);
    EXPECT_NEAR(animator.Object().LocalPosition().z, 100, 1);  // a hundred turns of a unit each
}

TEST_F(HostileFiles, ATiledSpriteCannotAskForEndlessTiles) {
    auto texture = std::make_shared<Texture>(Image(4, 4));
    auto parse = [&](const std::string& padding) {
        return Atlas::Parse(
            R"({"sprites": {"tile": {"x": 0, "y": 0, "width": 2, "height": 2, "padding": )" + padding + "}}}", texture,
            "floor");
    };
    EXPECT_THAT(FailureOf([&] { parse("[-1000000, 0, -1000000, 0]"); }), HasSubstr("padding of -1000000"));

    Sprite& sprite = Scene::Create("Floor", Root::Create("UI Root", "LowerUI", 0).Object()).Add<Sprite>();
    sprite.SetAtlas(parse("[0, 0, 0, 0]"));
    sprite.SetSpriteName("tile");
    sprite.SetType(Sprite::Type::Tiled);
    // Tiles of 2 x 2 would need 500,000 * 500,000 pieces to fill this. The sprite must report that
    // during Step, and the picture is still drawn afterwards.
    sprite.SetSize(1'000'000, 1'000'000);
    bench.ExpectError("too large to be filled");
    bench.Step();
    bench.Picture();
}

TEST_F(HostileFiles, ALongTextIsWrappedIntoFullLines) {
    Label& label = Scene::Create("Chat", Root::Create("UI Root", "LowerUI", 0).Object()).Add<Label>();
    label.SetSize(200, 100);
    // A line break at the end opens no further line, and tags stay in the text.
    EXPECT_THAT(label.Wrap("a\n\n[b]b[/b]\n"), testing::ElementsAre("a", "", "[b]b[/b]"));
    EXPECT_THAT(label.Wrap("We dance every evening"), testing::ElementsAre("We dance every ", "evening"));

    // There is no space to break at, and each letter takes three bytes of UTF-8, 60,000 in all.
    std::string text = Repeated("ก", 20'000);
    std::vector<std::string> lines = label.Wrap(text);
    std::string full = lines[0];
    // The first line is really full if it fits alone and one more letter makes two lines.
    EXPECT_EQ(label.Wrap(full).size(), 1u);
    EXPECT_EQ(label.Wrap(full + "ก").size(), 2u);
    // The division drops the remainder, which is the shorter last line. The counts agree only if
    // no line before it was broken early.
    EXPECT_EQ(size_t(std::ranges::count(lines, full)), text.size() / full.size());
    EXPECT_EQ(fmt::format("{}", fmt::join(lines, "")), text);
}
