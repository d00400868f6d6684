#include "figures/figure.h"

#include <glm/gtc/constants.hpp>

#include "figures/gltf_writer.h"
#include "figures/skeleton.h"
#include "platform/render/image.h"

namespace {

int JointIndex(std::string_view name) {
    return Bones::Number(name);
}

glm::vec3 Scaled(const FigureStyle& style, const glm::vec3& place) {
    return Physique{style.height, style.width}.Scaled(place);
}

// The bones come first, so that their numbers in the file are those of the list of bones.
std::vector<int> AddSkeleton(GltfWriter& file, const FigureStyle& style) {
    std::vector<int> nodes;
    for (const Bones::Bone& bone : Bones::All())
        nodes.push_back(
            file.AddNode(bone.name, bone.parent, bone.LocalPlace({style.height, style.width}), bone.LocalTurn()));
    return nodes;
}

// A soft body: rings of points around an axis, each following one bone or two.
struct Ring {
    glm::vec3 center;
    glm::vec3 across, ahead;  // half its width and half its depth
    const char *bone, *other = nullptr;
    float share = 0;  // of the other bone
};

class BodyBuilder {
public:
    explicit BodyBuilder(const FigureStyle& style) : m_style(style) {}

    void Loft(const std::vector<Ring>& rings, int sides, GltfWriter::Surface& to) const {
        size_t first = to.positions.size();
        for (size_t r = 0; r < rings.size(); ++r) {
            const Ring& ring = rings[r];
            Geometry::Influence influence;
            influence.bones[0] = uint16_t(JointIndex(ring.bone));
            if (ring.other) influence.bones[1] = uint16_t(JointIndex(ring.other));
            influence.weights = {1 - ring.share, ring.share, 0, 0};
            for (int i = 0; i <= sides; ++i) {
                // The seam lies behind; pictures have their middle in front.
                float turn = float(i) / float(sides), angle = turn * glm::two_pi<float>();
                glm::vec3 out = ring.across * std::sin(angle) - ring.ahead * std::cos(angle);
                glm::vec3 normal = ring.across * (std::sin(angle) / Square(ring.across)) -
                                   ring.ahead * (std::cos(angle) / Square(ring.ahead));
                to.positions.push_back(Scaled(m_style, ring.center + out));
                to.normals.push_back(glm::normalize(normal));
                to.uvs.push_back({turn, float(r) / float(rings.size() - 1)});
                to.influences.push_back(influence);
            }
        }
        uint32_t row = uint32_t(sides) + 1;
        for (uint32_t r = 0; r + 1 < rings.size(); ++r)
            for (uint32_t i = 0; i < uint32_t(sides); ++i) {
                uint32_t a = uint32_t(first) + r * row + i;
                Triangle(to, a, a + row, a + row + 1);
                Triangle(to, a, a + row + 1, a + 1);
            }
    }

    // A ball or egg that follows one bone.
    void Ball(const glm::vec3& center, const glm::vec3& radius, const char* bone, int sides, int rows,
              GltfWriter::Surface& to, float from = 0, float until = 1) const {
        std::vector<Ring> rings;
        for (int i = 0; i <= rows; ++i) {
            float angle = (from + (until - from) * float(i) / float(rows)) * glm::pi<float>();
            float size = std::max(std::sin(angle), 0.02f);
            rings.push_back({center - glm::vec3(0, radius.y * std::cos(angle), 0),
                             {radius.x * size, 0, 0},
                             {0, 0, radius.z * size},
                             bone});
        }
        size_t first = to.positions.size();
        Loft(rings, sides, to);
        for (size_t i = first; i < to.positions.size(); ++i)
            to.normals[i] = glm::normalize((to.positions[i] - Scaled(m_style, center)) / (radius * radius));
    }

private:
    static float Square(const glm::vec3& v) { return glm::dot(v, v); }

    // The corner order that shows its front where the normals point.
    static void Triangle(GltfWriter::Surface& to, uint32_t a, uint32_t b, uint32_t c) {
        glm::vec3 face = glm::cross(to.positions[b] - to.positions[a], to.positions[c] - to.positions[a]);
        if (glm::dot(face, to.normals[a] + to.normals[b] + to.normals[c]) < 0) std::swap(b, c);
        to.corners.insert(to.corners.end(), {a, b, c});
    }

