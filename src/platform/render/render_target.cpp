/*
 * Makes framebuffers whose drawing ends up in a texture, either directly or through multisampled
 * buffers that are copied into it afterwards. A shared pointer remembers which target is being
 * drawn to, so that TakeDrawn knows where to copy from. With several samples the texture lags
 * behind until Finish runs, which BindForReading does by itself; without them drawing reaches the
 * texture at once.
 */
#include "platform/render/render_target.h"

#include "platform/render/gl.h"
#include "platform/render/gl_state.h"

// Where drawing goes now; none: the window's own surface.
static const RenderTarget* s_drawn = nullptr;

// Looks at the framebuffer that is bound for drawing at the moment, so the one in question must be
// bound first.
static void CheckComplete(int width, int height) {
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error(fmt::format("a render target can't be {} x {}", width, height));
}

namespace {

// Whoever makes or finishes a target may be drawing elsewhere.
class KeepFramebuffers {
public:
    // Drawing and reading are kept apart because they can be bound to different framebuffers. The
    // destructor puts them back also when CheckComplete throws.
    KeepFramebuffers() {
        glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &m_draw);
        glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &m_read);
    }
    ~KeepFramebuffers() {
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, GLuint(m_draw));
        glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(m_read));
    }

private:
    GLint m_draw = 0, m_read = 0;
};

}  // namespace

RenderTarget::RenderTarget(int width, int height, std::string name)
    : RenderTarget(width, height, std::move(name), Gl::g_screen.samples) {}

RenderTarget::RenderTarget(int width, int height, std::string name, int samples)
    : m_texture(std::make_shared<Texture>(std::move(name), width, height)),
      m_samples(samples),
      m_depth(GlObject::Kind::Renderbuffer),
      m_framebuffer(GlObject::Kind::Framebuffer) {
    KeepFramebuffers keep;
    glBindRenderbuffer(GL_RENDERBUFFER, m_depth.Id());
    // Depth must have as many samples as colour, or the framebuffer is incomplete. Zero samples
    // gives ordinary storage.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, m_samples, GL_DEPTH24_STENCIL8, width, height);
    if (m_samples) {
        // With several samples, drawing goes to a renderbuffer and the texture gets a framebuffer
        // of its own as the place to copy to.
        m_finished = GlObject(GlObject::Kind::Framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, m_finished.Id());
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_texture->Id(), 0);
        CheckComplete(width, height);
        m_color = GlObject(GlObject::Kind::Renderbuffer);
        glBindRenderbuffer(GL_RENDERBUFFER, m_color.Id());
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, m_samples, GL_RGBA8, width, height);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer.Id());
    if (m_samples)
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, m_color.Id());
    else
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_texture->Id(), 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, m_depth.Id());
    CheckComplete(width, height);
    // New memory may hold anything, and drawing settings left by others may not spare any of it.
    Gl::g_state.SetScissor({});
    Gl::g_state.Clear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT, {0, 0, 0, 0});
    // Passes the cleared samples on, so that the texture is transparent black even if nothing is
    // ever drawn.
    Finish();
}

RenderTarget::~RenderTarget() {
    // TakeDrawn would otherwise follow a pointer to a target that is gone.
    if (s_drawn == this) s_drawn = nullptr;
}

void RenderTarget::Bind() const {
    s_drawn = this;
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer.Id());
    Gl::g_state.SetViewport({0, 0, Width(), Height()});
}

void RenderTarget::BindScreen() {
    // Another target can stand in for the window; then that one is remembered as drawn to, not
    // null.
    if (Gl::g_screen.target) return Gl::g_screen.target->Bind();
    s_drawn = nullptr;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    Gl::g_state.SetViewport({0, 0, Gl::g_screen.width, Gl::g_screen.height});
}

void RenderTarget::Finish() const {
    if (!m_samples) return;
    KeepFramebuffers keep;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_framebuffer.Id());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, m_finished.Id());
    // Only the framebuffers are put back at the end; the scissor stays off, so whoever needs one
    // sets it again.
    Gl::g_state.SetScissor({});  // it would cut copies too
    // Both areas are equal because a copy that merges samples can't scale. Depth is not copied.
    glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void RenderTarget::BindForReading() const {
    Finish();
    // Comes after Finish, which restores the earlier read binding on its way out. This one stays
    // bound for the caller.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_samples ? m_finished.Id() : m_framebuffer.Id());
}

void RenderTarget::TakeDrawn(int x, int y) const {
    KeepFramebuffers keep;
    if (s_drawn)
        s_drawn->BindForReading();
    else
        glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, m_framebuffer.Id());
    Gl::g_state.SetScissor({});
    // For a target of 256 x 128 and a start at (10, 20), the area up to (266, 148) lands at (0,
    // 0), without scaling.
    glBlitFramebuffer(x, y, x + Width(), y + Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
}
