/*
 * Fits the interface to the screen. Enabled roots stand in one shared list, and Update runs when a
 * root is enabled, when its frame is set and before each frame. Size gives the screen in units,
 * the object's scale follows from it, and the widgets are marked only when the units per pixel
 * have changed.
 */
#include "platform/ui/root.h"

#include "platform/render/camera.h"
#include "platform/render/window.h"
#include "platform/scene/frame_loop.h"
#include "platform/ui/panel.h"

REFLECT(Root, Component, FIELDS(m_frameWidth, m_frameHeight, m_fit))

static std::vector<Root*> s_activeRoots;

void Root::OnEnable() {
    // The screen may have turned: everything in the frame sees the new one.
    static const bool isJoined = (Engine::Join(Engine::Phase::BeforeFrame, &Root::UpdateAll), true);
    (void)isJoined;
    s_activeRoots.push_back(this);
    Update();
}

void Root::OnDisable() {
    // The list holds bare pointers, so a root has to leave it here.
    std::erase(s_activeRoots, this);
}

void Root::SetFrame(int width, int height, Fit fit) {
    // At least 1: a frame of 0 would make Size 0, and Update divides by it.
    m_frameWidth = std::max(width, 1);
    m_frameHeight = std::max(height, 1);
    m_fit = fit;
    Update();
}

glm::vec2 Root::Size() const {
    glm::vec2 screen(ScreenSize());
    float byWidth = float(m_frameWidth) / screen.x, byHeight = float(m_frameHeight) / screen.y;
    // Inside takes the larger factor: 1280 x 720 on a screen of 1024 x 768 gives 1.25 and 0.94, so
    // the size is 1280 x 960.
    float units = m_fit == Fit::Width ? byWidth : m_fit == Fit::Height ? byHeight : std::max(byWidth, byHeight);
    return screen * units;
}

float Root::UnitsPerPixel() const {
    return Size().y / float(ScreenSize().y);
}

void Root::Update() {
    Object().SetLocalScale(glm::vec3(2 / Size().y));
    // Letters are made for the pixels that they are shown on.
    float before = std::exchange(m_unitsPerPixel, UnitsPerPixel());
    // It starts at 0, so the first update marks every widget.
    if (before == m_unitsPerPixel) return;
    for (Ref<Widget> widget : Object().GetAllInChildren<Widget>(true)) widget->MarkChanged();
}

void Root::UpdateAll() {
    for (Root* root : s_activeRoots) root->Update();
}

Ref<Root> Root::Above(const SceneObject& object) {
    return object.GetInParents<Root>(true);
}

Root& Root::Create(const std::string& name, const std::string& layer, float cameraDepth) {
    int number = Layers::Index(layer);
    SceneObject& object = Scene::Create(name);
    object.SetLayer(number);
    Root& root = object.Add<Root>();
    object.Add<Panel>();
    SceneObject& eye = Scene::Create("Camera", &object);
    eye.SetLayer(number);
    Camera& camera = eye.Add<Camera>();
    camera.SetOrthographic(true);
    camera.SetOrthographicSize(1);
    camera.SetClipPlanes(-10, 10);
    camera.SetLayerMask(1u << number);
    camera.SetClear(Camera::Clear::DepthOnly);
    camera.SetDepth(cameraDepth);
    return root;
}
