/*
 * Keeps shader texts in a map by name and builds each into a device program when it is first
 * looked up. The constructor compiles and links, then reads the active uniforms into parallel
 * arrays of properties and slots, plus one flat array of their last known values. Drawing calls
 * Use first and then Set, since a uniform goes to the program in use. Set compares with the stored
 * values, so a repeated value costs no call to the device.
 */
#include "platform/render/shader.h"

#include "platform/render/gl.h"
#include "platform/render/gl_state.h"
#include "platform/render/mesh.h"
#include "platform/scene/log.h"

namespace {

struct ShaderEntry {
    ShaderSource source;
    std::shared_ptr<Shader> shader;
    // Set after a failed build so that later lookups don't compile again. Registering the name
    // anew replaces the entry and clears it.
    bool isBroken = false;
};

std::map<std::string, ShaderEntry>& ShaderEntries() {
    // Shaders are registered while the program starts, in any order.
    static std::map<std::string, ShaderEntry> entries;
    return entries;
}

// A shader object lives only while its program is put together.
struct ShaderStage {
    GLuint id;
    ShaderStage(GLenum kind, const std::string& text, const std::string& name) : id(glCreateShader(kind)) {
        std::string whole = "#version 300 es\nprecision highp float;\nprecision highp int;\n#line 1\n" + text;
        const char* pointer = whole.c_str();
        glShaderSource(id, 1, &pointer, nullptr);
        glCompileShader(id);
        GLint isDone = 0;
        glGetShaderiv(id, GL_COMPILE_STATUS, &isDone);
        if (isDone) return;
        char words[2048] = "";
        glGetShaderInfoLog(id, sizeof words, nullptr, words);
        // A constructor that throws gets no destructor call, so the shader object has to be
        // deleted here.
        glDeleteShader(id);
        throw std::runtime_error(fmt::format("the {} part of shader \"{}\" is wrong: {}",
                                             kind == GL_VERTEX_SHADER ? "vertex" : "fragment", name, words));
    }
    // A copy would delete the same shader object twice.
    ShaderStage(const ShaderStage&) = delete;
    ~ShaderStage() { glDeleteShader(id); }
};

Shader::PropertyType TypeOfUniform(GLenum type) {
    switch (type) {
        case GL_FLOAT:
        case GL_INT:
        case GL_BOOL:
            return Shader::PropertyType::Number;
        case GL_FLOAT_VEC2:
        case GL_FLOAT_VEC3:
        case GL_FLOAT_VEC4:
            return Shader::PropertyType::Vector;
        case GL_FLOAT_MAT4:
            return Shader::PropertyType::Matrix;
        case GL_SAMPLER_2D:
            return Shader::PropertyType::Texture;
        default:
            return Shader::PropertyType::Other;
    }
}

// Counts one element; the constructor multiplies by the array length, so an array of 8 vec4 takes
// 32 floats.
size_t FloatsOfUniform(GLenum type) {
    switch (type) {
        case GL_FLOAT_VEC2:
            return 2;
        case GL_FLOAT_VEC3:
            return 3;
        case GL_FLOAT_VEC4:
            return 4;
        case GL_FLOAT_MAT4:
            return 16;
        default:
            return 1;
    }
}

}  // namespace

void Shader::Register(ShaderSource source) {
    // Copied first, because the right side of the assignment is evaluated before the left and
    // would have moved the name away. A name registered twice keeps the later source.
    std::string name = source.name;
    ShaderEntries()[name] = {std::move(source)};
}

std::shared_ptr<Shader> Shader::Find(const std::string& name) {
    auto found = ShaderEntries().find(name);
    if (found == ShaderEntries().end()) return nullptr;
    ShaderEntry& entry = found->second;
    // A program that went with its window is dropped and built again from the kept source in this
    // same call.
    if (entry.shader && !entry.shader->m_program.IsAlive()) entry.shader = nullptr;
    if (!entry.shader && !entry.isBroken) {
        try {
            // Passes a copy of the source, so the entry can build the shader again later.
            entry.shader = std::make_shared<Shader>(entry.source);
        } catch (const std::exception& error) {
            // Some devices lack what a shader needs: said once, and the caller does without.
            entry.isBroken = true;
            Log::Error("{}", error.what());
        }
    }
    return entry.shader;
}

