#pragma once

#include "platform/render/gl_object.h"

// How a drawn pixel meets the one that is there.
enum class Blend { None, Alpha, Premultiplied, Add, Multiply };
enum class Cull { None, Back, Front };

// A shader as text, with what it needs set while it draws. Vertices come as mesh.h names them; the drawing code sets
// u_viewProjection and u_model where a shader has them, everything else is a property that materials fill.
struct ShaderSource {
    std::string name;
    std::string vertex, fragment;  // without the version line
    Blend blend = Blend::None;
    Cull cull = Cull::Back;
    bool testsDepth = true, writesDepth = true;
    int renderQueue = 2000;
    // What a property holds that a material doesn't set; without an entry it is zero, and a texture is white.
    std::vector<std::pair<std::string, glm::vec4>> defaults;
};

class Shader {
public:
    enum class PropertyType { Number, Vector, Matrix, Texture, Other };
    struct Property {
        std::string name;
        PropertyType type;
        int unit = -1;                     // of a texture
        glm::vec4 unsetValue{0, 0, 0, 0};  // where a material doesn't set it
    };

    // Makes a shader known by its name. It is built when it is first asked for.
    static void Register(ShaderSource source);
    // None when no shader has that name, or when the device can't build it.
    static std::shared_ptr<Shader> Find(const std::string& name);

    // Throws an error with the device's words when the text is wrong.
    explicit Shader(ShaderSource source);

    const std::string& Name() const { return m_source.name; }
    const ShaderSource& Source() const { return m_source; }
    bool IsAlive() const { return m_program.IsAlive(); }  // false once its window is gone
    std::span<const Property> Properties() const { return m_properties; }
    const Property* FindProperty(std::string_view name) const;
    int PlaceOf(std::string_view name) const;  // among the properties; -1 when the shader has none of that name

    // Drawing uses it from now on, with its blending, culling and depth settings.
    void Use() const;
    // Only while it is in use. They last until they are set again; place -1 is ignored.
    void Set(int place, float value) const;
    void Set(int place, const glm::vec4& value) const;
    void Set(int place, const glm::mat4& value) const;
    void Set(int place, std::span<const glm::vec2> values) const;
    void Set(int place, std::span<const glm::vec4> values) const;

private:
    // Where the device keeps a property, and where its value is kept here.
    struct Slot {
        int location;
        size_t first, size;
    };
    bool IsNew(int place, std::span<const float> value) const;

    ShaderSource m_source;
    GlObject m_program;
    std::vector<Property> m_properties;
    std::vector<Slot> m_slots;
    mutable std::vector<float> m_values;  // as the device has them
};
