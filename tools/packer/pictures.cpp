/*
 * Draws the flat pictures that go into a bundle: icons, backdrops, pages, speech balloons and
 * cloth patterns. Each maker takes the order's name apart by its beginning, its end and words
 * within it, then draws shapes on a canvas, fetches a sign, or builds a 3D scene and photographs
 * it. The result is added under the order's own full name. Clothes, faces and colours come from
 * dice that start from a name, so the sequence of throws is part of how a picture looks.
 */
#include "draw_popups/canvas.h"
#include "packer/clothes.h"
#include "packer/dice.h"
#include "packer/lettering.h"
#include "packer/palette.h"
#include "packer/photo.h"
#include "packer/places.h"
#include "packer/props.h"
#include "packer/signs.h"
#include "packer/solid.h"
#include "platform/device/text.h"

namespace {

// PNG keeps the alpha that stickers, cards and balloons need. JPEG, which some makers use for full
// scenes, has none.
void AddPicture(const AssetOrder& order, BundleWriter& bundle, const Image& picture) {
    bundle.Add("picture", order.name, picture.ToPng());
}

// Lays one picture over another. Half clear on solid gives alpha 1 and an even mix; half clear on
// empty gives alpha 0.5 and a weight of 1, so the hidden colour of an empty pixel never tints the
// result. Points outside the target are skipped, so x and y may be negative. Where the upper pixel
// is wholly clear nothing is written, which also keeps the division away from zero.
void Put(Image& on, const Image& picture, int x, int y) {
    for (int v = 0; v < picture.height; ++v)
        for (int u = 0; u < picture.width; ++u) {
            if (x + u < 0 || y + v < 0 || x + u >= on.width || y + v >= on.height) continue;
            Color above = picture.Get(u, v), below = on.Get(x + u, y + v);
            float alpha = above.a + below.a * (1 - above.a);
            if (above.a > 0) on.Set(x + u, y + v, Mix(below, above, above.a / alpha).WithAlpha(alpha));
        }
}

// "mode_team_jelly_cat" reads "Team Jelly Cat".
std::string Title(const std::string& name) {
    std::string title;
    for (std::string word : Text::Split(name, '_')) {
        word[0] = char(std::toupper(word[0]));
        title += (title.empty() ? "" : " ") + word;
    }
    return title;
}

std::string Without(std::string name, std::initializer_list<std::string_view> starts,
                    std::initializer_list<std::string_view> ends) {
    // Each start and each end is tried once, in the order of its list, on what the earlier ones
    // left. With "_bubble" before "_classic", "x_classic_bubble" becomes "x", but
    // "x_bubble_classic" only "x_bubble". An end that is the whole name stays, so the ends cannot
    // empty it.
    for (std::string_view start : starts)
        if (name.starts_with(start)) name = name.substr(start.size());
    for (std::string_view end : ends)
        if (name.ends_with(end) && name.size() > end.size()) name.resize(name.size() - end.size());
    return name;
}

// Everything that the sample world can dress a dancer in.
void Dress(GltfWriter& figure, FigureStyle& style, Dice& dice) {
    constexpr const char* bodies[] = {"m1", "f2", "m4", "f4"};
    // This replaces the whole style, so it has to come before the fields below are set.
    style = Figures::StyleOf(bodies[dice.Below(4)]);
    style.top = Palette::For(std::to_string(dice.Below(1000)));
    style.legs = Mix(Palette::For(std::to_string(dice.Below(1000))), Palette::INK, 0.4f);
    style.hair = Mix(Palette::For(std::to_string(dice.Below(1000))), Palette::INK, 0.45f);
    style.hairdo = FigureStyle::Hair(dice.Below(5));
    style.topCloth = FigureStyle::Cloth(dice.Below(5));
    // The dice are thrown here only for bodies that start with 'f'. Each throw shifts all that
    // follow, and Scene passes the same dice on to its next dancer, so a throw added or moved here
    // changes everybody after it.
    style.hasSkirt = style.body[0] == 'f' && dice.Chance(0.6f);
    style.isOpen = style.hasLongSleeves = dice.Chance(0.4f);
    style.face = Wardrobe::FacePicture(
        fmt::format("{}_face_0{}_{}", style.body, 1 + dice.Below(4), dice.Chance(0.5f) ? "smile_big" : "normal"));
    int skin = Figures::AddSkin(figure, style);
    for (int part = 0; part < 5; ++part) Figures::AddPart(figure, skin, style, Figures::PartKind(part));
}

// People dancing at a place.
Image Scene(const std::string& place, int width, int height, int dancers) {
    GltfWriter scene;
    Places::Build(place, scene);
    Dice dice(place);
    for (int i = 0; i < dancers; ++i) {
        GltfWriter figure;
        FigureStyle style;
        Dress(figure, style, dice);
        // Spreads the dancers evenly about the middle. Three of them stand at x -1.5, 0 and 1.5,
        // the outer two 0.75 further back and turned 9 degrees from straight, at 189 and 171.
        float x = (float(i) - float(dancers - 1) / 2) * 1.5f;
        AddDancer(scene, figure, style, i % 2 ? "Dance1" : "Dance2", dice.Between(0, 1), {x, 0, 0.5f * std::abs(x)},
                  180 - 6 * x);
    }
    Photo photo{width, height};
    // The eye stands on the negative z side and looks along positive z, where Places::Build has
    // the middle of its half circle.
    photo.eye = glm::vec3(0, 1.7f, -5.2f);
    photo.target = glm::vec3(0, 1.5f, 0);
    // Two points a side make 4 for each pixel instead of the usual 9, which counts at 1280 by 720.
    photo.fine = 2;
    return photo.Take(scene);
}

Image Portrait(const std::string& who, int size) {
    GltfWriter figure, scene;
    FigureStyle style;
    Dice dice(who);
    Dress(figure, style, dice);
    AddDancer(scene, figure, style, "Dance1", 0.1f, {0, 0, 0}, 195);
    Photo photo{size, size};
    // Eye and target follow the figure's height, which Dress has set by now, so that tall and
    // short bodies fill the frame alike.
    photo.eye = glm::vec3(0, 1.5f * style.height, -1.9f);
    photo.target = glm::vec3(0, 1.42f * style.height, 0);
    photo.fieldOfView = 42;
    return photo.Take(scene);
}

// A card in two shades with a rim.
Image Card(int width, int height, const Color& color, float round = 18) {
    Canvas canvas(width, height);
    glm::vec2 half(float(width) / 2, float(height) / 2);
    canvas.Fill(Shapes::Box({0, 0}, half, round), Palette::WHITE);
    // The inner box is smaller by 3 on every side and its corners are rounder by 3 less, which
    // keeps the white rim equally wide around the corners. The radius given must therefore be more
    // than 3.
    canvas.Fill(Shapes::Box({0, 0}, half - 3.f, round - 3), Mix(color, Palette::WHITE, 0.35f),
                Mix(color, Palette::INK, 0.3f));
    return canvas.Picture();
}

// Writes the text four times in ink, a little shifted each time, and then in white over them, so
// that an edge remains. The white has to come last. The centre counts in pixels of the picture,
// while a Canvas counts from its own middle.
void Label(Image& picture, const std::string& text, glm::vec2 center, float size, float width) {
    for (glm::vec2 shift : {glm::vec2(-1.5f, 0), glm::vec2(1.5f, 0), glm::vec2(0, 1.5f), glm::vec2(0, -2.5f)})
        WriteText(picture, text, center + shift, size, Palette::INK, width);
    WriteText(picture, text, center, size, Palette::WHITE, width);
}

}  // namespace