    const FigureStyle& m_style;
};

constexpr glm::vec3 X(float size) {
    return {size, 0, 0};
}
constexpr glm::vec3 Y(float size) {
    return {0, size, 0};
}
constexpr glm::vec3 Z(float size) {
    return {0, 0, size};
}

using Cloth = FigureStyle::Cloth;

std::vector<uint8_t> ClothPicture(const Color& color, Cloth cloth) {
    Image image(32, 32, color);
    Color other = Mix(color, {1, 1, 1, 1}, 0.55f);
    for (int y = 0; y < 32; ++y)
        for (int x = 0; x < 32; ++x) {
            int u = x % 8 - 4, v = y % 8 - 4;
            bool isMarked = (cloth == Cloth::Stripes && y % 8 < 2) || (cloth == Cloth::Dots && u * u + v * v < 4) ||
                            (cloth == Cloth::Stars && std::abs(u) + std::abs(v) < 4 && std::abs(u * v) < 2) ||
                            (cloth == Cloth::Knit && (x + std::abs(v)) % 4 == 0);
            if (isMarked) image.Set(x, y, cloth == Cloth::Knit ? Mix(color, {0, 0, 0, 1}, 0.12f) : other);
        }
    return image.ToPng();
}

std::vector<uint8_t> FacePicture(const FigureStyle& style) {
    Image image(128, 64, style.skin);
    auto egg = [&image](float cx, float cy, float rx, float ry, const Color& color) {
        for (int y = 0; y < image.height; ++y)
            for (int x = 0; x < image.width; ++x)
                if (glm::length(glm::vec2((float(x) + 0.5f - cx) / rx, (float(y) + 0.5f - cy) / ry)) < 1)
                    image.Set(x, y, color);
    };
    for (float side : {-1.f, 1.f}) {
        egg(64 + side * 15, 24, 5, 3, Mix(style.skin, {1, 0.4f, 0.4f, 1}, 0.4f));
        egg(64 + side * 10, 32, 4.5f, 5.5f, {1, 1, 1, 1});
        egg(64 + side * 9.5f, 31.5f, 3.2f, 4.5f, {0.16f, 0.11f, 0.1f, 1});
        egg(64 + side * 8.5f, 34, 1.2f, 1.5f, {1, 1, 1, 1});
    }
    egg(64, 20, 4, 1.6f, {0.78f, 0.25f, 0.25f, 1});
    return image.ToPng();
}

std::string SkinName(const FigureStyle& style, const char* usual) {
    return (style.body.empty() ? usual : style.body) + "_nude";
}

void Arms(const BodyBuilder& body, float from, float until, float size, GltfWriter::Surface& to) {
    for (float side : {-1.f, 1.f}) {
        auto bone = [side](const char* left, const char* right) { return side < 0 ? left : right; };
        const char *upper = bone("Bip01 L UpperArm", "Bip01 R UpperArm"),
                   *fore = bone("Bip01 L Forearm", "Bip01 R Forearm");
        const char* hand = bone("Bip01 L Hand", "Bip01 R Hand");
        std::vector<Ring> rings;
        for (int i = 0; i <= 8; ++i) {
            float x = from + (until - from) * float(i) / 8, width = size * (1 - 0.35f * (x - 0.14f));
            Ring ring{{x * side, 1.36f, 0}, Y(width), Z(width), upper};
            if (x > 0.3f) ring.other = fore, ring.share = std::clamp((x - 0.34f) / 0.12f, 0.f, 1.f);
            if (x > 0.55f) ring.bone = fore, ring.other = hand, ring.share = std::clamp((x - 0.58f) / 0.08f, 0.f, 1.f);
            rings.push_back(ring);
        }
        body.Loft(rings, 8, to);
    }
}

// What tells one head of hair from another; all have the same crown. Caps have a colour of their own.
void AddHairdo(const BodyBuilder& body, const FigureStyle& style, GltfWriter& file, GltfWriter::Surface& main,
               GltfWriter::Surface& cap) {
    const char* head = "Bip01 Head";
    switch (style.hairdo) {
        case FigureStyle::Hair::Ponytail:
            body.Loft({{{0, 1.7f, -0.16f}, X(0.04f), Z(0.04f), "Bip01 Ponytail1"},
                       {{0, 1.62f, -0.22f}, X(0.06f), Z(0.05f), "Bip01 Ponytail1"},
                       {{0, 1.52f, -0.24f}, X(0.06f), Z(0.05f), "Bip01 Ponytail11"},
                       {{0, 1.4f, -0.24f}, X(0.045f), Z(0.04f), "Bip01 Ponytail12"},
                       {{0, 1.3f, -0.23f}, X(0.01f), Z(0.01f), "Bip01 Ponytail12"}},
                      10, main);
            break;
        case FigureStyle::Hair::Short:
            body.Ball({0.03f, 1.78f, 0.06f}, {0.11f, 0.05f, 0.09f}, head, 12, 6, main);
            break;
        case FigureStyle::Hair::Swept:
            for (float side : {-1.f, 0.f, 1.f})
                body.Ball({0.05f + side * 0.07f, 1.8f - std::abs(side) * 0.03f, 0.02f}, {0.07f, 0.07f, 0.13f}, head, 10,
                          6, main);
            body.Ball({0, 1.56f, -0.1f}, {0.15f, 0.12f, 0.09f}, head, 12, 6, main);
            break;
        case FigureStyle::Hair::Long:
            body.Loft({{{0, 1.66f, -0.07f}, X(0.165f), Z(0.11f), head},
                       {{0, 1.5f, -0.09f}, X(0.17f), Z(0.09f), head},
                       {{0, 1.32f, -0.11f}, X(0.16f), Z(0.07f), "Bip01 Spine1"},
                       {{0, 1.12f, -0.12f}, X(0.12f), Z(0.05f), "Bip01 Spine1"},
                       {{0, 1.05f, -0.12f}, X(0.02f), Z(0.02f), "Bip01 Spine1"}},
                      14, main);
            break;
        case FigureStyle::Hair::Cap:
            for (float side : {-1.f, 1.f})
                for (float down : {0.f, 1.f})
                    body.Ball({side * (0.145f - down * 0.01f), 1.6f - down * 0.09f, -0.03f}, {0.055f, 0.06f, 0.06f},
                              head, 10, 6, main);
            cap.material = file.AddMaterial(
                {"cap_sht_1", "MatCap/Vertex/Textured Add_2side", {}, ClothPicture(style.top, Cloth::Plain)});
            body.Ball({0, 1.69f, -0.02f}, {0.178f, 0.15f, 0.17f}, head, 16, 8, cap, 0.5f, 1);
            body.Ball({0, 1.7f, 0.13f}, {0.13f, 0.015f, 0.13f}, head, 14, 5, cap);
            break;
    }
}

std::vector<GltfWriter::Surface> Shape(const FigureStyle& style, Figures::PartKind kind, GltfWriter& file) {
    BodyBuilder body(style);
    const char* shiny = "MatCap/Vertex/Textured Add";
    GltfWriter::Surface main, skin;
    std::vector<GltfWriter::Surface> more;
    switch (kind) {
        case Figures::PartKind::Hair:
            main.material = file.AddMaterial(
                {"hair_sht_1", "MatCap/Vertex/Textured Add_2side", {}, ClothPicture(style.hair, Cloth::Plain)});
            body.Ball({0, 1.655f, -0.025f}, {0.168f, 0.175f, 0.16f}, "Bip01 Head", 16, 8, main, 0.45f, 1);
            body.Ball({0, 1.62f, -0.05f}, {0.165f, 0.15f, 0.135f}, "Bip01 Head", 16, 6, main, 0.1f, 0.7f);
            AddHairdo(body, style, file, main, skin);
            return skin.positions.empty() ? std::vector{main} : std::vector{main, skin};
        case Figures::PartKind::Face:
            main.material = file.AddMaterial(
                {"face", "Custom/BlendingTexture_MatCap", {}, style.face.empty() ? FacePicture(style) : style.face});
            body.Ball({0, 1.62f, 0}, {0.145f, 0.16f, 0.145f}, "Bip01 Head", 20, 14, main);
            return {main};
        case Figures::PartKind::Tunic:
            main.material = file.AddMaterial({"tunic_sht_1", shiny, {}, ClothPicture(style.top, style.topCloth)});
            body.Loft({{{0, 0.88f, 0}, X(0.163f), Z(0.118f), "Bip01 Pelvis"},
                       {{0, 0.95f, 0}, X(0.157f), Z(0.112f), "Bip01 Pelvis"},
                       {{0, 1.02f, 0}, X(0.125f), Z(0.09f), "Bip01 Pelvis", "Bip01 Spine1", 0.3f},
                       {{0, 1.1f, 0}, X(0.12f), Z(0.085f), "Bip01 Pelvis", "Bip01 Spine1", 0.6f},
                       {{0, 1.2f, 0}, X(0.135f), Z(0.095f), "Bip01 Spine1"},
                       {{0, 1.3f, 0}, X(0.15f), Z(0.1f), "Bip01 Spine1"},
                       {{0, 1.37f, 0}, X(0.145f), Z(0.085f), "Bip01 Spine1"},
                       {{0, 1.42f, 0}, X(0.08f), Z(0.065f), "Bip01 Spine1", "Bip01 Neck", 0.5f},
                       {{0, 1.44f, 0}, X(0.05f), Z(0.05f), "Bip01 Neck"}},
                      14, main);
            Arms(body, 0.1f, style.hasLongSleeves ? 0.61f : 0.34f, 0.062f, main);
            if (style.isOpen) {
                // A shirt shows between the two sides, and a collar stands up.
                GltfWriter::Surface shirt;
                shirt.material =
                    file.AddMaterial({"shirt", shiny, {}, ClothPicture({0.97f, 0.96f, 0.93f, 1}, Cloth::Plain)});
                body.Ball({0, 1.17f, 0.06f}, {0.05f, 0.22f, 0.055f}, "Bip01 Spine1", 10, 8, shirt);
                body.Loft({{{0, 1.38f, -0.01f}, X(0.1f), Z(0.085f), "Bip01 Spine1"},
                           {{0, 1.47f, -0.02f}, X(0.085f), Z(0.075f), "Bip01 Neck"}},
                          14, main);
                more.push_back(std::move(shirt));
            }
            skin.material = file.AddMaterial(
                {SkinName(style, "m1"), "Custom/BlendingTexture_MatCap", {}, ClothPicture(style.skin, Cloth::Plain)});
            body.Loft({{{0, 1.4f, 0}, X(0.048f), Z(0.048f), "Bip01 Neck"},
                       {{0, 1.52f, 0}, X(0.045f), Z(0.045f), "Bip01 Head"}},
                      8, skin);
            Arms(body, 0.3f, 0.66f, 0.05f, skin);
            for (float side : {-1.f, 1.f})
                body.Ball({side * 0.69f, 1.36f, 0}, {0.056f, 0.044f, 0.046f},
                          side < 0 ? "Bip01 L Hand" : "Bip01 R Hand", 8, 5, skin);
            more.insert(more.begin(), {main, skin});
            return more;
        case Figures::PartKind::Pants:
            main.material = file.AddMaterial(
                {"pants_sht_1",
                 shiny,
                 {},
                 ClothPicture(style.legs, style.legsCloth.value_or(style.hasSkirt ? Cloth::Dots : Cloth::Plain))});
            body.Ball({0, 0.93f, 0}, {0.15f, 0.1f, 0.105f}, "Bip01 Pelvis", 14, 6, main);
            if (style.hasSkirt)
                body.Loft({{{0, 1, 0}, X(0.13f), Z(0.095f), "Bip01 Pelvis"},
                           {{0, 0.9f, 0}, X(0.19f), Z(0.16f), "Bip01 Pelvis"},
                           {{0, 0.78f, 0}, X(0.245f), Z(0.215f), "Bip01 Pelvis"},
                           {{0, 0.7f, 0}, X(0.27f), Z(0.24f), "Bip01 Pelvis"}},
                          18, main);
            if (style.hasSkirt || style.isShort)
                skin.material = file.AddMaterial({SkinName(style, "f2"),
                                                  "Custom/BlendingTexture_MatCap",
                                                  {},
                                                  ClothPicture(style.skin, Cloth::Plain)});
            for (float side : {-1.f, 1.f}) {
                const char *thigh = side < 0 ? "Bip01 L Thigh" : "Bip01 R Thigh",
                           *calf = side < 0 ? "Bip01 L Calf" : "Bip01 R Calf";
                std::vector<Ring> rings;
                for (int i = 0; i <= 10; ++i) {
                    float y = 0.92f - 0.082f * float(i), width = 0.082f - 0.004f * float(i);
                    rings.push_back({{side * 0.09f, y, 0},
                                     X(width),
                                     Z(width),
                                     thigh,
                                     calf,
                                     std::clamp((0.56f - y) / 0.12f, 0.f, 1.f)});
                }
                body.Loft(rings, 9, style.hasSkirt || style.isShort ? skin : main);
                if (!style.isShort || style.hasSkirt) continue;
                rings.resize(6);
                for (Ring& ring : rings) ring.across *= 1.25f, ring.ahead *= 1.25f;
                body.Loft(rings, 9, main);
            }
            return skin.positions.empty() ? std::vector{main} : std::vector{main, skin};
        case Figures::PartKind::Shoes:
            main.material = file.AddMaterial({"shoes_sht_1", shiny, {}, ClothPicture(style.shoes, Cloth::Plain)});
            for (float side : {-1.f, 1.f}) {
                const char* foot = side < 0 ? "Bip01 L Foot" : "Bip01 R Foot";
                body.Ball({side * 0.09f, 0.045f, 0.05f}, {0.058f, 0.048f, 0.12f}, foot, 14, 8, main);
                body.Loft({{{side * 0.09f, 0.05f, 0}, X(0.05f), Z(0.055f), foot},
                           {{side * 0.09f, 0.17f, 0}, X(0.06f), Z(0.062f), foot}},
                          10, main);
                if (style.hasBoots)
                    body.Loft({{{side * 0.09f, 0.15f, 0}, X(0.062f), Z(0.064f), foot},
                               {{side * 0.09f, 0.36f, -0.01f},
                                X(0.078f),
                                Z(0.08f),
                                side < 0 ? "Bip01 L Calf" : "Bip01 R Calf"}},
                              10, main);
            }
            return {main};
    }
    return {};
}

const char* PartName(Figures::PartKind kind) {
    constexpr const char* names[] = {"hair", "face", "tunic", "pants", "shoes"};
    return names[size_t(kind)];
}

}  // namespace

