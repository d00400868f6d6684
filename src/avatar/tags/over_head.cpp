/*
 * Puts a sign at a dancer's head, shrinks it in close shots and moves it off the boards that
 * NamesKeepOff reports. Follow does this anew at each call: FloatOverHead sets the place, Fit the
 * scale, and StepAside measures the result, so it has to come last. The scale and the way aside
 * are remembered between calls, which is why a sign needs its own SignOverHead.
 */
#include "avatar/tags/over_head.h"

#include "app/scene_manager.h"
#include "avatar/tags/names_keep_off.h"
#include "platform/render/camera.h"
#include "platform/scene/time.h"
#include "platform/ui/ui_tools.h"
#include "platform/ui/widget.h"

void SizeOverHead::Fit(SceneObject& sign, const Camera& viewer) {
    constexpr float USUAL = 2;  // half of the height that the camera sees where the dancers stand
    // The first scale is kept, and later parts are taken of it, so that shrinking doesn't add up.
    if (!m_full) m_full = sign.LocalScale();
    glm::vec3 seen = glm::conjugate(viewer.Object().Rotation()) * (sign.Position() - viewer.Object().Position());
    float half = seen.z * std::tan(glm::radians(viewer.FieldOfView()) / 2);
    // At 90 degrees and a distance of 1, half is 1 and the sign gets half its size; from a
    // distance of 2 on it is full. Outside a game, or with the sign behind the camera, it is full
    // too.
    float part = SceneManager::IsIngame() && half > 0 ? std::min(half / USUAL, 1.f) : 1;
    if (std::exchange(m_part, part) != part) sign.SetLocalScale(*m_full * part);
}

void SignOverHead::Follow(SceneObject& sign, Ref<SceneObject> head, glm::vec3 offset, Ref<SceneObject> camera,
                          std::initializer_list<const Widget*> shown) {
    FloatOverHead(sign, head, offset, camera);
    Ref<Camera> viewer = head && camera ? camera->Get<Camera>() : nullptr;
    if (!viewer) return;
    m_size.Fit(sign, *viewer);
    StepAside(sign, *viewer, shown);
}

void SignOverHead::StepAside(SceneObject& sign, const Camera& viewer, std::initializer_list<const Widget*> shown) {
    constexpr float STRENGTH = 8;
    const SceneObject& eye = viewer.Object();
    glm::vec3 seen = glm::conjugate(eye.Rotation()) * (sign.Position() - eye.Position());
    glm::vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    for (const Widget* widget : shown) {
        if (widget->Alpha() == 0) continue;
        Rect area = widget->RectIn(sign);
        low = glm::min(low, glm::vec2(area.x, area.y));
        high = glm::max(high, glm::vec2(area.x + area.width, area.y + area.height));
    }
    // Nothing to move, and a depth of zero must not reach the divisions below.
    if (low.x > high.x || seen.z <= 0) return;
    // From the sign's units to those at a distance of 1: a scale of 0.01 at depth 5 gives 0.002,
    // so a width of 100 is seen as 0.2. This counts on the sign being turned like the camera.
    float unit = sign.WorldScale().x / seen.z;
    glm::vec2 corner = glm::vec2(seen) / seen.z + low * unit, size = (high - low) * unit;
    auto seenAt = [&](glm::vec2 way) { return Rect{corner.x + way.x, corner.y + way.y, size.x, size.y}; };
    const BoardsSeen& boards = NamesKeepOff::SeenBy(viewer);
    glm::vec2 way = WayAround(boards, seenAt({0, 0}));
    // A sign that was hidden takes the whole way at once; one that was shown glides there.
    m_way += (way - m_way) * (std::exchange(m_isShown, true) ? UiTools::SpringPart(STRENGTH, Time::Delta()) : 1);
    m_way += WayAround(boards, seenAt(m_way));  // a sign that rises is faster than that
    // Added to where the sign stands, so its place must be set anew before each call, as Follow
    // does, or the shifts would add up.
    sign.SetPosition(sign.Position() + eye.Rotation() * glm::vec3(m_way * seen.z, 0));
}
