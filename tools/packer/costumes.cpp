/*
 * Dresses a figure in a whole set or turns it into a prop, going by words found in the order's
 * name. A grave, board or bomb is one solid on a bone of the skin. Otherwise a costume function
 * changes a copy of the figure's style and may build solids for the head and the right hand. Dress
 * then adds the skin, the body parts and those solids to the model, in that order, since parts and
 * solids need the skin's number. The caller gets back the everyday style, not the costume's.
 */
#include "packer/costumes.h"

#include "packer/clothes.h"
#include "packer/palette.h"
#include "packer/solid.h"
#include "platform/device/text.h"

using namespace Palette;
using Figures::PartKind;

namespace {

using Cloth = FigureStyle::Cloth;
using Hair = FigureStyle::Hair;

// What is on the head or in the right hand is counted from that bone.
struct Costume {
    FigureStyle style;
    Solid head, hand;
    std::string name;

    // An empty body counts as not female, so a costume that asks must do so before it clears the
    // body.
    bool IsFemale() const { return style.body.starts_with('f'); }
    // Call it before setting single colors, as it overwrites top, legs, shoes and headwear. Trim,
    // skin and hair stay as they were.
    void AllIn(const Color& color) {
        style.top = style.legs = style.shoes = style.headwear = color;
        style.hasLongSleeves = true;
    }
};

void Uniform(Costume& it) {
    it.AllIn(Color::Hex(0x3F4F86FF));
    it.style.legs = Color::Hex(it.IsFemale() ? 0xC84A5EFF : 0x6B7699FF);
    it.style.shoes = Color::Hex(0x6A4433FF);
    it.style.isOpen = true;
    it.style.hasSkirt = it.IsFemale();
    it.style.legsCloth = Cloth::Checks;
}

void Bear(Costume& it) {
    it.AllIn(Color::Hex(0xB57E52FF));
    it.style.trim = Color::Hex(0xF5DDBAFF);
    it.style.hairdo = Hair::Hood;
    it.style.isOpen = it.style.hasPaws = true;
    // Ears. The inner ball is thinner but sits 0.025 further forward, so its front is at 0.045
    // against the outer ball's 0.04, and the trim color shows.
    for (float side : {-1.f, 1.f})
        it.head.Ball({side * 0.15f, 0.36f, 0}, {0.07f, 0.07f, 0.04f}, it.style.top)
            .Ball({side * 0.15f, 0.36f, 0.025f}, {0.042f, 0.042f, 0.02f}, it.style.trim);
}

void Hoodie(Costume& it) {
    it.AllIn(Color::Hex(0x6FCB8BFF));
    it.style.hairdo = Hair::Hood;
    // Bulging eyes on top of the hood. Each smaller ball reaches further forward than the one
    // around it: 0.112, then 0.125, then 0.132.
    for (float side : {-1.f, 1.f})
        it.head.Ball({side * 0.1f, 0.385f, 0.05f}, 0.062f, it.style.top)
            .Ball({side * 0.1f, 0.39f, 0.085f}, 0.04f, WHITE)
            .Ball({side * 0.1f, 0.39f, 0.112f}, 0.02f, INK);
}

void Wizard(Costume& it) {
    it.AllIn(Color::Hex(0x5A4AB0FF));
    it.style.trim = GOLD;
    it.style.hairdo = Hair::Swept;
    it.style.hair = SILVER;
    it.style.hasSkirt = it.style.isLong = true;
    it.style.legsCloth = Cloth::Stars;
    // A wide brim with a gold band. The cone that follows starts inside the brim and ends in
    // radius 0, a point that leans a little to the side and back.
    it.head.Tube({0, 0.3f, 0}, {0, 0.315f, 0}, 0.31f, it.style.top, 20).Ring({0, 0.335f, 0}, 0.16f, 0.02f, GOLD);
    it.head.Tube({0, 0.31f, 0}, {0.04f, 0.66f, -0.04f}, 0.175f, 0, it.style.top);
}

// Without AllIn the shoes, the headwear and the sleeve length stay those of the wearer.
void Sailor(Costume& it) {
    it.style.top = Color::Hex(0x3F6FC0FF);
    it.style.topCloth = Cloth::Stripes;
    it.style.legs = WHITE;
    it.style.hasSkirt = it.IsFemale();
    it.style.isShort = true;
}

void Hiker(Costume& it) {
    it.style.legs = Color::Hex(0x8FA35EFF);
    it.style.shoes = WOOD;
    it.style.isShort = it.style.hasBoots = true;
}

// Worn while an avatar's own clothes are on their way.
void Courier(Costume& it) {
    it.AllIn(Color::Hex(0xF59A4AFF));
    it.style.shoes = BLACK;
    it.style.hairdo = Hair::Cap;
}

void Skater(Costume& it) {
    it.AllIn(Color::Hex(0x8FD3F4FF));
    it.style.legs = it.style.shoes = WHITE;
    it.style.hasSkirt = it.IsFemale();
    it.style.hasBoots = true;
    // Only the costume's copy smiles. Dress gives the style that it returns another face.
    it.style.face = Wardrobe::FacePicture(it.style.body + "_face_02_smile_normal");
    for (float side : {-1.f, 1.f}) it.head.Ball({side * 0.215f, 0.14f, 0}, 0.06f, ROSE);
}

// Its skin is its own, not that of a body type.
void Zombie(Costume& it) {
    it.AllIn(Color::Hex(0x6E6482FF));
    it.style.skin = Color::Hex(0x9CC38AFF);
    it.style.hair = NIGHT;
    it.style.topCloth = Cloth::Checks;
    it.style.body.clear();
}

void Monster(Costume& it) {
    // The color follows from the name alone, so a set that no other word matches still looks the
    // same each time it is packed.
    Color color = Palette::For(it.name);
    it.AllIn(color);
    it.style.skin = Mix(color, WHITE, 0.4f);
    it.style.trim = GOLD;
    it.style.hair = INK;
    it.style.hairdo = Hair::Hood;
    it.style.headSize = 1.3f;
    it.style.isOpen = it.style.hasBoots = it.style.hasPaws = true;
    it.style.body.clear();
    for (float side : {-1.f, 1.f})
        it.head.Tube({side * 0.16f, 0.4f, 0}, {side * 0.32f, 0.68f, 0}, 0.07f, 0, GOLD)
            .Box({side * 0.08f, 0.235f, 0.225f}, {0.1f, 0.022f, 0.02f}, INK, {0, side * 18, side * 22})
            .Tube({side * 0.035f, 0.09f, 0.21f}, {side * 0.04f, 0.14f, 0.23f}, 0.014f, 0, WHITE);
}

// Made of ice, with a hammer for its guests.
void Ruzizoz(Costume& it) {
    const Color ice = Color::Hex(0x5FB9E6FF);
    // Monster comes first, for the horns, hood and paws. AllIn then replaces the color taken from
    // the name, and the skin must be mixed again because Monster mixed it from that color. Horns
    // and trim stay gold.
    Monster(it);
    it.AllIn(ice);
    it.style.skin = Mix(ice, WHITE, 0.4f);
    it.hand.Tube({0, 0, -0.12f}, {0, 0, 0.5f}, 0.028f, WOOD).Box({0, 0, 0.52f}, {0.16f, 0.34f, 0.18f}, STONE);
    // Bands around both ends of the hammer's head. The head ends at 0.17 and a band spans 0.155 to
    // 0.205, so they overlap without a gap.
    for (float side : {-1.f, 1.f}) it.hand.Box({0, side * 0.18f, 0.52f}, {0.19f, 0.05f, 0.21f}, GOLD);
}

// Her crown and her staff are of ice.
void Queen(Costume& it) {
    const Color ice = Color::Hex(0x9FE0F7FF);
    it.AllIn(Color::Hex(0xC9ECFAFF));
    it.style.trim = it.style.hair = WHITE;
    it.style.skin = Color::Hex(0xDDEBFAFF);
    it.style.hairdo = Hair::Long;
    it.style.hasSkirt = it.style.isLong = it.style.hasBoots = true;
    it.style.legsCloth = Cloth::Stars;
    it.style.body.clear();
    it.head.Ring({0, 0.31f, 0}, 0.15f, 0.025f, ice);
    // Seven spikes spread evenly over a full turn of 6.2832. Spike 0 has angle 0, which is
    // straight ahead on z, and is 0.2 high where the others are 0.12.
    for (int spike = 0; spike < 7; ++spike) {
        float turn = float(spike) * 6.2832f / 7;
        glm::vec3 foot{0.15f * std::sin(turn), 0.32f, 0.15f * std::cos(turn)};
        // Only x and z are stretched, so the spikes lean outwards: a foot 0.15 from the middle
        // gets a tip at 0.1875.
        it.head.Tube(foot, foot * glm::vec3(1.25f, 1, 1.25f) + glm::vec3(0, spike ? 0.12f : 0.2f, 0), 0.03f, 0, ice);
    }
    it.hand.Tube({0, 0, -0.5f}, {0, 0, 0.7f}, 0.02f, SILVER).Ball({0, 0, 0.78f}, 0.09f, ice);
}

// By a word of the name; any other set is a monster.
constexpr std::pair<const char*, void (*)(Costume&)> COSTUMES[] = {
    {"set_01", Uniform}, {"set_02", Bear},     {"set_03", Hoodie},   {"set_04", Wizard},
    {"set_05", Sailor},  {"set_06", Hiker},    {"courier", Courier}, {"skating", Skater},
    {"zombie", Zombie},  {"ruzizoz", Ruzizoz}, {"queen", Queen},     {"", Monster}};

Solid GraveStone() {
    Solid stone;
    // The upright slab is 0.66 wide and ends at height 0.9. The tube below lies there along z with
    // radius 0.33, half that width, and so rounds off the top.
    stone.Box({0, 0.08f, 0}, {0.9f, 0.16f, 0.5f}, STONE).Box({0, 0.5f, 0}, {0.66f, 0.8f, 0.2f}, STONE);
    stone.Tube({0, 0.9f, -0.1f}, {0, 0.9f, 0.1f}, 0.33f, STONE);
    return stone.Box({0, 0.75f, 0.11f}, {0.08f, 0.4f, 0.03f}, INK).Box({0, 0.82f, 0.11f}, {0.26f, 0.08f, 0.03f}, INK);
}

// Whoever lies there climbs out of it: a grave in some modes, a zombie in others. A name hangs at the height of its
// head.
Solid ZombieBoard() {
    const Color green = Color::Hex(0x9CC38AFF), shirt = Color::Hex(0x6E6482FF);
    Solid board;
    board.Add(GraveStone(), {0, 0, -0.32f});
    board.Ball({0, 0, 0.1f}, {0.5f, 0.1f, 0.36f}, WOOD).Tube({0, 0, 0.06f}, {0, 0.46f, 0.1f}, 0.2f, 0.14f, shirt);
    board.Ball({0, 0.66f, 0.12f}, {0.23f, 0.22f, 0.21f}, green).Ball({0, 0.74f, 0.07f}, {0.24f, 0.17f, 0.21f}, NIGHT);
    board.Box({0.02f, 0.555f, 0.315f}, {0.13f, 0.025f, 0.03f}, INK, {0, 0, 8});
    for (float side : {-1.f, 1.f}) {
        board.Ball({side * 0.085f, 0.665f, 0.3f}, {0.052f, 0.058f, 0.035f}, WHITE);
        board.Ball({side * 0.08f, 0.66f, 0.335f}, 0.018f, INK);
        // One hand is raised above the other: side -1 gives a height of 0.49, side 1 gives 0.39.
        glm::vec3 hand{side * 0.22f, 0.44f - side * 0.05f, 0.56f};
        board.Tube({side * 0.16f, 0.38f, 0.1f}, hand, 0.07f, 0.05f, shirt).Ball(hand, {0.06f, 0.045f, 0.07f}, green);
        for (float finger : {-1.f, 0.f, 1.f})
            board.Tube(hand, hand + glm::vec3(finger * 0.05f, -0.05f, 0.11f), 0.018f, green);
    }
    return board;
}

// The ball's center is at 0.45 and its radius 0.42, so it clears the ground by 0.03. The star sits
// just beyond the end of the fuse.
Solid Bomb() {
    Solid bomb;
    bomb.Ball({0, 0.45f, 0}, 0.42f, BLACK).Tube({0, 0.84f, 0}, {0, 0.95f, 0}, 0.1f, STONE);
    bomb.Tube({0, 0.93f, 0}, {0.12f, 1.08f, 0}, 0.025f, WOOD).Glow();
    return bomb.Slab({0.14f, 1.12f, 0}, Outlines::Star(0.12f, 0.05f, 7), 0.04f, GOLD);
}

}  // namespace