void Makers::ItemIcon(const AssetOrder& order, BundleWriter& bundle) {
    GltfWriter model;
    Photo photo{116, 116};
    if (Wardrobe::Has(order)) {
        GltfWriter figure;
        FigureStyle style = Wardrobe::Dress(order, figure, true);
        // A model whose first surface has no bone influences cannot be posed and is photographed
        // as it is. Anything else goes through AddDancer; sets are shown dancing, single pieces
        // standing.
        if (figure.Surfaces()[0].influences.empty())
            model = std::move(figure);
        else
            AddDancer(model, figure, style, order.name.find("set_") == order.name.npos ? "Stand1" : "Dance1", 0.1f,
                      {0, 0, 0}, 0);
    } else if (order.name.starts_with("acc_")) {
        Props::Make(order).AddTo(model, order.name);
    } else {
        return AddPicture(order, bundle, Sticker(Signs::Draw(order.name)));
    }
    Image icon(128, 128);
    // 116 pixels at offset 6 leave 6 free on every side of 128, which gives Sticker room for its
    // rim and shadow.
    Put(icon, photo.Take(model), 6, 6);
    AddPicture(order, bundle, Sticker(icon));
}

void Makers::PlaceIcon(const AssetOrder& order, BundleWriter& bundle) {
    // The size has to be read from the full name, before Without takes the ending off.
    bool isSmall = order.name.ends_with("_sicon");
    std::string name = Without(order.name, {"mode_"}, {"_licon", "_sicon", "_ricon", "_large"});
    bool isBubble = name.find("_bubble") != name.npos, isClassic = name.find("_classic") != name.npos;
    int width = isSmall ? 128 : 320, height = isSmall ? 128 : 200;
    Image icon;
    if (order.name.starts_with("mode_")) {
        // The flags above are read before this takes their words away.
        // "mode_quiz_zoo_bubble_licon" gives the name "quiz_zoo_bubble", sets isBubble and ends as
        // the mode "zoo", so variants of a mode share its colour and sign and differ by the small
        // badge. If a name has both words, the bubble is shown.
        std::string mode =
            Without(name, {"rotation_", "quiz_", "qve_"}, {"2", "_bubble", "_classic", "_beat", "_gold", "_world"});
        icon = Card(width, height, Palette::For(mode));
        Image sign = Sticker(Signs::Draw(mode));
        Put(icon, sign, (width - sign.width) / 2, isSmall ? 0 : 58);
        if (!isSmall) Label(icon, Title(mode), {float(width) / 2, 34}, 30, float(width) - 30);
        if (isBubble || isClassic)
            Put(icon, Sticker(Signs::Draw(isBubble ? "bubble" : "classic").Scaled(44, 44), 2), width - 50, height - 50);
    } else {
        icon = Card(width, height, Palette::WHITE);
        // Leaves 6 pixels of the card as a frame, so a large icon takes a photo of 308 by 188. The
        // photo's square corners still lie within the card's round ones: they are about 17 from
        // the centre of an arc whose radius is 18.
        Image photo = Scene(name, width - 12, height - 12, isSmall ? 0 : 2);
        Put(icon, photo, 6, 6);
    }
    AddPicture(order, bundle, icon);
}

