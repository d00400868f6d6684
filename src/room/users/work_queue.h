#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/routine.h"

// Routines that must not overlap, in the order added. Only the end of the running one, however it ends, lets the next
// one start.
//   m_queue.Add({this, [this, user] { return Build(user); }});
class WorkQueue {
public:
    void Add(Callback<Routine()> work) { m_waiting.push_back(std::move(work)); }
    void Advance();  // starts the oldest, unless one runs; the owner calls it at its own pace
    void Clear();    // ends the running one too

    bool IsRunning() const { return m_running.IsRunning(); }
    bool HasWaiting() const { return !m_waiting.empty(); }

private:
    std::deque<Callback<Routine()>> m_waiting;
    Routine m_running;
};