FigureStyle Costumes::Dress(const AssetOrder& order, FigureStyle style, GltfWriter& model, bool isForIcon) {
    // A template knows its set as "made".
    std::string name = order.name == "made" ? order.path.substr(order.path.rfind('/') + 1) : order.name;
    // A word counts anywhere in the name, even inside a longer word.
    auto is = [&](const char* word) { return name.find(word) != name.npos; };
    // Props are looked for before costumes, so a name with both "zombie" and "board" gives the
    // board. Of the props, "bomb" wins over "board", and "board" over "grave".
    if (is("grave") || is("board") || is("bomb")) {
        // It may be worn too, and then stands where the avatar does.
        int skin = Figures::AddSkin(model, style);
        (is("bomb")    ? Bomb()
         : is("board") ? ZombieBoard()
                       : GraveStone())
            .AddTo(model, "whole", skin, Figures::BoneNumber("Bip01 Footsteps"));
        return style;
    }
    Costume costume{style, {}, {}, name};
    // The first match in the table wins. The empty word of the last entry is found in any name, so
    // find_if never returns the end; that entry must stay, and stay last.
    std::ranges::find_if(COSTUMES, [&](const auto& entry) { return is(entry.first); })->second(costume);
    // Set after the costume took its copy, so a face chosen there is kept. It is also built from
    // the body type that some costumes clear in theirs.
    style.face = Wardrobe::FacePicture(style.body + "_face_01");

    // The skin and the bone places come from the everyday style, so a costume's headSize has no
    // part in them.
    int skin = Figures::AddSkin(model, style);
    std::vector<std::string> covers = Text::Split(order.Fact("covers"), ',');  // in the order of the parts
    // Makes it exactly five flags, and missing ones count as covered: "1,0" becomes 1, 0, 1, 1, 1.
    // Only a plain "0" leaves a part uncovered.
    covers.resize(5, "1");
    // An uncovered part is left out of a model to be worn, but an icon shows it in the everyday
    // style.
    for (size_t part = 0; part < covers.size(); ++part)
        if (covers[part] != "0" || isForIcon)
            Figures::AddPart(model, skin, covers[part] != "0" ? costume.style : style, PartKind(part));
    if (!costume.head.IsEmpty())
        costume.head.AddTo(model, "head", skin, Figures::BoneNumber("Bip01 Head"),
                           Figures::BonePlace(style, "Bip01 Head"));
    if (!costume.hand.IsEmpty())
        costume.hand.AddTo(model, "hand", skin, Figures::BoneNumber("Bip01 R Hand"),
                           Figures::BonePlace(style, "Bip01 R Hand"));
    return style;
}
