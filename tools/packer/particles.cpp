/*
 * Makes the bundles of effects. A name that ends in "_ice" gets a model of crystals; others get a
 * particle system, filled in from the first row of LOOKS whose word is in the name. Its three
 * entries hang together by name: the template uses the material "particle", which uses the picture
 * "speck".
 */
#include <nlohmann/json.hpp>

#include "packer/artwork.h"
#include "packer/solid.h"

namespace {

using Json = nlohmann::ordered_json;

// What sets one effect apart from another. Speed, size and seconds are upper limits: each particle
// gets a value between a fraction of them and the whole.
struct Look {
    const char* word;  // in the name
    // LIGHT is drawn with the additive shader, which can only brighten; SOLID covers what is
    // behind it, so it can be dark as well.
    enum { LIGHT, SOLID } stuff;
    uint32_t from, to;  // colours
    const char* spread;
    float radius, speed, size, seconds, gravity;
    int burst;  // all at once; 0: steadily, for as long as it is there
    float delay = 0;
};
// The first match wins, so "frozen_stick" has to stand before "frozen", which its names contain
// too. Makers::Particles also takes the row at index 6, "sparks", as its default, so a row put in
// above it shifts that.
constexpr Look LOOKS[] = {
    {"appearboss", Look::SOLID, 0x8B6CE0FF, 0x3A3544FF, "SPHERE", 0.9f, 4, 1.8f, 1.4f, 0, 70, 0.7f},
    {"figure_illumination", Look::LIGHT, 0xFFF0B8FF, 0xA9C8FFFF, "BOX", 4, 0.2f, 0.25f, 3, -0.02f, 0},
    {"figure_magic_ring", Look::LIGHT, 0xA9C8FFFF, 0xFFFFFFFF, "CIRCLE", 0.9f, 0.4f, 0.18f, 1.2f, -0.1f, 0},
    {"frozen_stick", Look::LIGHT, 0x9FE8FFFF, 0xFFFFFFFF, "SPHERE", 0.15f, 0.4f, 0.12f, 0.8f, 0, 0},
    {"frozen", Look::LIGHT, 0xCDEBF7FF, 0x8FD0F2FF, "SPHERE", 0.5f, 1.8f, 0.2f, 1.2f, 0.2f, 50},
    {"bomb", Look::SOLID, 0xFFB84DFF, 0x5A4A4AFF, "SPHERE", 0.3f, 4, 0.9f, 0.9f, -0.1f, 80},
    {"sparks", Look::LIGHT, 0xFFE59AFF, 0xF48FB1FF, "SPHERE", 0.5f, 0.4f, 0.12f, 1.5f, -0.05f, 0},
    {"love", Look::SOLID, 0xF06A8AFF, 0xFFB3CFFF, "CONE", 0.4f, 1.2f, 0.25f, 2, -0.05f, 30},
    {"thor", Look::LIGHT, 0xFFF3B0FF, 0x9B72E0FF, "CONE", 0.2f, 6, 0.3f, 0.5f, 0, 60},
    {"transformation", Look::LIGHT, 0xFFE59AFF, 0x8B6CE0FF, "SPHERE", 0.6f, 1.8f, 0.25f, 1.1f, -0.1f, 50},
    {"splash", Look::LIGHT, 0x9FE0F7FF, 0xFFFFFFFF, "CONE", 0.5f, 4.5f, 0.3f, 1, 1, 110, 1.2f},
    {"trail", Look::LIGHT, 0x9FE0F7FF, 0xFFFFFFFF, "SPHERE", 0.1f, 0.2f, 0.15f, 0.7f, 0.1f, 0},
};

Json Rgba(uint32_t color) {
    // Always eight digits, with leading zeros: 0x3A3544FF becomes "#3A3544FF".
    return fmt::format("#{:08X}", color);
}

Json Between(float low, float high) {
    return {{"mode", "TWO_CONSTANTS"}, {"min", low}, {"max", high}};
}

// Crystals around whoever is frozen: high ones behind, low ones before the feet.
Solid IceBlock(float scale) {
    Solid ice;
    const Color colors[] = {Color::Hex(0x9FE0F7FF), Color::Hex(0xCDEFFCFF), Color::Hex(0x7CC8F0FF)};
    constexpr int CRYSTALS = 13;
    for (int i = 0; i < CRYSTALS; ++i) {
        float turn = 6.2832f * float(i) / CRYSTALS, front = std::cos(turn), side = std::sin(turn);
        // The crystal right in front (i = 0) is 0.3 high. For i = 7, front is about -0.97, which
        // gives 0.75 + 0.73 + 0.13 = 1.61. The last term keeps neighbours from being equally high.
        float height = (front > 0 ? 0.3f : 0.75f - 0.75f * front) + (i % 3) * 0.13f;
        glm::vec3 foot = glm::vec3(0.42f * side, 0, 0.32f * front) * scale;
        // Half as far out again as the foot, so the crystals lean outward.
        glm::vec3 tip = foot * 1.5f + glm::vec3(0, height * scale, 0);
        // A shaft for the first 70 percent, then a point. The second tube starts with the radius
        // that the first ends with, so no step shows.
        ice.Tube(foot, glm::mix(foot, tip, 0.7f), 0.11f * scale, 0.09f * scale, colors[i % 3], 6);
        ice.Tube(glm::mix(foot, tip, 0.7f), tip, 0.09f * scale, 0, colors[i % 3], 6);
    }
    // A flat slab, wider than the ring of 0.42 by 0.32 on which the feet stand.
    return ice.Ball({0, 0, 0}, glm::vec3(0.6f, 0.07f, 0.5f) * scale, Color::Hex(0xEAF8FFFF));
}

}  // namespace

