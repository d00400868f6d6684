/*
 * Keeps the enabled lights in one list and boils them down to the few values a shader takes for
 * one camera. When the picker is asked for its parts, Gather fills the shared s_rig, and
 * CurrentRig then hands it out by reference. The rig holds the last collected view only, so a
 * camera has to draw before the next one collects.
 */
#include "platform/stage/light.h"

#include "platform/render/drawable.h"
#include "platform/render/texture.h"
#include "platform/scene/scene_object.h"

REFLECT(Light, Component, FIELDS(m_kind, m_color, m_intensity, m_range, m_spotAngle))

static std::vector<Light*> s_lights;
static Color s_ambient{0.4f, 0.4f, 0.4f, 1};

void Light::OnEnable() {
    s_lights.push_back(this);
}
void Light::OnDisable() {
    // The list holds raw pointers, so a light has to leave it before it is destroyed, or Gather
    // would follow a dangling one.
    std::erase(s_lights, this);
}

static Light::Rig s_rig;
const Light::Rig& Light::CurrentRig() {
    return s_rig;
}

// Draws nothing: it hears from each camera what it looks at before anything is drawn, and picks the lights for that.
class LightPicker final : public Drawable {
public:
    LightPicker() { Show(); }
    void Collect(const View& view, std::vector<Part>&) override { s_rig = Light::Gather(view.position, view.layers); }
    void Draw(const View&, const Part&) override {}
};
static LightPicker s_lightPicker;

Light::Rig Light::Gather(const glm::vec3& around, uint32_t layers) {
    Rig rig;
    rig.ambient = {s_ambient.r, s_ambient.g, s_ambient.b, 1};
    std::vector<std::pair<float, Light*>> lamps;
    for (Light* light : s_lights) {
        if (!(layers >> light->Object().Layer() & 1)) continue;
        glm::vec4 color(light->m_color.r, light->m_color.g, light->m_color.b, 1);
        if (light->m_kind == LIGHT_KIND::DIRECTIONAL) {
            // With several directional lights in the view's layers, the one enabled last wins.
            rig.sunColor = color * light->m_intensity;
            rig.sunDirection = glm::vec4(light->Object().Forward(), 0);
        } else {
            lamps.emplace_back(glm::distance(light->Object().Position(), around), light);
        }
    }
    // Only distance is compared, so equally distant lights stay in the order they were enabled.
    std::ranges::stable_sort(lamps, {}, &std::pair<float, Light*>::first);
    for (size_t i = 0; i < std::min(lamps.size(), MAX_LAMPS); ++i) {
        const Light& light = *lamps[i].second;
        rig.positions[i] = glm::vec4(light.Object().Position(), std::max(light.m_range, 0.001f));
        rig.colors[i] = glm::vec4(light.m_color.r, light.m_color.g, light.m_color.b, 1) * light.m_intensity;
        // A cone of more than everything is a point's light.
        float cone = light.m_kind == LIGHT_KIND::SPOT ? std::cos(glm::radians(light.m_spotAngle) / 2) : -2;
        // A spot of 30 degrees stores cos(15°), about 0.966, while the -2 of a point light lies
        // below any cosine.
        rig.directions[i] = glm::vec4(light.Object().Forward(), cone);
    }
    return rig;
}

namespace Lighting {

static std::vector<LightMap> s_lightMaps;

void SetAmbient(const Color& color) {
    s_ambient = color;
}
void SetLightMaps(std::vector<LightMap> maps) {
    s_lightMaps = std::move(maps);
}
const std::vector<LightMap>& LightMaps() {
    return s_lightMaps;
}

}  // namespace Lighting