void Makers::Backdrop(const AssetOrder& order, BundleWriter& bundle) {
    std::string name = Without(order.name, {"bg_"}, {"_classic", "_bubble"});
    // Modes without a place of their own take turns at the common ones.
    constexpr const char* common[] = {"plaza",        "rooftop", "theatre", "harbour",
                                      "night_market", "beach",   "space",   "garden"};
    // Places::Has also accepts a known word inside a longer name. For the rest, the dice start
    // from the name, so the choice hangs on it alone and not on which backdrops were made before.
    std::string place = Places::Has(name) ? name : common[Dice(name).Below(std::size(common))];
    Image picture = Scene(place, 1280, 720, 3);
    bundle.Add("picture", order.name, picture.ToJpeg(82));
}

// Large pictures. Their names tell what they are about.
void Makers::Page(const AssetOrder& order, BundleWriter& bundle) {
    // The first test that fits decides and returns, so the order of the tests matters: a name with
    // "season_" in front becomes a scene even if it ends with "_mask".
    const std::string& name = order.name;
    auto add = [&](const Image& picture) { AddPicture(order, bundle, picture); };
    // "snow_field" is put in front of the name so that the place is found by that word, while the
    // rest of the name still gives each season its own dice. A word that stands earlier in the
    // table of places, such as "beach", would win over it.
    if (name.ends_with("_background") || name.starts_with("season_")) {
        // As large as those that ship inside the program, whose place they take.
        Image picture = Scene(name == "login_background"     ? "plaza"
                              : name == "default_background" ? "rooftop"
                                                             : "snow_field " + name,
                              1280, 720, name == "default_background" ? 0 : 5);
        return bundle.Add("picture", name, picture.ToJpeg(85));
    }
    if (name.starts_with("chlg_dj")) {
        Image picture(512, 512);
        Put(picture, Portrait(name, 500), 6, 6);
        return add(Sticker(picture, 4));
    }
    if (name.ends_with("_mask")) {
        // White where the page shows through.
        Canvas canvas(512, 320);
        canvas.Fill(Shapes::Box({0, 0}, {250, 154}, 30), {1, 1, 1, 1});
        return add(canvas.Picture());
    }
    std::string sky = name.ends_with("sky")       ? "space"
                      : name.ends_with("meadow")  ? "garden"
                      : name.ends_with("harbour") ? "harbour"
                                                  : "";
    if (!sky.empty()) return bundle.Add("picture", name, Scene(sky, 640, 400, 0).ToJpeg(82));
    if (name.starts_with("result_score") || name.starts_with("result_base")) {
        Image picture = Card(640, 400, Palette::For(name), 40);
        Label(picture, Title(Without(name, {"result_"}, {})), {320, 350}, 44, 560);
        return add(picture);
    }
    int width = name.find("small") != name.npos ? 320 : 640, height = width * 5 / 8;
    std::string about = Without(name, {"help_", "fam_", "couple_", "profile_"}, {});
    Image picture = Card(width, height, Palette::For(about), 28);
    Image sign = Sticker(Signs::Draw(name.starts_with("notice") ? (name.ends_with('1')   ? "package"
                                                                   : name.ends_with('2') ? "ranking"
                                                                                         : "flowers")
                                                                : about));
    if (width > 400) sign = sign.Scaled(224, 224);
    // The sign sits below the middle to leave room for the title. On a page 400 high, a sign of
    // 224 covers rows 126 to 350, and the title is centred on row 68.
    Put(picture, sign, (width - sign.width) / 2, height / 2 - sign.height / 3);
    Label(picture, Title(about), {float(width) / 2, float(height) * 0.17f}, float(height) * 0.13f,
          float(width) * 0.85f);
    add(picture);
}

