#pragma once

#include "platform/render/drawable.h"
#include "platform/render/render_target.h"
#include "platform/scene/component.h"

// Looks along its object's forward axis. Cameras draw by depth, each only the objects on its layers.
#define CAMERA_CLEAR_LIST(X) X(Color, 0) X(DepthOnly, 1) X(Nothing, 2)

class Camera : public Component {
    COMPONENT(Camera)
public:
    ENUM_IN_CLASS(Clear, CAMERA_CLEAR_LIST)

    float Depth() const { return m_depth; }
    void SetDepth(float depth) { m_depth = depth; }
    uint32_t LayerMask() const { return m_layers; }
    void SetLayerMask(uint32_t layers) { m_layers = layers; }
    void SetClear(Clear clear) { m_clear = clear; }
    Color Background() const { return m_background; }
    void SetBackground(const Color& color) { m_background = color; }
    // The part of the screen or target that it fills, in fractions of it.
    Rect Viewport() const { return m_viewport; }
    void SetViewport(const Rect& fractions) { m_viewport = fractions; }
    bool IsOrthographic() const { return m_isOrthographic; }
    void SetOrthographic(bool isOrthographic) { m_isOrthographic = isOrthographic; }
    float OrthographicSize() const { return m_orthographicSize; }  // half the height that it sees
    void SetOrthographicSize(float halfHeight) { m_orthographicSize = halfHeight; }
    float FieldOfView() const { return m_fieldOfView; }  // vertical, in degrees
    void SetFieldOfView(float degrees) { m_fieldOfView = degrees; }
    void SetClipPlanes(float near, float far) { m_near = near, m_far = far; }
    // Where it draws instead of the screen.
    const std::shared_ptr<RenderTarget>& Target() const { return m_target; }
    void SetTarget(std::shared_ptr<RenderTarget> target) { m_target = std::move(target); }

    glm::vec2 ScreenSize() const;  // of the screen or target that it draws on, in pixels
    Rect PixelRect() const;        // its own part of that
    float Aspect() const;
    glm::mat4 ViewMatrix() const;
    glm::mat4 ProjectionMatrix() const;

    // Screen points are pixels with the origin lower left, viewport points fractions of the camera's picture; z is the
    // distance from the camera.
    glm::vec3 WorldToViewport(glm::vec3 point) const;
    glm::vec3 ViewportToWorld(glm::vec3 point) const;
    glm::vec3 WorldToScreen(glm::vec3 point) const;
    glm::vec3 ScreenToWorld(glm::vec3 point) const;
    glm::vec3 ScreenToViewport(glm::vec3 point) const;
    Ray ScreenRay(glm::vec2 point) const;

    void Render();            // at once, as cameras for one portrait are used
    static void RenderAll();  // every active camera, by depth: the frame's drawing
    // The active cameras by depth.
    static std::vector<Camera*> All();
    // The first one that draws the layer; null when none does.
    static Camera* ForLayer(int layer);

    // The one that films the scene itself: its object has the tag "MainCamera". Null when none is active.
    static Ref<Camera> Main();

    void OnEnable() override;
    void OnDisable() override;

private:
    float m_depth = 0;
    uint32_t m_layers = ~0u;
    Clear m_clear = Clear::Color;
    Color m_background{0, 0, 0, 0};
    Rect m_viewport{0, 0, 1, 1};
    bool m_isOrthographic = false;
    float m_orthographicSize = 1;
    float m_fieldOfView = 60;
    float m_near = 0.3f, m_far = 1000;
    std::shared_ptr<RenderTarget> m_target;
};
