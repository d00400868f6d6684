#include "platform/render/shader.h"

#include "platform/render/gl.h"
#include "platform/render/mesh.h"
#include "platform/scene/log.h"

namespace {

struct ShaderEntry {
    ShaderSource source;
    std::shared_ptr<Shader> shader;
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
        glDeleteShader(id);
        throw std::runtime_error(fmt::format("the {} part of shader \"{}\" is wrong: {}",
                                             kind == GL_VERTEX_SHADER ? "vertex" : "fragment", name, words));
    }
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

}  // namespace

void Shader::Register(ShaderSource source) {
    std::string name = source.name;
    ShaderEntries()[name] = {std::move(source)};
}

std::shared_ptr<Shader> Shader::Find(const std::string& name) {
    auto found = ShaderEntries().find(name);
    if (found == ShaderEntries().end()) return nullptr;
    ShaderEntry& entry = found->second;
    if (entry.shader && !entry.shader->m_program.IsAlive()) entry.shader = nullptr;
    if (!entry.shader && !entry.isBroken) {
        try {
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
        ShaderStage vertex(GL_VERTEX_SHADER, m_source.vertex, Name());
        ShaderStage fragment(GL_FRAGMENT_SHADER, m_source.fragment, Name());
        glAttachShader(program, vertex.id);
        glAttachShader(program, fragment.id);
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

    glUseProgram(program);
    int unit = 0;
    glGetProgramiv(program, GL_ACTIVE_UNIFORMS, &value);
    for (GLint i = 0; i < value; ++i) {
        char name[256];
        GLint count = 0;
        GLenum type = 0;
        glGetActiveUniform(program, GLuint(i), sizeof name, nullptr, &count, &type, name);
        if (char* bracket = std::strchr(name, '[')) *bracket = 0;
        Property property{name, TypeOfUniform(type), glGetUniformLocation(program, name), -1};
        if (property.type == PropertyType::Texture) {
            property.unit = unit;
            for (GLint k = 0; k < count; ++k)
                glUniform1i(glGetUniformLocation(program, count > 1 ? fmt::format("{}[{}]", name, k).c_str() : name),
                            unit++);
        }
        m_properties.push_back(std::move(property));
    }
}

const Shader::Property* Shader::FindProperty(std::string_view name) const {
    for (const Property& property : m_properties)
        if (property.name == name) return &property;
    return nullptr;
}

int Shader::Location(std::string_view name) const {
    const Property* property = FindProperty(name);
    return property ? property->location : -1;
}

void Shader::Use() const {
    glUseProgram(m_program.Id());
    auto set = [](GLenum what, bool isOn) { isOn ? glEnable(what) : glDisable(what); };
    set(GL_BLEND, m_source.blend != Blend::None);
    // The target's own alpha gathers coverage, so that a render target can be laid over something else.
    switch (m_source.blend) {
        case Blend::None:
            break;
        case Blend::Alpha:
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::Premultiplied:
            glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::Add:
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
            break;
        case Blend::Multiply:
            glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
            break;
    }
    set(GL_CULL_FACE, m_source.cull != Cull::None);
    if (m_source.cull != Cull::None) glCullFace(m_source.cull == Cull::Back ? GL_BACK : GL_FRONT);
    set(GL_DEPTH_TEST, m_source.testsDepth);
    glDepthMask(m_source.writesDepth);
}

void Shader::Set(int location, float value) {
    glUniform1f(location, value);
}
void Shader::Set(int location, int value) {
    glUniform1i(location, value);
}
void Shader::Set(int location, const glm::vec2& value) {
    glUniform2f(location, value.x, value.y);
}
void Shader::Set(int location, const glm::vec4& value) {
    glUniform4f(location, value.x, value.y, value.z, value.w);
}
void Shader::Set(int location, std::span<const glm::vec4> values) {
    glUniform4fv(location, GLsizei(values.size()), &values[0].x);
}
void Shader::Set(int location, const glm::mat4& value) {
    glUniformMatrix4fv(location, 1, GL_FALSE, &value[0].x);
}
void Shader::Set(int location, std::span<const glm::mat4> values) {
    glUniformMatrix4fv(location, GLsizei(values.size()), GL_FALSE, &values[0][0].x);
}