namespace Figures {

FigureStyle StyleOf(std::string_view body) {
    FigureStyle style;
    style.body = body;
    Physique physique = Physique::Of(body);
    style.height = physique.height;
    style.width = physique.width;
    if (body.starts_with('f')) style.hair = {0.45f, 0.24f, 0.16f, 1};
    return style;
}

std::vector<uint8_t> Skeleton(const FigureStyle& style) {
    GltfWriter file;
    AddSkeleton(file, style);
    return file.Write();
}

int AddSkin(GltfWriter& file, const FigureStyle& style) {
    return file.AddSkin(AddSkeleton(file, style));
}

void AddPart(GltfWriter& file, int skin, const FigureStyle& style, PartKind kind) {
    std::vector<GltfWriter::Surface> surfaces = Shape(style, kind, file);
    file.AddMesh(file.AddNode(PartName(kind), -1, glm::vec3(0)), surfaces, skin);
}

std::vector<uint8_t> Part(const FigureStyle& style, PartKind kind) {
    GltfWriter file;
    AddPart(file, AddSkin(file, style), style, kind);
    return file.Write();
}

glm::vec3 BonePlace(const FigureStyle& style, std::string_view bone) {
    return Scaled(style, Bones::All()[size_t(JointIndex(bone))].place);
}

int BoneNumber(std::string_view bone) {
    return JointIndex(bone);
}

}  // namespace Figures
