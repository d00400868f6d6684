/*
 * Passes drawing settings to OpenGL ES only when they differ from what it was last told. A setter
 * compares the value with the remembered one, stores it and then calls the driver. Optional values
 * start empty, so their first use gets through.
 */
#include "platform/render/gl_state.h"

#include "platform/render/shader.h"

namespace Gl {

State g_state;

// Remembers the value; false when it was that already.
template <class Known, class Value>
static bool IsNew(Known& known, const Value& value) {
    if (known == value) return false;
    known = value;
    return true;
}

static void Switch(GLenum what, bool& known, bool isOn) {
    if (IsNew(known, isOn)) isOn ? glEnable(what) : glDisable(what);
}

void State::UseProgram(GLuint program) {
    if (IsNew(m_program, program)) glUseProgram(program);
}

void State::SetBlend(Blend blend) {
    Switch(GL_BLEND, m_isBlending, blend != Blend::None);
    // The factors stay remembered while blending is off: Alpha, None, Alpha sets them once and
    // otherwise only flips the switch.
    if (blend == Blend::None || !IsNew(m_blend, blend)) return;
    // The target's own alpha gathers coverage, so that a render target can be laid over something else.
    switch (blend) {
        case Blend::None:
            break;
        case Blend::Alpha:
            // Alpha 0.5 drawn over a target alpha of 0.5 gives 0.5 + 0.5 * 0.5 = 0.75.
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::Premultiplied:
            glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::Add:
            // The last two factors leave the target's alpha as it was.
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
            break;
        case Blend::Multiply:
            glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
            break;
    }
}

void State::SetCull(Cull cull) {
    Switch(GL_CULL_FACE, m_isCulling, cull != Cull::None);
    if (cull != Cull::None && IsNew(m_cull, cull)) glCullFace(cull == Cull::Back ? GL_BACK : GL_FRONT);
}

void State::SetDepth(bool isTested, bool isWritten) {
    Switch(GL_DEPTH_TEST, m_isTestingDepth, isTested);
    if (IsNew(m_isWritingDepth, isWritten)) glDepthMask(isWritten);
}

void State::BindVertexArray(GLuint array) {
    if (IsNew(m_vertexArray, array)) glBindVertexArray(array);
}

void State::Activate(int unit) {
    if (IsNew(m_activeUnit, unit)) glActiveTexture(GL_TEXTURE0 + GLenum(unit));
}

void State::BindTexture(int unit, GLuint texture) {
    // Returns without activating the unit, as drawing reads from all units whichever is active.
    if (m_textures[size_t(unit)] == texture) return;
    Activate(unit);
    m_textures[size_t(unit)] = texture;
    glBindTexture(GL_TEXTURE_2D, texture);
}

void State::EditTexture(GLuint texture) {
    BindTexture(EDIT_UNIT, texture);
    // Needed when the texture was bound here already: calls that fill or change a texture go to
    // the active unit.
    Activate(EDIT_UNIT);
}

void State::SetViewport(const glm::ivec4& area) {
    if (IsNew(m_viewport, area)) glViewport(area.x, area.y, area.z, area.w);
}

void State::SetScissor(const std::optional<glm::ivec4>& area) {
    Switch(GL_SCISSOR_TEST, m_isScissoring, area.has_value());
    if (area && IsNew(m_scissor, *area)) glScissor(area->x, area->y, area->z, area->w);
}

void State::Clear(GLbitfield parts, const glm::vec4& color) {
    // A depth that may not be written can't be cleared either.
    if (parts & GL_DEPTH_BUFFER_BIT) SetDepth(m_isTestingDepth, true);
    if (parts & GL_COLOR_BUFFER_BIT && IsNew(m_clearColor, color)) glClearColor(color.x, color.y, color.z, color.w);
    glClear(parts);
}

void State::Forget(GlObject::Kind kind, GLuint id) {
    // Otherwise a new texture with the same number would pass for bound, and its bind call would
    // be skipped.
    if (kind == GlObject::Kind::Texture) std::ranges::replace(m_textures, id, 0u);
    if (kind == GlObject::Kind::VertexArray && m_vertexArray == id) m_vertexArray = 0;
}

}  // namespace Gl
