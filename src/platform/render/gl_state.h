#pragma once

#include <GLES3/gl3.h>

#include "platform/render/gl_object.h"

enum class Blend;
enum class Cull;

namespace Gl {

// How drawing is set up, as the driver was last told. On a phone a call to it costs more than our own code around it,
// so it hears only what changes. What has a function here is set by it alone: a call past it would make this a lie.
class State {
public:
    void UseProgram(GLuint program);
    void SetBlend(Blend blend);
    void SetCull(Cull cull);
    void SetDepth(bool isTested, bool isWritten);
    void BindVertexArray(GLuint array);
    void BindTexture(int unit, GLuint texture);
    // To fill it or to change its settings: what drawing has bound stays.
    void EditTexture(GLuint texture);

    // Areas are in pixels: left, bottom, width, height.
    void SetViewport(const glm::ivec4& area);
    // Nothing outside the area is drawn or cleared; none ends that.
    void SetScissor(const std::optional<glm::ivec4>& area);
    // Depth and stencil too, if they are among the parts.
    void Clear(GLbitfield parts, const glm::vec4& color);

    // It is deleted: the driver unbinds it, and may give its number to the next one.
    void Forget(GlObject::Kind kind, GLuint id);

private:
    // No shader draws with this unit; phones have 16 at least.
    static constexpr int EDIT_UNIT = 15;

    void Activate(int unit);

    // A new context begins with these values.
    GLuint m_program = 0, m_vertexArray = 0;
    std::array<GLuint, EDIT_UNIT + 1> m_textures{};
    int m_activeUnit = 0;
    bool m_isBlending = false, m_isCulling = false, m_isTestingDepth = false, m_isWritingDepth = true;
    bool m_isScissoring = false;
    std::optional<Blend> m_blend;
    std::optional<Cull> m_cull;
    std::optional<glm::ivec4> m_viewport, m_scissor;
    std::optional<glm::vec4> m_clearColor;
};

extern State g_state;

}  // namespace Gl
