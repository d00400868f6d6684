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
        int location;
        int unit;  // of a texture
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
    int Location(std::string_view name) const;  // -1 when the shader has no such property

    // Drawing uses it from now on, with its blending, culling and depth settings.
    void Use() const;
    // These write to the shader in use; location -1 is ignored.
    static void Set(int location, float value);
    static void Set(int location, int value);
    static void Set(int location, const glm::vec2& value);
    static void Set(int location, const glm::vec4& value);
    static void Set(int location, std::span<const glm::vec4> values);
    static void Set(int location, const glm::mat4& value);
    static void Set(int location, std::span<const glm::mat4> values);

private:
    ShaderSource m_source;
    GlObject m_program;
    std::vector<Property> m_properties;
};
