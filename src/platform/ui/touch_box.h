#pragma once

#include "platform/scene/scene_object.h"

// When something happened on the screen.
struct ScreenMoment {
    double time = -1;  // real
    uint64_t frame = 0;

    static ScreenMoment Now();
    bool IsNews() const;  // nobody can have seen it yet and aimed at it
    bool operator==(const ScreenMoment&) const = default;
};

// Which taps count, of those that follow each other in one place. People tap again when nothing seems to happen, and a
// finger may drum on the screen.
//   Every        for keys, steppers and pads
//   One          for what pays, sends or agrees, and for what opens and closes: the next one counts half a second after
//                the last
//   OneWhenSeen  for the same in a window that comes by itself: nor does a tap that was meant for what stood there
#define TAPS_LIST(X) X(Every, 0) X(One, 1) X(OneWhenSeen, 2)

// Where an object can be touched: a box in its own space.
class TouchBox : public Component {
    COMPONENT(TouchBox)
public:
    ENUM_IN_CLASS(Taps, TAPS_LIST)

    glm::vec3 Center() const { return m_center; }
    glm::vec3 Size() const { return m_size; }
    void SetCenter(glm::vec3 center) { m_center = center; }
    void SetSize(glm::vec3 size) { m_size = size; }
    void Set(glm::vec3 center, glm::vec3 size) { m_center = center, m_size = size; }

    Taps GetTaps() const { return m_taps; }
    void SetTaps(Taps taps) { m_taps = taps; }

    // Whether a line through the world, such as a finger's, meets the box; interface boxes are flat. `enter` tells
    // where, in lengths of the direction.
    bool Meets(glm::vec3 origin, glm::vec3 direction, float* enter = nullptr) const;

    // Not counting when only its touches were off for a while.
    const ScreenMoment& ShownSince() const { return m_shownSince; }
    // For an object that is at hand for something else now, as a row that the next entry has come up into.
    static void ShowAnew(const SceneObject& object);
    // The same where it happens by itself, as in a list that others change, and a tap acts at once. Nothing counts of a
    // finger that is down already, or comes down before anybody can have seen the change.
    static void ShowOther(const SceneObject& object);
    // Nobody can have aimed at it yet, and that matters here.
    bool IsUnseen() const { return (m_isOther || m_taps == Taps::OneWhenSeen) && m_shownSince.IsNews(); }

    // The active ones, in no order.
    static std::span<TouchBox* const> All();

    void OnEnable() override;
    void OnDisable() override;

private:
    glm::vec3 m_center{0};
    glm::vec3 m_size{1, 1, 1};
    Taps m_taps = Taps::Every;
    size_t m_place = 0;  // among the active ones
    ScreenMoment m_shownSince;
    bool m_wasHidden = true;
    bool m_isOther = false;  // since then
};
