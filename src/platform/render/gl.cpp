/*
 * Keeps track of the current graphics context and frees the objects made in it. Contexts are
 * numbered, and an object remembers the number it was made under, so once that context is gone its
 * id is dropped without a call to the driver. ContextCreated must come before any object is made,
 * and the thread that calls it counts as the drawing thread. Objects released on other threads
 * wait in a locked list until DeleteWaiting.
 */
#include "platform/render/gl.h"

#include "platform/render/gl_state.h"

namespace Gl {

Screen g_screen;

struct WaitingObject {
    GlObject::Kind kind;
    GLuint id;
};
static std::mutex s_waitingLock;
static std::vector<WaitingObject> s_waiting;
// Ids mean something only in the context that gave them: 0 while there is none.
static std::atomic<uint32_t> s_context = 0;
// Not reset when a context goes, so the next one gets a new number and older objects stay dead.
static uint32_t s_contextCount = 0;
static std::thread::id s_drawingThread;

static void DeleteNow(GlObject::Kind kind, GLuint id) {
    g_state.Forget(kind, id);
    switch (kind) {
        case GlObject::Kind::Texture:
            return glDeleteTextures(1, &id);
        case GlObject::Kind::Buffer:
            return glDeleteBuffers(1, &id);
        case GlObject::Kind::VertexArray:
            return glDeleteVertexArrays(1, &id);
        case GlObject::Kind::Framebuffer:
            return glDeleteFramebuffers(1, &id);
        case GlObject::Kind::Renderbuffer:
            return glDeleteRenderbuffers(1, &id);
        case GlObject::Kind::Program:
            return glDeleteProgram(id);
    }
}

void ContextCreated() {
    s_drawingThread = std::this_thread::get_id();
    s_context = ++s_contextCount;
    g_state = {};
}

void ContextGone() {
    s_context = 0;
    std::lock_guard lock(s_waitingLock);
    // These ids died with their context. In the next one the same numbers may belong to other
    // objects.
    s_waiting.clear();
}

void DeleteWaiting() {
    std::vector<WaitingObject> waiting;
    {
        std::lock_guard lock(s_waitingLock);
        // Taken out under the lock, deleted without it, so other threads don't wait for the
        // driver.
        waiting.swap(s_waiting);
    }
    for (WaitingObject object : waiting) DeleteNow(object.kind, object.id);
}

std::string TakeErrors() {
    std::string text;
    // A lost context reports errors without end.
    for (int count = 0; count < 16; ++count) {
        GLenum error = glGetError();
        if (error == GL_NO_ERROR) break;
        if (!text.empty()) text += ", ";
        switch (error) {
            case GL_INVALID_ENUM:
                text += "invalid enum";
                break;
            case GL_INVALID_VALUE:
                text += "invalid value";
                break;
            case GL_INVALID_OPERATION:
                text += "invalid operation";
                break;
            case GL_INVALID_FRAMEBUFFER_OPERATION:
                text += "invalid framebuffer operation";
                break;
            case GL_OUT_OF_MEMORY:
                text += "out of memory";
                break;
            default:
                text += fmt::format("error {:#x}", error);
        }
    }
    return text;
}

}  // namespace Gl

GlObject::GlObject(Kind kind) : m_context(Gl::s_context), m_kind(kind) {
    if (!m_context) throw std::runtime_error("there is no window to make graphics objects in");
    switch (kind) {
        case Kind::Texture:
            glGenTextures(1, &m_id);
            break;
        case Kind::Buffer:
            glGenBuffers(1, &m_id);
            break;
        case Kind::VertexArray:
            glGenVertexArrays(1, &m_id);
            break;
        case Kind::Framebuffer:
            glGenFramebuffers(1, &m_id);
            break;
        case Kind::Renderbuffer:
            glGenRenderbuffers(1, &m_id);
            break;
        case Kind::Program:
            m_id = glCreateProgram();
            break;
    }
}

GlObject& GlObject::operator=(GlObject&& other) noexcept {
    // The other object takes over what this one held and releases it when it is destroyed. The
    // move constructor starts out empty, so there the source ends up empty.
    std::swap(m_id, other.m_id);
    std::swap(m_context, other.m_context);
    std::swap(m_kind, other.m_kind);
    return *this;
}

bool GlObject::IsAlive() const {
    return m_id && m_context == Gl::s_context;
}

GlObject::~GlObject() {
    // Empty and moved-from objects end here, as do those that outlived their context.
    if (!IsAlive()) return;
    if (std::this_thread::get_id() == Gl::s_drawingThread) {
        Gl::DeleteNow(m_kind, m_id);
        return;
    }
    std::lock_guard lock(Gl::s_waitingLock);
    Gl::s_waiting.push_back({m_kind, m_id});
}
