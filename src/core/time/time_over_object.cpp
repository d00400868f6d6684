/*
 * Adds up frame times since the last activation and, once they reach the limit, switches the
 * object off or destroys it.
 */
#include "core/time/time_over_object.h"

#include "platform/scene/scene.h"
#include "platform/scene/time.h"

REFLECT(TimeOverObject, Component, FIELDS(time, isRealTime, m_type))

void TimeOverObject::OnFrame() {
    // Checked before this frame is added, so a limit of 0 acts on the first frame.
    if (m_Time >= time) {
        if (m_type == Type::Destroy)
            Scene::Destroy(&Object());
        else
            Object().SetActive(false);
    }
    m_Time += isRealTime ? Time::UnscaledDelta() : Time::Delta();
}
