#pragma once

#include "platform/scene/entity.h"

// Says whose code is running, for as long as it lives: the free routines that start meanwhile end with that owner.
// Whatever calls somebody on another's behalf (an event, a message, a stored callback) holds one.
class RunningAs {
public:
    explicit RunningAs(Ref<Entity> owner) : m_outer(std::exchange(s_current, owner)) {}
    RunningAs(const RunningAs&) = delete;
    ~RunningAs() { s_current = m_outer; }

private:
    friend class FrameLoop;
    friend struct RoutinePromise;

    static inline Ref<Entity> s_current;
    Ref<Entity> m_outer;
};
