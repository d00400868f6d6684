/*
 * Records the arguments of each call an event makes: the constructor subscribes a handler that
 * appends them as a tuple, and the destructor unsubscribes it, so the event must outlive the
 * recorder.
 */
#pragma once
#include "events/event.h"

// Writes down what an event tells its handlers, while it lives:
//   Heard cash(EventHub::OnChangeCash);
//   ...
//   EXPECT_EQ(cash.All(), (std::vector<std::tuple<int>>{{90}}));
template <class Signature>
class Heard;

template <class... Args>
class Heard<void(Args...)> : public Lifetime {
public:
    using Call = std::tuple<std::decay_t<Args>...>;

    explicit Heard(Event<void(Args...)>& event) : m_event(event) { m_event.Add(this, &Heard::Write); }
    Heard(const Heard&) = delete;
    ~Heard() { m_event.Remove(this, &Heard::Write); }

    int Count() const { return int(m_calls.size()); }
    const std::vector<Call>& All() const { return m_calls; }
    // Needs at least one recorded call, because back() on an empty vector is undefined.
    const Call& Last() const { return m_calls.back(); }
    void Forget() { m_calls.clear(); }

private:
    void Write(Args... args) { m_calls.emplace_back(args...); }

    Event<void(Args...)>& m_event;
    std::vector<Call> m_calls;
};

template <class... Args>
Heard(Event<void(Args...)>&) -> Heard<void(Args...)>;
