#pragma once

#include "platform/scene/component.h"

class Texture;

#define LIGHT_KIND_LIST(X) X(DIRECTIONAL, 0) X(POINT, 1) X(SPOT, 2)
ENUM(LIGHT_KIND, LIGHT_KIND_LIST)

// A light that shaders with "Lit" in their name see: one directional one and up to four others, the nearest first.
// It shines along its object's +z.
class Light : public Component {
    COMPONENT(Light)
public:
    LIGHT_KIND Kind() const { return m_kind; }
    void SetKind(LIGHT_KIND kind) { m_kind = kind; }
    void SetTint(const Color& color) { m_color = color; }
    float Intensity() const { return m_intensity; }
    void SetIntensity(float intensity) { m_intensity = intensity; }
    void SetRange(float range) { m_range = range; }
    void SetSpotAngle(float degrees) { m_spotAngle = degrees; }  // the whole cone

    static constexpr size_t MAX_LAMPS = 4;
    // What shaders are given for one camera's picture.
    struct Rig {
        glm::vec4 ambient{0}, sunColor{0}, sunDirection{0, -1, 0, 0};
        std::array<glm::vec4, MAX_LAMPS> positions{}, colors{}, directions{};  // position and range; direction and cone
    };
    static const Rig& CurrentRig();  // of the camera that draws

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class LightPicker;
    static Rig Gather(const glm::vec3& around, uint32_t layers);

    LIGHT_KIND m_kind = LIGHT_KIND::DIRECTIONAL;
    Color m_color;
    float m_intensity = 1;
    float m_range = 10;
    float m_spotAngle = 30;
};

namespace Lighting {

void SetAmbient(const Color& color);

// The scene's baked light, which shaders with "Light Map" in their name read: pictures that renderers name by index.
// Direction pictures may be absent.
struct LightMap {
    std::shared_ptr<Texture> color, direction;
};
void SetLightMaps(std::vector<LightMap> maps);
const std::vector<LightMap>& LightMaps();

}  // namespace Lighting
