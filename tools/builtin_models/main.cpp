#include "figures/figure.h"
#include "packer/palette.h"
#include "packer/solid.h"
#include "platform/device/files.h"
#include "platform/scene/log.h"

// Writes the models that ship inside the program: a face for each body, the delivery box, and what a stage needs.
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

// An outline of radius and height, from the top down, turned around the y axis. A picture lies around it with its
// middle toward -z.
GltfWriter::Surface Turned(const std::vector<glm::vec2>& outline) {
    constexpr uint32_t SIDES = 32;
    GltfWriter::Surface surface;
    for (uint32_t row = 0; row < outline.size(); ++row) {
        for (uint32_t side = 0; side <= SIDES; ++side) {
            float u = float(side) / SIDES, angle = glm::radians(360 * (u - 0.5f));
            glm::vec3 outward{std::sin(angle), 0, -std::cos(angle)};
            surface.positions.push_back(outward * outline[row].x + glm::vec3(0, outline[row].y, 0));
            surface.normals.push_back(outward);
            surface.uvs.push_back({u, 1 - float(row) / float(outline.size() - 1)});
            if (row == 0 || side == 0) continue;
            uint32_t here = row * (SIDES + 1) + side, above = here - SIDES - 1;
            surface.corners.insert(surface.corners.end(), {above - 1, above, here, above - 1, here, here - 1});
        }
    }
    return surface;
}

// The client turns it by `turn`, and it is to stand upright then.
std::vector<uint8_t> SingleSurface(const std::string& name, GltfWriter::Surface surface, glm::vec3 turn = {0, 0, 0}) {
    glm::quat back = glm::inverse(FromEuler(turn));
    for (glm::vec3& point : surface.positions) point = back * point;
    for (glm::vec3& normal : surface.normals) normal = back * normal;
    GltfWriter model;
    surface.material = model.AddMaterial({name, "Unlit/Texture", {}, {}});
    model.AddMesh(model.AddNode(name, -1, glm::vec3(0)), {surface});
    return model.Write();
}

std::vector<uint8_t> Slime() {
    std::vector<glm::vec2> drop = {{0, 1.02f},     {0.06f, 0.94f}, {0.13f, 0.84f}, {0.25f, 0.74f},
                                   {0.37f, 0.64f}, {0.46f, 0.52f}, {0.51f, 0.39f}, {0.52f, 0.26f},
                                   {0.48f, 0.13f}, {0.39f, 0.04f}, {0.25f, 0}};
    return SingleSurface("slime", Turned(drop), {-90, 180, 0});
}

// The spotlight's cone. Its axis is z, so that x and y set its width.
std::vector<uint8_t> Beam() {
    std::vector<glm::vec2> outline;
    for (float part = 0; part <= 1; part += 0.125f)
        outline.push_back(glm::mix(glm::vec2(0.1f, 6), {0.95f, -0.1f}, part));
    return SingleSurface("beam", Turned(outline), {-90, 0, 0});
}

// It moves with the head, whoever wears it: all bodies have the same one.
std::vector<uint8_t> Bucket() {
    GltfWriter::Surface surface = Turned({{0, 0.44f},
                                          {0.22f, 0.43f},
                                          {0.232f, 0.35f},
                                          {0.244f, 0.27f},
                                          {0.256f, 0.19f},
                                          {0.268f, 0.11f},
                                          {0.28f, 0.03f},
                                          {0.292f, 0.01f}});
    GltfWriter model;
    FigureStyle style = Figures::StyleOf("m1");
    int skin = Figures::AddSkin(model, style);
    // A body looks the other way.
    glm::vec3 turned{-1, 1, -1}, head = Figures::BonePlace(style, "Bip01 Head");
    for (glm::vec3& point : surface.positions) point = point * turned + head;
    for (glm::vec3& normal : surface.normals) normal *= turned;
    surface.influences.assign(surface.positions.size(), {.bones = {uint16_t(Figures::BoneNumber("Bip01 Head"))}});
    surface.material = model.AddMaterial({"bucket", "Unlit/Texture", {}, {}});
    model.AddMesh(model.AddNode("bucket", -1, glm::vec3(0)), {surface}, skin);
    return model.Write();
}

// Around the hand that holds it. The client turns it, a little to either side.
std::vector<uint8_t> Bomb() {
    constexpr float RADIUS = 0.17f;
    constexpr int ROWS = 14;
    std::vector<glm::vec2> outline = {{0, RADIUS + 0.05f}, {0.05f, RADIUS + 0.05f}, {0.05f, RADIUS - 0.01f}};
    for (int row = 2; row <= ROWS; ++row) {
        float angle = glm::radians(180.f * float(row) / ROWS);
        outline.push_back({RADIUS * std::sin(angle), RADIUS * std::cos(angle)});
    }
    return SingleSurface("bomb", Turned(outline), {-90, 180, 0});
}

// One unit wide, flat on the floor.
std::vector<uint8_t> Disc() {
    GltfWriter::Surface square;
    square.uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    for (glm::vec2 uv : square.uvs) square.positions.push_back({uv.x - 0.5f, 0, uv.y - 0.5f});
    square.normals.assign(4, {0, 1, 0});
    square.corners = {0, 1, 2, 0, 2, 3};
    return SingleSurface("disc", square);
}

}  // namespace

int main(int count, char** values) {
    if (count != 2) {
        Log::Error("usage: builtin_models FOLDER");
        return 2;
    }
    std::string folder = values[1];
    bool isWritten = true;
    for (auto [name, make] : {std::pair("Delivery", &DeliveryBox), {"Slime", &Slime}, {"Beam", &Beam}, {"Disc", &Disc}, {"Bucket", &Bucket},
                              {"Bomb", &Bomb}})
        isWritten &= Files::Write(fmt::format("{}/SpecialModel/{}.glb", folder, name), make());
    constexpr std::pair<const char*, const char*> FACES[] = {{"m1", "M"},  {"f2", "F2"}, {"m3", "M3"},
                                                             {"f3", "F3"}, {"m4", "M4"}, {"f4", "F4"}};
    for (auto [body, name] : FACES)
        isWritten &= Files::Write(fmt::format("{}/Face/{}Face.glb", folder, name),
                                  Figures::Part(Figures::StyleOf(body), Figures::PartKind::Face));
    return isWritten ? 0 : 1;
}
