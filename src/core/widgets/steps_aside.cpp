/*
 * Moves a sign to the first candidate place where it finds nothing below that reacts to touch.
 * OnFrame offers the current place first, so a sign whose place is still free doesn't jump;
 * TakePlace offers only the listed places. Choose tries them in order through IsFree, which probes
 * a grid of points.
 */
#include "core/widgets/steps_aside.h"

#include "lobby/avatar/character_window_ui.h"
#include "platform/render/camera.h"
#include "platform/scene/time.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/widget.h"

REFLECT(StepsAside, Component, FIELDS(m_sign, m_places))

// A window's ground takes touches too, but does nothing with them.
static bool DoesSomething(const SceneObject& object) {
    if (object.Get<CharacterWindowUI>()) return false;
    for (size_t i = 0; i < object.ComponentCount(); ++i)
        for (const char* touch : {"OnPress", "OnClick", "OnDrag"})
            if (object.ComponentAt(i).Class().FindMethod(touch)) return true;
    return false;
}

void StepsAside::OnFrame() {
    constexpr float SECONDS_BETWEEN_LOOKS = 0.25f;
    // Runs on while the sign is hidden, so one that reappears is checked at once if the wait is
    // over.
    m_untilNextLook -= Time::Delta();
    if (m_untilNextLook > 0 || !m_sign->IsVisible()) return;
    m_untilNextLook = SECONDS_BETWEEN_LOOKS;
    Choose({Object().LocalPosition()});
}

void StepsAside::TakePlace() {
    Choose({});
}

// Where no place is free, it stays.
void StepsAside::Choose(std::vector<glm::vec3> places) {
    std::vector<Ref<TouchBox>> own = Object().GetAllInChildren<TouchBox>();
    // Nothing moves while one of the sign's own boxes is pressed.
    if (std::ranges::any_of(own, [](const auto& box) { return UiInput::IsPressed(box->Object()); })) return;
    // Boxes that were off already leave the list, or the last loop would switch them on.
    std::erase_if(own, [](const auto& box) { return !box->IsEnabled(); });
    places.insert(places.end(), m_places.begin(), m_places.end());
    for (const auto& box : own) box->SetEnabled(false);  // what lies below them counts
    auto free = std::ranges::find_if(places, [this](glm::vec3 place) { return IsFree(place); });
    for (const auto& box : own) box->SetEnabled(true);
    if (free != places.end()) Object().SetLocalPosition(*free);
}

bool StepsAside::IsFree(glm::vec3 place) const {
    constexpr float STEP = 40;  // no button is smaller, and a strip of one at the edge does no harm
    Camera* camera = Camera::ForLayer(Object().Layer());
    if (!camera) return true;
    // A sign of 100 by 60 gets 3 by 2 points, at x -33.3, 0 and 33.3 and y -15 and 15 from the
    // place.
    glm::vec2 size(float(m_sign->Width()), float(m_sign->Height())), steps = glm::ceil(size / STEP);
    for (float x = 0.5f; x < steps.x; ++x)
        for (float y = 0.5f; y < steps.y; ++y) {
            glm::vec3 point = place + glm::vec3(size * (glm::vec2(x, y) / steps - 0.5f), 0);
            const SceneObject* below =
                UiInput::ObjectAt(glm::vec2(camera->WorldToScreen(Object().Parent()->ToWorld(point)))).object;
            if (below && DoesSomething(*below)) return false;
        }
    return true;
}