// Speech balloons in their three sizes: the number is how many letters they hold.
void Makers::Balloon(const AssetOrder& order, BundleWriter& bundle) {
    bool isNight = order.name.find("night") != order.name.npos, isHeart = order.name.find("heart") != order.name.npos;
    int height = order.name.ends_with("_10") ? 96 : order.name.ends_with("_20") ? 128 : 176;
    float half = float(height) / 2 - 14;
    Color color = isNight ? Palette::NIGHT : Palette::WHITE, edge = isHeart   ? Palette::ROSE
                                                                    : isNight ? Palette::GOLD
                                                                              : Palette::VIOLET;
    Canvas canvas(320, height);
    // Box and pointer are joined into one shape before filling, so the edge runs around both
    // without a seam between them. The pointer starts inside the box: at height 96 the box begins
    // at y -26, and the line goes from -22 to -36.
    auto shape =
        Shapes::Any({Shapes::Box({0, 8}, {148, half}, 24), Shapes::Lines({{-60, -half + 12}, {-84, -half - 2}}, 12)});
    canvas.Fill(shape, edge);
    // Shrinking the same shape by 4 leaves that much of the edge colour visible all around.
    canvas.Fill(Shapes::Grown(shape, -4), color);
    for (float x : {-128.f, 128.f})
        canvas.Fill(isHeart ? Shapes::Any({Shapes::Disc({x - 5, half - 8}, 6), Shapes::Disc({x + 5, half - 8}, 6),
                                           Shapes::Turned(Shapes::Box({x, half - 13}, {7, 7}, 1), {x, half - 13}, 45)})
                            : Shapes::Star({x, half - 10}, 9, 4, 5),
                    edge);
    AddPicture(order, bundle, canvas.Picture());
}

// Cloth and metal that items share.
void Makers::Pattern(const AssetOrder& order, BundleWriter& bundle) {
    Image picture(64, 64);
    auto is = [&](const char* word) { return order.name.find(word) != order.name.npos; };
    Color color = is("metal") ? Palette::SILVER : Palette::For(order.name);
    Canvas::Distance star = Shapes::Star({0, 0}, 11, 5, 5);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x) {
            // Counts from the middle of a 32 pixel cell, from -15.5 to 15.5. Two cells fit along
            // each side, so the picture repeats without a seam.
            glm::vec2 cell(float(x % 32) - 15.5f, float(y % 32) - 15.5f);
            // The sine has a period of 32 pixels, which also closes at the borders. For metal the
            // light runs from -0.05 to 0.45, and what falls below zero is mixed towards ink
            // further down.
            float light = is("metal")     ? 0.25f * std::sin(float(x + y) * 0.19635f) + 0.2f
                          : is("stripes") ? (y / 8 % 2 ? 0.6f : 0.f)
                          : is("stars")   ? (star(cell) < 0 ? 0.7f : 0.f)
                                          : (glm::length(cell) < 8 ? 0.7f : 0.f);
            picture.Set(x, y, light > 0 ? Mix(color, Palette::WHITE, light) : Mix(color, Palette::INK, -light));
        }
    AddPicture(order, bundle, picture);
}
