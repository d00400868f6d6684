/*
 * Works out positions from elapsed real time, for sweeps, endless scrolling and a pull into the
 * cat.
 */
#include "games/shooter/foes/motion.h"

#include "core/rules/math_const.h"
#include "games/shooter/cat/spectrum_cat.h"
#include "platform/scene/time.h"

FlightTime::FlightTime() : m_start(Time::RealSinceStart()) {}

float FlightTime::Seconds() const {
    return float(Time::RealSinceStart() - m_start);
}

float Sweep::X() {
    float x = m_from + m_way * SPEED * m_time.Seconds();
    if (x * m_way < m_limit) return x;
    // A late frame's overshoot is dropped: x = -105 with a limit of 100 returns -100.
    m_from = m_way * m_limit;
    m_way = -m_way;
    m_time = {};
    return m_from;
}

float EndlessScroll::HeightOf(float start, float scrolled) const {
    float highest = lowest + length;
    // fmod keeps the sign of a negative argument: with lowest -700, length 1400, start 0 and
    // scrolled 800 it gives -100, so the height is 600.
    return highest + std::fmod(start - scrolled - highest, length);
}

Routine DrawIntoCat(Ref<SceneObject> thing, Ref<Spectrum_Cat> cat) {
    constexpr float NEAR = 2;  // as a square
    for (FlightTime time;; co_await NextFrame()) {
        glm::vec3 place = thing->LocalPosition(), way = cat->GetPosition() - place;
        float distance = glm::dot(way, way), step = 100 * time.Seconds();
        if (distance <= NEAR) co_return;
        if (distance - step * step < NEAR) break;
        thing->SetLocalPosition(place + MathConst::GetDirection(place, cat->GetPosition()) * step);
    }
    thing->SetLocalPosition(cat->GetPosition());
}
