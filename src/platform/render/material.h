#pragma once

#include "platform/render/shader.h"
#include "platform/render/texture.h"

// A shader and what fills its properties. Whoever changes a material changes it for everything that uses it; who
// wants one alone takes a copy first.
class Material {
public:
    explicit Material(std::shared_ptr<Shader> shader = nullptr, std::string name = {});
    // A material written as text; throws an error that names it when it is damaged:
    //   {"shader": "Particles/Add", "queue": 3050, "_MainTex": "effects/star", "_TintColor": [1, 1, 1, 0.5]}
    static std::shared_ptr<Material> FromJson(std::string_view text, const std::string& name);
    std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    const std::shared_ptr<Shader>& GetShader() const { return m_shader; }
    void SetShader(std::shared_ptr<Shader> shader);  // the values stay, also those that the new shader doesn't read

    // The shader's own order, until one is set.
    int RenderQueue() const;
    void SetRenderQueue(int queue) { m_renderQueue = queue; }

    // Whether the shader has such a property.
    bool Has(std::string_view property) const { return m_shader && m_shader->FindProperty(property); }

    void Set(const std::string& property, float value) { Set(property, glm::vec4(value, 0, 0, 0)); }
    void Set(const std::string& property, const Color& value) {
        Set(property, glm::vec4(value.r, value.g, value.b, value.a));
    }
    void Set(const std::string& property, const glm::vec4& value);
    void Set(const std::string& property, std::shared_ptr<Texture> value);
    float GetFloat(std::string_view property) const { return GetVector(property).x; }
    Color GetColor(std::string_view property) const;
    glm::vec4 GetVector(std::string_view property) const;
    std::shared_ptr<Texture> GetTexture(std::string_view property) const;

    // The picture and its place: properties "_MainTex" and "_MainTex_ST" (scale, then offset).
    void SetMainTexture(std::shared_ptr<Texture> texture) { Set("_MainTex", std::move(texture)); }
    std::shared_ptr<Texture> MainTexture() const { return GetTexture("_MainTex"); }

    // Drawing uses the shader with these values from now on. Without a shader nothing can be drawn: false.
    bool Use() const;

private:
    struct Entry {
        std::string name;
        glm::vec4 value = {0, 0, 0, 0};
        std::shared_ptr<Texture> texture;
    };
    const Entry* Find(std::string_view property) const;
    Entry& Need(const std::string& property);
    void Bind() const;

    std::string m_name;
    std::shared_ptr<Shader> m_shader;
    std::optional<int> m_renderQueue;
    std::vector<Entry> m_entries;
    // For each property of the shader its entry here, -1 when it has none: found once, not every time it is drawn.
    mutable std::vector<int> m_bound;
    mutable bool m_isBound = false;
};

ASSET(Material)
