/*
 * Takes photos of dressed dancers, as pictures of places and as portraits of one person. Both
 * paths put figures into a scene, aim a Photo at it and add the result to a bundle. A place can
 * get a margin with artwork laid over it, a portrait gets a sticker edge. Clothes that nobody
 * names are thrown by dice made from the name of the place or the person.
 */
#include "packer/artwork.h"
#include "packer/clothes.h"
#include "packer/collage.h"
#include "packer/dice.h"
#include "packer/palette.h"
#include "packer/photo.h"
#include "packer/places.h"
#include "platform/device/text.h"

namespace {

// Everything that the sample world can dress a dancer in.
void Dress(GltfWriter& figure, FigureStyle& style, Dice& dice) {
    constexpr const char* bodies[] = {"m1", "f2", "m4", "f4"};
    // The body comes first, as StyleOf replaces the whole style and would wipe out the colours set
    // below.
    style = Figures::StyleOf(bodies[dice.Below(4)]);
    style.top = Palette::For(std::to_string(dice.Below(1000)));
    style.legs = Mix(Palette::For(std::to_string(dice.Below(1000))), Palette::INK, 0.4f);
    style.hair = Mix(Palette::For(std::to_string(dice.Below(1000))), Palette::INK, 0.45f);
    style.hairdo = FigureStyle::Hair(dice.Below(5));
    style.headwear = style.top;
    style.topCloth = FigureStyle::Cloth(dice.Below(5));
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
        // Dancers stand 1.5 apart around the middle, the outer ones further from the camera and
        // turned. Three of them get x of -1.5, 0 and 1.5, z of 0.75, 0 and 0.75, and turns of 189,
        // 180 and 171.
        float x = (float(i) - float(dancers - 1) / 2) * 1.5f;
        glm::vec3 stand{x, 0, 0.5f * std::abs(x)};
        AddShadow(scene, stand + glm::vec3(0, 0.02f, 0));
        AddDancer(scene, figure, style, i % 2 ? "Dance1" : "Dance2", dice.Between(0, 1), stand, 180 - 6 * x);
    }
    Photo photo{width, height};
    photo.eye = glm::vec3(0, 1.7f, -5.2f);
    photo.target = glm::vec3(0, 1.5f, 0);
    photo.fine = 2;
    return photo.Take(scene);
}

// Somebody in these clothes, each with its colour ("f2_tunic_03=Red"), or in any.
Image Likeness(const std::string& who, const std::string& clothes, int size) {
    GltfWriter scene;
    FigureStyle style;
    // Reads the style at the time of the call, so the style of a piece must be set before its
    // figure is added.
    auto add = [&](const GltfWriter& figure) { AddDancer(scene, figure, style, "Dance1", 0.1f, {0, 0, 0}, 195); };
    for (const std::string& piece : Text::Split(clothes, ' ')) {
        if (piece.empty()) continue;
        size_t mark = piece.find('=');
        GltfWriter figure;
        style = Wardrobe::Dress({.name = piece.substr(0, mark), .facts = {{"color", piece.substr(mark + 1)}}}, figure);
        add(figure);
    }
    if (clothes.empty()) {
        GltfWriter figure;
        Dice dice(who);
        Dress(figure, style, dice);
        add(figure);
    }
    Photo photo{size, size};
    photo.eye = glm::vec3(0, 1.5f * style.height, -1.9f);
    photo.target = glm::vec3(0, 1.42f * style.height, 0);
    photo.fieldOfView = 42;
    return photo.Take(scene);
}

// A stage's icons are named after it, and must show the same things in the same places.
std::string PlaceOf(const AssetOrder& order) {
    if (std::string place = Artwork::Value(order, "place"); !place.empty()) return place;
    // An icon's name loses its last underscore and what follows, so stage_a_icon gives stage_a; a
    // name without an underscore is kept whole.
    return order.kind == "icon" ? order.name.substr(0, order.name.rfind('_')) : order.name;
}

}  // namespace

void Makers::Scenery(const AssetOrder& order, BundleWriter& bundle) {
    glm::ivec2 size = Artwork::Size(order);
    int margin = int(order.Number("art.margin")), dancers = int(order.Number("art.dancers"));
    Image picture = Scene(PlaceOf(order), size.x - 2 * margin, size.y - 2 * margin, dancers);
    if (order.Fact("family") != "photo") {
        // The photo was taken smaller by the margin on both sides, so it fits inside the frame,
        // and the artwork goes on last to lie over it.
        Image framed(size.x, size.y);
        Put(framed, picture, margin, margin);
        Put(framed, Artwork::Draw(order), 0, 0);
        picture = std::move(framed);
    }
    bundle.Add("picture", order.name, Artwork::FileOf(picture));
}

void Makers::Portrait(const AssetOrder& order, BundleWriter& bundle) {
    constexpr int MARGIN = 6;
    int size = Artwork::Size(order).x;
    Image picture(size, size);
    // A size of 128 gives a likeness of 116, with 6 pixels left on each side for the sticker step.
    Put(picture, Likeness(order.name, order.Fact("wears"), size - 2 * MARGIN), MARGIN, MARGIN);
    bundle.Add("picture", order.name, Sticker(picture, 4).ToPng());
}
