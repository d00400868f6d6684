#include "packer/clothes.h"

#include "figures/figure.h"
#include "packer/palette.h"
#include "packer/solid.h"
#include "platform/device/culture.h"

using Figures::PartKind;

namespace {

constexpr const char* BODIES[] = {"m1", "f2", "m3", "f3", "m4", "f4"};

// The words of "m1_tunic_03_yellow": a body, a place, a number, and whatever tells it from others of the number.
struct Name {
    std::string body = "m1", place;
    int number = 1;

    explicit Name(const std::string& name) {
        for (const std::string& word : Text::Split(name, '_')) {
            if (std::ranges::find(BODIES, word) != std::end(BODIES))
                body = word;
            else if (std::optional<int> digits = Culture::ParseInt(word))
                number = *digits;
            else if (word != "set" && place.empty())
                place = word;
        }
    }
};

std::optional<PartKind> PlaceOf(const std::string& word) {
    constexpr std::pair<const char*, PartKind> PLACES[] = {{"hair", PartKind::Hair},
                                                           {"face", PartKind::Face},
                                                           {"tunic", PartKind::Tunic},
                                                           {"pants", PartKind::Pants},
                                                           {"shoes", PartKind::Shoes}};
    for (const auto& [name, kind] : PLACES)
        if (word == name) return kind;
    return std::nullopt;
}

// The numbers mean the same on every body: 1 is plain, 4 is for parades.
FigureStyle StyleOf(const AssetOrder& order, const Name& name) {
    using Cloth = FigureStyle::Cloth;
    using Hair = FigureStyle::Hair;
    FigureStyle style = Figures::StyleOf(name.body);
    Color color = Palette::Of(order.Fact("color"), Palette::WHITE);
    bool isFemale = name.body.starts_with('f');
    int number = std::clamp(name.number, 1, 4) - 1;

    constexpr Hair HAIR[] = {Hair::Short, Hair::Swept, Hair::Long, Hair::Cap};
    style.hairdo = isFemale && number == 0 ? Hair::Ponytail : HAIR[number];
    constexpr uint32_t HAIR_COLORS[] = {0x6B4330FF, 0x3B4C8AFF, 0xB0584AFF, 0x8A6A3AFF};
    style.hair = Color::Hex(HAIR_COLORS[number]);

    constexpr Cloth TOPS[] = {Cloth::Plain, Cloth::Stripes, Cloth::Knit, Cloth::Plain};
    style.topCloth = TOPS[number];
    style.hasLongSleeves = number >= 2;
    style.isOpen = number == 3;
    style.top = color;

    style.legs = order.Fact("color").empty() ? Color::Hex(0x4A5578FF) : color;
    style.legsCloth = number == 2 ? Cloth::Stars : number == 3 ? Cloth::Stripes : Cloth::Plain;
    style.hasSkirt = isFemale && number == 1;
    style.isShort = !isFemale && number == 1;

    style.shoes = color;
    style.hasBoots = number == 2;
    return style;
}

void AddToHead(GltfWriter& model, int skin, const FigureStyle& style, const Solid& thing) {
    thing.AddTo(model, "head", skin, Figures::BoneNumber("Bip01 Head"), Figures::BonePlace(style, "Bip01 Head"));
}

// Costumes and the characters of the modes: a whole figure in its colours, with a head that tells who it is.
FigureStyle DressSet(const AssetOrder& order, GltfWriter& model, bool isForIcon) {
    Name name(order.name);
    FigureStyle style = Figures::StyleOf(name.body);
    const std::string& who = order.name;
    auto is = [&](const char* word) { return who.find(word) != who.npos; };
    Color color =
        Palette::Of(order.Fact("color"), Palette::For(name.place.empty() ? std::to_string(name.number) : name.place));
    bool isCostume = name.place.empty() || is("skating");
    style.top = style.legs = style.shoes = color;
    style.topCloth = FigureStyle::Cloth::Plain;
    style.hasLongSleeves = true;
    Solid head;
    Solid::Vec crown(0, 0.3f * style.height, 0);
    if (is("grave")) {
        Solid stone;
        stone.Box({0, 0.08f, 0}, {0.9f, 0.16f, 0.5f}, Palette::STONE);
        stone.Box({0, 0.5f, 0}, {0.66f, 0.8f, 0.2f}, Palette::STONE);
        stone.Tube({0, 0.9f, -0.1f}, {0, 0.9f, 0.1f}, 0.33f, Palette::STONE);
        stone.Box({0, 0.75f, 0.11f}, {0.08f, 0.4f, 0.03f}, Palette::INK)
            .Box({0, 0.82f, 0.11f}, {0.26f, 0.08f, 0.03f}, Palette::INK);
        stone.AddTo(model, "stone");
        return style;
    }
    if (is("bomb")) {
        Solid bomb;
        bomb.Ball({0, 0.45f, 0}, 0.42f, Palette::BLACK).Tube({0, 0.84f, 0}, {0, 0.95f, 0}, 0.1f, Palette::STONE);
        bomb.Tube({0, 0.93f, 0}, {0.12f, 1.08f, 0}, 0.025f, Palette::WOOD).Glow();
        bomb.Slab({0.14f, 1.12f, 0}, Outlines::Star(0.12f, 0.05f, 7), 0.04f, Palette::GOLD);
        bomb.AddTo(model, "bomb");
        return style;
    }
    if (is("skating")) {
        style.top = color = Color::Hex(0x8FD3F4FF);
        style.legs = Palette::WHITE;
        style.hasSkirt = name.body.starts_with('f');
        style.hasBoots = true;
        style.shoes = Palette::WHITE;
        head.Ring({0, 0.24f, -0.01f}, 0.155f, 0.03f, Palette::WHITE);
        head.Ball({0.15f, 0.14f, 0}, 0.05f, Palette::ROSE).Ball({-0.15f, 0.14f, 0}, 0.05f, Palette::ROSE);
    } else if (isCostume && name.number == 1) {
        // A uniform.
        style.top = Color::Hex(0x33416EFF);
        style.legs = Color::Hex(0x6B7699FF);
        style.shoes = Color::Hex(0x5A3B2EFF);
        style.isOpen = true;
        style.hasSkirt = name.body.starts_with('f');
        style.legsCloth = FigureStyle::Cloth::Stripes;
    } else if (isCostume) {
        // A bear.
        color = style.top = style.legs = style.shoes = Color::Hex(0xA9744AFF);
        head.Ball({0, 0.18f, -0.07f}, {0.18f, 0.19f, 0.14f}, color);
        for (float side : {-1.f, 1.f})
            head.Ball({side * 0.13f, 0.34f, 0}, 0.06f, color)
                .Ball({side * 0.13f, 0.34f, 0.045f}, 0.035f, Palette::SKIN);
    } else {
        // Those of the modes: tall, with horns, a crown or ice on their heads, and burning eyes.
        style.height *= is("zombie") ? 1 : 1.35f;
        style.width *= is("zombie") ? 1 : 1.25f;
        style.skin = is("zombie") ? Color::Hex(0x9CC38AFF) : Mix(color, Palette::WHITE, 0.4f);
        float size = style.height;
        head.Ball({0, 0.15f * size, 0}, {0.18f * size, 0.19f * size, 0.17f * size}, style.skin);
        for (float side : {-1.f, 1.f}) {
            if (!is("zombie"))
                head.Tube({side * 0.12f * size, 0.28f * size, 0}, {side * 0.24f * size, 0.48f * size, 0}, 0.05f * size,
                          0, Palette::GOLD);
            head.Glow().Ball({side * 0.07f * size, 0.18f * size, 0.15f * size}, 0.03f * size, Palette::RED).Glow(false);
        }
        head.Box({0, 0.07f * size, 0.16f * size}, {0.12f * size, 0.03f * size, 0.03f * size}, Palette::INK);
    }
    int skin = Figures::AddSkin(model, style);
    // Which places it covers: hair, face, top, legs, shoes.
    std::vector<std::string> covers = Text::Split(order.Fact("covers"), ',');
    covers.resize(5, "1");
    for (PartKind part : {PartKind::Tunic, PartKind::Pants, PartKind::Shoes})
        if (covers[size_t(part)] != "0") Figures::AddPart(model, skin, style, part);
    if (covers[0] != "0" || covers[1] != "0") AddToHead(model, skin, style, head);
    if (isForIcon && covers[1] == "0") Figures::AddPart(model, skin, style, PartKind::Face);
    if (isForIcon && covers[0] == "0") Figures::AddPart(model, skin, style, PartKind::Hair);
    return style;
}

}  // namespace

bool Wardrobe::Has(const AssetOrder& order) {
    Name name(order.name);
    return PlaceOf(name.place) || order.name.starts_with("set_") || order.name.find("_set_") != std::string::npos;
}

FigureStyle Wardrobe::Dress(const AssetOrder& order, GltfWriter& model, bool isForIcon) {
    Name name(order.name);
    std::optional<PartKind> place = PlaceOf(name.place);
    if (!place) return DressSet(order, model, isForIcon);
    FigureStyle style = StyleOf(order, name);
    int skin = Figures::AddSkin(model, style);
    if (*place == PartKind::Face) style.face = FacePicture(order.name);
    Figures::AddPart(model, skin, style, *place);
    if (isForIcon && *place == PartKind::Hair) Figures::AddPart(model, skin, style, PartKind::Face);
    return style;
}

void Makers::Clothes(const AssetOrder& order, BundleWriter& bundle) {
    GltfWriter model;
    Wardrobe::Dress(order, model);
    bundle.Add("model", order.name, model.Write());
}

void Makers::Face(const AssetOrder& order, BundleWriter& bundle) {
    bundle.Add("model", order.name, Figures::Part(Figures::StyleOf(order.name.substr(0, 2)), PartKind::Face));
}
