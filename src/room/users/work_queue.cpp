/*
 * Takes the oldest work off the list before starting it, one at a time.
 */
#include "room/users/work_queue.h"

void WorkQueue::Advance() {
    if (IsRunning() || !HasWaiting()) return;
    Callback<Routine()> work = std::move(m_waiting.front());
    m_waiting.pop_front();
    m_running = work();
}

void WorkQueue::Clear() {
    m_waiting.clear();
    m_running.Stop();
}