void Makers::Particles(const AssetOrder& order, BundleWriter& bundle) {
    constexpr float KID_SCALE = 0.7f;
    if (order.name.ends_with("_ice")) {
        GltfWriter model;
        IceBlock(order.name.find("kid") == order.name.npos ? 1 : KID_SCALE).AddTo(model, "ice");
        return bundle.Add("model", order.name, model.Write());
    }
    // For names without a known word.
    const Look* look = &LOOKS[6];
    for (const Look& known : LOOKS)
        if (order.name.find(known.word) != order.name.npos) {
            look = &known;
            break;
        }
    bool isSteady = look->burst == 0, isSmall = order.name.ends_with("_kid");
    // Only the size shrinks for a "_kid" name: a bomb's 0.9 becomes 0.63, and its particles start
    // between 0.315 and 0.63. Speed and radius stay.
    float size = look->size * (isSmall ? 0.7f : 1);
    // An effect has either a rate or a burst: one that loops has a rate of 25 and no burst, one
    // that runs once has a rate of 0 and sends out all its particles together.
    Json emission = {{"rate", {{"max", isSteady ? 25 : 0}}}};
    if (!isSteady) emission["bursts"] = {{{"count", {{"max", look->burst}}}}};
    Json system = {{"type", "ParticleSystem"},
                   {"main",
                    {{"duration", look->seconds},
                     {"isLooping", isSteady},
                     {"startDelay", {{"max", look->delay}}},
                     {"startLifetime", Between(look->seconds * 0.6f, look->seconds)},
                     {"startSpeed", Between(look->speed * 0.5f, look->speed)},
                     {"startSize", Between(size * 0.5f, size)},
                     {"startRotation", Between(0, 360)},
                     {"gravity", {{"max", look->gravity}}},
                     {"startColor", Rgba(look->from)},
                     {"otherStartColor", Rgba(look->to)}}},
                   {"emission", emission},
                   {"shape", {{"kind", look->spread}, {"radius", look->radius}}},
                   {"size", {{"isOn", true}}}};
    // Cones open upward.
    Json tree = {{"name", order.name},
                 {"rotation", {-90, 0, 0}},
                 {"components", {system, {{"type", "ParticleRenderer"}, {"materials", {"particle"}}}}}};
    bool isSolid = look->stuff == Look::SOLID;
    Json material = {{"shader", isSolid ? "Particles/Blend" : "Particles/Add"}, {"_MainTex", "speck"}};
    bundle.Add("template", order.name, tree.dump());
    bundle.Add("material", "particle", material.dump());
    bundle.Add("picture", "speck", Artwork::Draw(order).ToPng());
}