Shader::Shader(ShaderSource source) : m_source(std::move(source)), m_program(GlObject::Kind::Program) {
    GLuint program = m_program.Id();
    {
        // Both stages are deleted at the end of this block, after they are detached. If the
        // fragment part throws, the vertex part is still cleaned up.
        ShaderStage vertex(GL_VERTEX_SHADER, m_source.vertex, Name());
        ShaderStage fragment(GL_FRAGMENT_SHADER, m_source.fragment, Name());
        glAttachShader(program, vertex.id);
        glAttachShader(program, fragment.id);
        // The index is the attribute's location: a_position is 0, a_uv is 4, a_unit is 8.
        // Locations count only from the next link on, so they are bound before it.
        static constexpr const char* parts[] = {"a_position", "a_normal", "a_tangent", "a_color", "a_uv",
                                                "a_uv2",      "a_joints", "a_weights", "a_unit"};
        for (GLuint part = 0; part < std::size(parts); ++part) glBindAttribLocation(program, part, parts[part]);
        glLinkProgram(program);
        glDetachShader(program, vertex.id);
        glDetachShader(program, fragment.id);
    }
    GLint value = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &value);
    if (!value) {
        char words[2048] = "";
        glGetProgramInfoLog(program, sizeof words, nullptr, words);
        throw std::runtime_error(fmt::format("the parts of shader \"{}\" don't fit together: {}", Name(), words));
    }

    // The sampler calls below write to the program in use. Going through the shared state keeps
    // its record of that program right.
    Gl::g_state.UseProgram(program);
    int unit = 0;
    glGetProgramiv(program, GL_ACTIVE_UNIFORMS, &value);
    for (GLint i = 0; i < value; ++i) {
        char name[256];
        GLint count = 0;
        GLenum type = 0;
        glGetActiveUniform(program, GLuint(i), sizeof name, nullptr, &count, &type, name);
        // Arrays are reported as "name[0]"; the bare name finds the same first element.
        if (char* bracket = std::strchr(name, '[')) *bracket = 0;
        Property property{name, TypeOfUniform(type)};
        if (property.type == PropertyType::Texture) {
            // Units are dealt out in the order of the uniforms. An array of 3 that starts at unit
            // 2 takes 2, 3 and 4, and the property remembers 2.
            property.unit = unit;
            for (GLint k = 0; k < count; ++k)
                glUniform1i(glGetUniformLocation(program, count > 1 ? fmt::format("{}[{}]", name, k).c_str() : name),
                            unit++);
        }
        for (auto& [key, unsetValue] : m_source.defaults)
            if (key == name) property.unsetValue = unsetValue;
        m_properties.push_back(std::move(property));
        // The slot begins where the values end so far, so this must come before the resize. A vec4
        // followed by a mat4 gives slots at 0 with 4 floats and at 4 with 16.
        m_slots.push_back(
            {glGetUniformLocation(program, name), m_values.size(), size_t(count) * FloatsOfUniform(type)});
        m_values.resize(m_values.size() + m_slots.back().size);  // zero, as the device begins too
    }
}

const Shader::Property* Shader::FindProperty(std::string_view name) const {
    for (const Property& property : m_properties)
        if (property.name == name) return &property;
    return nullptr;
}

int Shader::PlaceOf(std::string_view name) const {
    const Property* property = FindProperty(name);
    // The place is an index into the slots too, as both arrays grow together in the constructor.
    return property ? int(property - m_properties.data()) : -1;
}

void Shader::Use() const {
    Gl::g_state.UseProgram(m_program.Id());
    Gl::g_state.SetBlend(m_source.blend);
    Gl::g_state.SetCull(m_source.cull);
    Gl::g_state.SetDepth(m_source.testsDepth, m_source.writesDepth);
}

// Remembers the value; false when the device has it already.
bool Shader::IsNew(int place, std::span<const float> value) const {
    if (place < 0) return false;
    const Slot& slot = m_slots[size_t(place)];
    float* known = &m_values[slot.first];
    // Cut to the slot, so that a longer array can't write over the values of the next property. A
    // shorter one leaves the rest as it was.
    size_t bytes = std::min(value.size(), slot.size) * sizeof(float);
    if (std::memcmp(known, value.data(), bytes) == 0) return false;
    std::memcpy(known, value.data(), bytes);
    return true;
}

void Shader::Set(int place, float value) const {
    if (IsNew(place, {&value, 1})) glUniform1f(m_slots[size_t(place)].location, value);
}
void Shader::Set(int place, const glm::vec4& value) const {
    Set(place, std::span(&value, 1));
}
void Shader::Set(int place, const glm::mat4& value) const {
    // Both glm and the device keep matrices column by column, so nothing is transposed.
    if (IsNew(place, {&value[0].x, 16})) glUniformMatrix4fv(m_slots[size_t(place)].location, 1, GL_FALSE, &value[0].x);
}
// Needs at least one value, as the address is taken from the first.
void Shader::Set(int place, std::span<const glm::vec2> values) const {
    if (IsNew(place, {&values[0].x, values.size() * 2}))
        glUniform2fv(m_slots[size_t(place)].location, GLsizei(values.size()), &values[0].x);
}
void Shader::Set(int place, std::span<const glm::vec4> values) const {
    if (IsNew(place, {&values[0].x, values.size() * 4}))
        glUniform4fv(m_slots[size_t(place)].location, GLsizei(values.size()), &values[0].x);
}
