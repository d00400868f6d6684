/*
 * Checks how pictures are drawn from text, from the smallest part up. Formulas are filled with
 * values, lines of a sprite file are spread into sprites, families draw single pictures, and
 * DrawFolder turns a folder of all these into atlases. Much of it is about wrong input: each
 * mistake must end in an error that tells where it is.
 */
#include <gmock/gmock.h>

#include "drawing/draw_folder.h"
#include "drawing/families.h"
#include "drawing/sprite_file.h"
#include "platform/device/files.h"
#include "platform/ui/atlas.h"
#include "support/bench.h"

namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

TEST(Drawing, FormulasAreWorkedOut) {
    const PictureValues values = {{"w", "40"}, {"icon", ""}, {"color", "#FF0000"}};
    // With w = 40 the first gives 40/2 - 6 = 14 and -42/4 = -10.5. Subtraction goes from left to
    // right, so 40 - 10 - 5 is 25 and not 35. An empty icon counts as false, which leaves min(40,
    // 7). Light adds 0.2 * 255 = 51, hex 33, to green and blue, and 40/3 rounded down is 13, which
    // leaves 3 of 5.
    const std::pair<const char*, const char*> cases[] = {
        {"M${w/2 - 3*2} ${-(w + 2)/4}", "M14 -10.5"},
        {"${w - 10 - 5}", "25"},
        {"${if(icon, 1, min(w, 7))}", "7"},
        {"${light(color, 0.2)}", "#FF3333FF"},
        {"${mod(floor(w/3), 5)}", "3"},
    };
    for (auto [text, filled] : cases) EXPECT_EQ(FillFormulas(text, values), filled);
    for (const char* wrong : {"${h}", "${w +}", "${color * 2}", "${min(w)}", "${(w}", "${w", "${w w}"})
        EXPECT_THROW(FillFormulas(wrong, values), Error) << wrong;
}

TEST(Drawing, ALineMayStandForSeveralSprites) {
    // The range gives 08, 09 and 10 with their zeros kept, and the empty choice gives plain ok
    // beside ok_click: 3 + 2 = 5 sprites. A list of colours hands one to each sprite, and {} in
    // the text takes the sprite's own part of the range.
    std::vector<SpriteLine> sprites = ReadSpriteFile(
        "# digits\n\nnum{08..10} letters 40x52 text=\"No. {}\" color={red,#00FF00,blue} border=1,2,3,4\nok{,_click} "
        "button 9x9");
    ASSERT_EQ(sprites.size(), 5u);
    EXPECT_EQ(sprites[1].name, "num09");
    EXPECT_EQ(sprites[1].values, (PictureValues{{"text", "No. 09"}, {"color", "#00FF00"}}));
    EXPECT_EQ(sprites[1].border, (std::array{1, 2, 3, 4}));
    EXPECT_EQ(sprites[3].name, "ok");
    EXPECT_EQ(sprites[4].name, "ok_click");
    // Each stands on the second line, below a good one, so the error must begin with "2: ". The
    // first repeats the name above it; the last two have a list whose length doesn't fit the
    // number of sprites.
    for (const char* wrong : {"a plate 8x8", "b plate", "b plate 8", "b plate 8x8 red", "b plate 8x8 border=4",
                              "b{1,2} plate 8x8 color={red}", "b plate 8x8 color={red,blue}"})
        EXPECT_THAT([&] { ReadSpriteFile(std::string("a plate 8x8\n") + wrong); },
                    ThrowsMessage<Error>(testing::StartsWith("2: ")))
            << wrong;
}

TEST(Drawing, WhatCannotBeDrawnIsAnErrorAndNoEmptyPicture) {
    const struct {
        const char* family;
        PictureValues values;
        const char* error;
    } cases[] = {{"plait", {}, "there is no family plait"},
                 {"plate", {{"colour", "red"}}, "takes no value colour"},
                 {"plate", {{"color", "rde"}}, "no colour rde"},
                 {"button", {{"icon", "shoping_cart"}}, "there is no icon shoping_cart"},
                 {"sticker", {{"emoji", "🎁🎁"}}, "isn't one emoji"},
                 {"letters", {{"text", "\U00013000"}}, "no font has"}};
    for (const auto& wrong : cases)
        EXPECT_THAT([&] { Families().Draw(wrong.family, 64, 64, wrong.values); },
                    ThrowsMessage<Error>(HasSubstr(wrong.error)));
}

TEST(Drawing, AZeroIsATextToo) {
    for (const char* family : {"medal", "plate", "button"}) {
        auto draw = [&](const char* text) { return Families().Draw(family, 64, 64, {{"text", text}}).pixels; };
        // Compares with the picture of no text: a check that took 0 for nothing would make both
        // alike.
        EXPECT_NE(draw("0"), draw("")) << family;
    }
}

TEST(Drawing, AFolderBecomesAtlasesAndOnlyWhatChangedIsDrawnAgain) {
    Bench bench;
    std::string sources = bench.Folder().File("sources"), drawn = bench.Folder().File("drawn");
    auto write = [&](const std::string& file, const std::string& text) {
        ASSERT_TRUE(Files::Write(sources + "/shop/" + file, text));
    };
    Files::CreateFolder(sources + "/shop");
    write("half.svg", R"(<svg><values color=""/><rect width="${w}" height="${h/2}" fill="${color}"/></svg>)");
    // A family drawn through another: half.svg is reached only by way of flag.svg.
    write("flag.svg", R"(<svg><draw family="half" color="#FF000080"/></svg>)");
    write("market.sprites", "flag flag 8x6 border=1,2,3,0\nround ring 20x20");
    write("cart.sprites", "round ring 20x20");
    EXPECT_EQ(DrawFolder(sources, drawn), 3u);

    SpriteData flag = *Atlas::Load(drawn + "/shop/market.json")->Find("flag");
    // The second number of a border is the right side, the third the top.
    EXPECT_EQ(std::tuple(flag.width, flag.height, flag.borderRight, flag.borderTop), std::tuple(8, 6, 2, 3));
    Image sheet = Image::Load(drawn + "/shop/market.png");
    // Rows count from the bottom, so y + 5 is the top row of a sprite 6 high. The rectangle fills
    // the upper 3 rows and leaves row 0 clear. Packed, alpha is the highest byte and red the
    // lowest.
    EXPECT_EQ(PackColor(sheet.Get(flag.x, flag.y + 5)), 0x800000FFu);  // the upper half, as red as it was given
    EXPECT_EQ(sheet.Get(flag.x, flag.y).a, 0);

    EXPECT_EQ(DrawFolder(sources, drawn), 0u);
    // The change must be noticed through flag.svg, which itself stays as it was; the atlas of the
    // deleted list has to go too.
    write("half.svg", R"(<svg><values color=""/></svg>)");
    Files::Delete(sources + "/shop/cart.sprites");
    EXPECT_EQ(DrawFolder(sources, drawn), 2u);
    EXPECT_FALSE(Files::Exists(drawn + "/shop/cart.json"));

    write("half.svg", "<svg>\n<rect></svg>");
    // Twice, because a failed run must not count as done: the second has to fail the same way. The
    // message leads from the sprite's line through both families to the broken line.
    for (int run = 0; run < 2; ++run)
        EXPECT_THAT([&] { DrawFolder(sources, drawn); },
                    ThrowsMessage<Error>(HasSubstr("market.sprites:1: flag.svg: half.svg: line 2")));
}

}  // namespace
