#include "figures/figure.h"
#include "packer/palette.h"
#include "packer/solid.h"
#include "platform/device/files.h"
#include "platform/scene/log.h"

// Writes the models that ship inside the program: a face for each body, and the delivery box.
namespace {

// The client puts it at this place of the head bone, turned like this; the parcel is to rest on the head from there.
std::vector<uint8_t> DeliveryBox() {
    constexpr glm::vec3 PLACE{-0.32f, 0, 0.05f}, TURN{0, -90, -180};
    constexpr Color CARDBOARD = Color::Hex(0xE0B07AFF);
    Solid parcel;
    parcel.Box({0, 0.53f, 0}, {0.36f, 0.27f, 0.3f}, CARDBOARD).Box({0, 0.53f, 0}, {0.07f, 0.28f, 0.31f}, Palette::RED);
    parcel.Box({0, 0.53f, 0}, {0.37f, 0.28f, 0.07f}, Palette::RED)
        .Box({-0.11f, 0.48f, 0.15f}, {0.09f, 0.07f, 0.01f}, Palette::WHITE);
    for (float side : {-1.f, 1.f}) parcel.Ball({side * 0.06f, 0.69f, 0}, {0.06f, 0.035f, 0.03f}, Palette::RED);
    GltfWriter model;
    glm::quat back = glm::inverse(FromEuler(TURN));
    model.AddMesh(model.AddNode("Parcel", -1, back * -PLACE, back), {parcel.SurfaceIn(model, "parcel")});
    return model.Write();
}

}  // namespace

int main(int count, char** values) {
    if (count != 2) {
        Log::Error("usage: builtin_models FOLDER");
        return 2;
    }
    std::string folder = values[1];
    bool isWritten = Files::Write(folder + "/SpecialModel/Delivery.glb", DeliveryBox());
    constexpr std::pair<const char*, const char*> FACES[] = {{"m1", "M"},  {"f2", "F2"}, {"m3", "M3"},
                                                             {"f3", "F3"}, {"m4", "M4"}, {"f4", "F4"}};
    for (auto [body, name] : FACES)
        isWritten &= Files::Write(fmt::format("{}/Face/{}Face.glb", folder, name),
                                  Figures::Part(Figures::StyleOf(body), Figures::PartKind::Face));
    return isWritten ? 0 : 1;
}
