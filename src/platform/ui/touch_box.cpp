/*
 * Keeps the list of enabled touch boxes and finds where a line meets one. Each box knows its place
 * in s_touchBoxes, so it can leave without a search. A return from hiding, ShowAnew and ShowOther
 * renew m_shownSince; ShowOther also sets m_isOther, which the next return from hiding clears.
 */
#include "platform/ui/touch_box.h"

#include "platform/scene/time.h"
#include "platform/ui/ui_input.h"

REFLECT(TouchBox, Component, FIELDS(m_center, m_size, m_taps))

static std::vector<TouchBox*> s_touchBoxes;

ScreenMoment ScreenMoment::Now() {
    return {Time::RealSinceStart(), Time::FrameCount()};
}

// After a hang of 3 seconds in one frame the half second is over, but the frame count still makes
// it news.
bool ScreenMoment::IsNews() const {
    constexpr double SECONDS = 0.5;
    constexpr int FRAMES = 2;  // a touch has waited while the machine hung
    return Time::RealSinceStart() - time < SECONDS || Time::FrameCount() - frame <= FRAMES;
}

std::span<TouchBox* const> TouchBox::All() {
    return s_touchBoxes;
}

void TouchBox::OnEnable() {
    m_place = s_touchBoxes.size();
    s_touchBoxes.push_back(this);
    if (!std::exchange(m_wasHidden, false)) return;
    m_shownSince = ScreenMoment::Now();
    m_isOther = false;
}

void TouchBox::OnDisable() {
    // The last box fills the gap, so the order of All changes. It must learn its new place before
    // pop_back.
    s_touchBoxes[m_place] = s_touchBoxes.back();
    s_touchBoxes[m_place]->m_place = m_place;
    s_touchBoxes.pop_back();
    // A box that is switched off while its object stays active doesn't count as hidden.
    m_wasHidden = !Object().IsActive();
}

void TouchBox::ShowAnew(const SceneObject& object) {
    for (const Ref<TouchBox>& box : object.GetAllInChildren<TouchBox>(true)) box->m_shownSince = ScreenMoment::Now();
}

void TouchBox::ShowOther(const SceneObject& object) {
    ShowAnew(object);
    for (const Ref<TouchBox>& box : object.GetAllInChildren<TouchBox>(true)) box->m_isOther = true;
    for (const std::shared_ptr<UiTouch>& touch : UiInput::Touches())
        if (touch->pressed && touch->pressed->IsChildOf(object)) touch->mayClick = false;
}

bool TouchBox::Meets(glm::vec3 origin, glm::vec3 direction, float* entry) const {
    // In the box's own space the line is cut with the box's middle plane and sides.
    const glm::mat4& place = Object().WorldMatrix();
    glm::mat3 turn(place);
    if (std::abs(glm::determinant(turn)) < 1e-20f) return false;  // scaled to nothing
    glm::mat3 toLocal = glm::inverse(turn);
    // The direction isn't normalised, so entry counts in lengths of it; it is negative for a box
    // behind the origin.
    glm::vec3 from = toLocal * (origin - glm::vec3(place[3])) - m_center, along = toLocal * direction;
    glm::vec3 half = glm::abs(m_size) * 0.5f;
    float enter = std::numeric_limits<float>::lowest(), leave = std::numeric_limits<float>::max();
    for (int axis = 0; axis < 3; ++axis) {
        if (std::abs(along[axis]) < 1e-12f) {
            if (std::abs(from[axis]) > half[axis]) return false;
            continue;
        }
        // Half 1, from -5 and along 2 give 2 and 3; a negative along swaps near and far, hence min
        // and max.
        float a = (-half[axis] - from[axis]) / along[axis], b = (half[axis] - from[axis]) / along[axis];
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    if (entry) *entry = enter;
    return enter <= leave;
}
