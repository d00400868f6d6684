/*
 * Keeps the lists of shown drawables and active cameras and draws the picture from them. The first
 * camera to be enabled joins RenderAll to the draw phase; it renders the cameras by depth, and
 * each collects parts from the drawables, sorts them and draws them. The conversions between
 * world, viewport and screen points use the same position, lens and pixel rectangle as the
 * drawing, so that a point lands where it is seen.
 */
#include "platform/render/camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "platform/render/gl_state.h"
#include "platform/render/window.h"
#include "platform/scene/failure.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene_object.h"

REFLECT(Camera, Component,
        FIELDS(m_depth, m_layers, m_clear, m_background, m_viewport, m_isOrthographic, m_orthographicSize,
               m_fieldOfView, m_near, m_far))

static std::vector<Drawable*>& Drawables() {
    static std::vector<Drawable*> all;
    return all;
}

// A place below 0 means not listed, so showing or hiding twice does nothing.
void Drawable::Show() {
    if (m_place >= 0) return;
    m_place = int(Drawables().size());
    Drawables().push_back(this);
}

void Drawable::Hide() {
    if (m_place < 0) return;
    // The last one takes its place: the order of drawing comes from the parts, not from here.
    Drawables().back()->m_place = m_place;
    // Of A, B, C, hiding A leaves C, B, without moving the rest.
    Drawables()[size_t(m_place)] = Drawables().back();
    Drawables().pop_back();
    // Comes last, because the hidden one may itself be the back, whose place was written above.
    m_place = -1;
}

static std::vector<Camera*> s_cameras;  // active, in the order of their enabling

// Nothing is drawn before there is a camera, so the first one joins the frame for all.
static void JoinDrawing() {
    // A static is initialized once, so however many cameras are enabled, the phase is joined a
    // single time.
    static const bool isJoined = (Engine::Join(Engine::Phase::Draw, &Camera::RenderAll), true);
    (void)isJoined;
}

void Camera::OnEnable() {
    JoinDrawing();
    s_cameras.push_back(this);
}

void Camera::OnDisable() {
    std::erase(s_cameras, this);
}

std::vector<Camera*> Camera::All() {
    std::vector<Camera*> sorted = s_cameras;
    // Sorts a copy and keeps equal depths in the order of their enabling.
    std::ranges::stable_sort(sorted, {}, &Camera::m_depth);
    return sorted;
}

// The layer is a bit number from 0 to 31. Of equal depths the camera enabled first wins, as in
// All.
Camera* Camera::ForLayer(int layer) {
    Camera* first = nullptr;
    for (Camera* camera : s_cameras)
        if (camera->m_layers >> layer & 1 && (!first || camera->m_depth < first->m_depth)) first = camera;
    return first;
}

glm::vec2 Camera::ScreenSize() const {
    return m_target ? glm::vec2(m_target->Width(), m_target->Height()) : glm::vec2(::ScreenSize());
}

Ref<Camera> Camera::Main() {
    for (Camera* camera : s_cameras)
        if (camera->Object().Tag() == "MainCamera") return camera;
    return nullptr;
}

Rect Camera::PixelRect() const {
    float width = ScreenSize().x, height = ScreenSize().y;
    // Whole pixels, so that neighbouring cameras neither overlap nor leave a gap.
    float left = std::round(m_viewport.x * width), bottom = std::round(m_viewport.y * height);
    // The size is the difference of two rounded edges: two halves of 101 pixels become 0 to 51 and
    // 51 to 101.
    return {left, bottom, std::round((m_viewport.x + m_viewport.width) * width) - left,
            std::round((m_viewport.y + m_viewport.height) * height) - bottom};
}

float Camera::Aspect() const {
    Rect pixels = PixelRect();
    // An empty rectangle counts as square, so that the projection does not divide by zero.
    return pixels.height > 0 && pixels.width > 0 ? pixels.width / pixels.height : 1;
}

glm::mat4 Camera::ViewMatrix() const {
    // The object's scale says nothing about where it looks.
    glm::mat4 view = glm::mat4_cast(glm::conjugate(Object().Rotation()));
    // The inverse of the object's pose: a point is first moved by the negative position, then
    // turned back by the conjugate.
    return glm::translate(view, -Object().Position());
}

glm::mat4 Camera::ProjectionMatrix() const {
    if (m_isOrthographic) {
        float width = m_orthographicSize * Aspect();
        return glm::orthoLH_NO(-width, width, -m_orthographicSize, m_orthographicSize, m_near, m_far);
    }
    return glm::perspectiveLH_NO(glm::radians(m_fieldOfView), Aspect(), m_near, m_far);
}

