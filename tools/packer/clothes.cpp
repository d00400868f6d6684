/*
 * Turns the name of a garment, face or costume into a figure's style and a model. Name splits the
 * asset's name into body, place and number; EverydayStyle gives the body's basic look, and StyleOf
 * changes it by the number and the colour. Dress then adds a skin and the one part that the place
 * stands for, or leaves the whole to Costumes when the name holds no known place. Makers::Clothes
 * writes the result into a bundle.
 */
#include "packer/clothes.h"

#include "figures/figure.h"
#include "packer/costumes.h"
#include "packer/palette.h"
#include "packer/solid.h"
#include "platform/device/culture.h"

using Figures::PartKind;

namespace {

// The order matters: EverydayStyle uses a body's position here as its index into LOOKS, so both
// lists must grow together.
constexpr const char* BODIES[] = {"m1", "f2", "m3", "f3", "m4", "f4"};

// The words of "m1_tunic_03_yellow": a body, a place, a number, and in the icon of a dyed one its colour.
struct Name {
    // These defaults stand when the name has no such word. The body is therefore always one of
    // BODIES.
    std::string body = "m1", place;
    int number = 1;

    explicit Name(const std::string& name) {
        // "m1_tunic_03_yellow" gives body m1, place "tunic" and number 3; "yellow" is passed over
        // because the place is already taken. A later number would replace an earlier one, and
        // "set" never counts as a place.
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

// An empty result marks a costume or something that isn't clothing; Has and Dress both decide by
// it.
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

using Cloth = FigureStyle::Cloth;
using Hair = FigureStyle::Hair;

// How each body looks in what everyone has.
FigureStyle EverydayStyle(const std::string& body) {
    struct Everyday {
        Hair hairdo;
        uint32_t hair, top, legs, shoes;
    };
    constexpr Everyday LOOKS[] = {{Hair::Short, 0x6B4330FF, 0x5FB4E8FF, 0x3F4C7AFF, 0xE8505BFF},
                                  {Hair::Ponytail, 0x9A5638FF, 0xF79AB8FF, 0x5A74B8FF, 0xF7F5F0FF},
                                  {Hair::Short, 0xC98A4BFF, 0xF7C948FF, 0x4F86C8FF, 0x4FB477FF},
                                  {Hair::Bunches, 0xF0B860FF, 0x7FD8BEFF, 0xE87A9AFF, 0xF7C948FF},
                                  {Hair::Short, 0x3F3A5AFF, 0xEDEAF5FF, 0x44405AFF, 0x8B6CE0FF},
                                  {Hair::Ponytail, 0x55365AFF, 0xB79CF0FF, 0xE9E2D4FF, 0xE8505BFF}};
    // Name lets only listed bodies through, so the search always finds one: "f3" is at 3 and gets
    // the bunches.
    const Everyday& look = LOOKS[std::ranges::find(BODIES, body) - BODIES];
    FigureStyle style = Figures::StyleOf(body);
    style.hairdo = look.hairdo;
    style.hair = Color::Hex(look.hair);
    style.top = Color::Hex(look.top);
    style.legs = Color::Hex(look.legs);
    style.shoes = Color::Hex(look.shoes);
    style.topCloth = Cloth::Plain;
    style.legsCloth = Cloth::Plain;
    return style;
}

// The numbers mean the same on every body: 1 is plain, 4 is for parades.
FigureStyle StyleOf(const AssetOrder& order, const Name& name) {
    FigureStyle style = EverydayStyle(name.body);
    // Number 1 keeps the everyday look, and the order's colour isn't consulted.
    if (name.number <= 1) return style;
    struct Cut {
        Hair hairdo;
        uint32_t hair;
        Cloth top, legs, shoes;
        const char* topMaterial;
    };
    constexpr Cut CUTS[] = {{Hair::Swept, 0x5670C8FF, Cloth::Stripes, Cloth::Plain, Cloth::Plain, "top"},
                            {Hair::Long, 0xD8665AFF, Cloth::Knit, Cloth::Stars, Cloth::Plain, "sht_pullover_1"},
                            {Hair::Cap, 0xA87A42FF, Cloth::Plain, Cloth::Checks, Cloth::Stars, "shm_jacket_cloth"}};
    // Hair of the DJs, each in its own colour.
    constexpr Hair OTHER_HAIRDOS[] = {Hair::Bunches, Hair::Ponytail, Hair::Long, Hair::Swept, Hair::Short};
    // Numbers above 4 use the last cut, while name.number keeps the true one for the exceptions
    // below. Number 2 takes CUTS[0], and 4 or 7 takes CUTS[2].
    int number = std::min(name.number, 4);
    const Cut& cut = CUTS[number - 2];
    style.hairdo = cut.hairdo;
    style.hair = Color::Hex(cut.hair);
    // From 5 on, hair walks through the other hairdos and starts over: 5 is Bunches, 9 is Short,
    // 10 is Bunches again.
    if (name.place == "hair" && name.number > 4) {
        style.hairdo = OTHER_HAIRDOS[size_t(name.number - 5) % std::size(OTHER_HAIRDOS)];
        style.hair = Palette::Of(order.Fact("color"), style.hair);
    }
    // One dye colours all the garments, because the order is for a single part and names one
    // colour.
    style.top = style.legs = style.shoes = style.headwear = Palette::Of(order.Fact("color"), Palette::WHITE);
    style.topCloth = cut.top;
    style.topMaterial = cut.topMaterial;
    style.hasLongSleeves = number >= 3;
    style.isOpen = number == 4;
    // Number 2 is the light outfit: a skirt on the f bodies and short legs on the m bodies.
    style.hasSkirt = number == 2 && name.body.starts_with('f');
    style.isShort = number == 2 && !style.hasSkirt;
    // Has to follow hasSkirt, which decides between dots and the cut's own cloth.
    style.legsCloth = style.hasSkirt ? Cloth::Dots : cut.legs;
    style.shoesCloth = cut.shoes;
    // The second test uses the uncapped number: 5 has boots, though it otherwise shares the cut of
    // 4, which has none.
    style.hasBoots = number == 3 || name.number == 5;
    return style;
}

}  // namespace

bool Wardrobe::Has(const AssetOrder& order) {
    Name name(order.name);
    // Sets have no place among PLACES, so they are known by "set_" at the start or "_set_" within.
    return PlaceOf(name.place) || order.name.starts_with("set_") || order.name.find("_set_") != std::string::npos;
}

FigureStyle Wardrobe::Dress(const AssetOrder& order, GltfWriter& model, bool isForIcon) {
    Name name(order.name);
    std::optional<PartKind> place = PlaceOf(name.place);
    // A costume builds on the body's everyday style, without the numbered cuts.
    if (!place) return Costumes::Dress(order, EverydayStyle(name.body), model, isForIcon);
    FigureStyle style = StyleOf(order, name);
    int skin = Figures::AddSkin(model, style);
    // The picture must be in the style before AddPart receives it, and is drawn only for faces.
    if (*place == PartKind::Face) style.face = FacePicture(order.name);
    Figures::AddPart(model, skin, style, *place);
    return style;
}

void Makers::Clothes(const AssetOrder& order, BundleWriter& bundle) {
    GltfWriter model;
    Wardrobe::Dress(order, model);
    bundle.Add("model", order.name, model.Write());
}

void Makers::Face(const AssetOrder& order, BundleWriter& bundle) {
    // The first two letters are the body: "m1" in "m1_face".
    bundle.Add("model", order.name, Figures::Part(Figures::StyleOf(order.name.substr(0, 2)), PartKind::Face));
}
