#include "platform/render/render_target.h"

#include "platform/render/gl.h"
#include "platform/render/gl_state.h"

RenderTarget::RenderTarget(int width, int height, std::string name)
    : m_texture(std::make_shared<Texture>(std::move(name), width, height)),
      m_depth(GlObject::Kind::Renderbuffer),
      m_framebuffer(GlObject::Kind::Framebuffer) {
    GLint previous = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &previous);
    glBindRenderbuffer(GL_RENDERBUFFER, m_depth.Id());
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer.Id());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_texture->Id(), 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, m_depth.Id());
    bool complete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    if (complete) {
        // New memory may hold anything, and drawing settings left by others may not spare any of it.
        Gl::g_state.SetScissor({});
        Gl::g_state.Clear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT, {0, 0, 0, 0});
    }
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(previous));
    if (!complete) throw std::runtime_error(fmt::format("a render target can't be {} x {}", width, height));
}

void RenderTarget::Bind() const {
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer.Id());
    Gl::g_state.SetViewport({0, 0, Width(), Height()});
}

void RenderTarget::BindScreen() {
    glBindFramebuffer(GL_FRAMEBUFFER, Gl::g_screen.framebuffer);
    Gl::g_state.SetViewport({0, 0, Gl::g_screen.width, Gl::g_screen.height});
}