glm::vec3 Camera::WorldToViewport(glm::vec3 point) const {
    glm::vec4 seen = ViewMatrix() * glm::vec4(point, 1);
    glm::vec4 projected = ProjectionMatrix() * seen;
    // In perspective w is 0 for a point level with the camera.
    float w = projected.w != 0 ? projected.w : 1;
    // z is the distance along the forward axis, not the projected depth, so ViewportToWorld can
    // take the result back.
    return {projected.x / w * 0.5f + 0.5f, projected.y / w * 0.5f + 0.5f, seen.z};
}

glm::vec3 Camera::ViewportToWorld(glm::vec3 point) const {
    // In perspective the visible height grows with distance: at 60 degrees and z = 10 half of it
    // is about 5.77.
    float halfHeight = m_isOrthographic ? m_orthographicSize : std::tan(glm::radians(m_fieldOfView) * 0.5f) * point.z;
    glm::vec3 seen((point.x * 2 - 1) * halfHeight * Aspect(), (point.y * 2 - 1) * halfHeight, point.z);
    return Object().Position() + Object().Rotation() * seen;
}

glm::vec3 Camera::WorldToScreen(glm::vec3 point) const {
    glm::vec3 viewport = WorldToViewport(point);
    Rect pixels = PixelRect();
    return {pixels.x + viewport.x * pixels.width, pixels.y + viewport.y * pixels.height, viewport.z};
}

glm::vec3 Camera::ScreenToViewport(glm::vec3 point) const {
    Rect pixels = PixelRect();
    return {(point.x - pixels.x) / std::max(pixels.width, 1.f), (point.y - pixels.y) / std::max(pixels.height, 1.f),
            point.z};
}

glm::vec3 Camera::ScreenToWorld(glm::vec3 point) const {
    return ViewportToWorld(ScreenToViewport(point));
}

Ray Camera::ScreenRay(glm::vec2 point) const {
    glm::vec3 origin = ScreenToWorld({point, m_near});
    // Orthographic rays are parallel; in perspective they spread from the camera's position, which
    // needs a near plane above 0 to give a direction.
    return {origin, m_isOrthographic ? Object().Forward() : glm::normalize(origin - Object().Position())};
}

void Camera::Render() {
    Rect pixels = PixelRect();
    if (pixels.width < 1 || pixels.height < 1) return;
    if (m_target)
        m_target->Bind();
    else
        RenderTarget::BindScreen();
    glm::ivec4 area(pixels.x, pixels.y, pixels.width, pixels.height);
    Gl::g_state.SetViewport(area);
    if (m_clear != Clear::Nothing) {
        // Clearing ignores the viewport but obeys the scissor; without it the pictures of other
        // cameras would be wiped too.
        Gl::g_state.SetScissor(area);
        Gl::g_state.Clear(m_clear == Clear::Color ? GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT : GL_DEPTH_BUFFER_BIT,
                          {m_background.r, m_background.g, m_background.b, m_background.a});
        Gl::g_state.SetScissor({});
    }

    View view{ProjectionMatrix() * ViewMatrix(), Object().Position(), Object().Forward(), m_layers, pixels, this};
    static std::vector<Drawable::Part> s_memory;  // a camera may be drawn while another one draws
    // Taking the memory leaves the static list empty, so a Render within this one works on a list
    // of its own.
    std::vector<Drawable::Part> parts = std::move(s_memory);
    parts.clear();
    // Collect must not show or hide a drawable, as that would change the list under this loop.
    for (Drawable* drawable : Drawables()) {
        size_t first = parts.size();
        drawable->Collect(view, parts);
        for (size_t i = first; i < parts.size(); ++i) parts[i].drawable = drawable;
    }
    std::ranges::stable_sort(parts, [](const Drawable::Part& a, const Drawable::Part& b) {
        if (a.sortingOrder != b.sortingOrder) return a.sortingOrder < b.sortingOrder;
        if (a.renderQueue != b.renderQueue) return a.renderQueue < b.renderQueue;
        // Below 2500 the nearest comes first, so that it hides what lies behind; from 2500 on the
        // farthest does, as blending needs what lies behind to be there already.
        return a.renderQueue < 2500 ? a.distance < b.distance : a.distance > b.distance;
    });
    for (const Drawable::Part& part : parts) {
        // A part that fails is reported and the others are still drawn.
        try {
            part.drawable->Draw(view, part);
        } catch (...) {
            ReportFailure("drawing", this);
        }
    }
    s_memory = std::move(parts);
    if (m_target) m_target->Finish();
}

void Camera::RenderAll() {
    // Whatever no camera fills is black, never the last frame.
    RenderTarget::BindScreen();
    Gl::g_state.Clear(GL_COLOR_BUFFER_BIT, {0, 0, 0, 1});
    for (Camera* camera : All()) {
        try {
            camera->Render();
        } catch (...) {
            ReportFailure("drawing", camera);
        }
    }
    // A camera with a target leaves that bound, so the screen is bound again for what follows.
    RenderTarget::BindScreen();
}
