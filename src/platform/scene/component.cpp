/*
 * Takes a component through creation, enabling and disabling, and queues its delayed calls. Wake
 * runs OnCreate once and then enables; Enable and Disable join or leave the frame lists before
 * their callback runs. Delayed calls sit in the shared FrameLoop::calls, which the frame loop
 * works through.
 */
#include "platform/scene/component.h"

#include "platform/scene/failure.h"
#include "platform/scene/routine_scheduler.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/scene_tree.h"
#include "platform/scene/time.h"

const ClassInfo& Component::StaticClass() {
    static const ClassInfo info{"Component", nullptr, nullptr, 0, {}, {}, 0};
    return info;
}

Component::~Component() {
    RoutineScheduler::Forget(*this);
    // The frame lists hold plain pointers, so the component must be out of them before its memory
    // goes.
    FrameLoop::Remove(*this);
}

const std::string& Component::Name() const {
    return m_object->Name();
}

bool Component::IsActive() const {
    return m_isEnabled && m_object->IsActive();
}

void Component::SetEnabled(bool isEnabled) {
    if (m_isEnabled == isEnabled) return;
    m_isEnabled = isEnabled;
    // Before creation only the flag changes; Wake reads it later through IsActive.
    if (!m_isCreated) return;
    if (!isEnabled)
        Disable();
    else if (m_object->IsActive())
        Enable();
}

void Component::Wake() {
    if (!m_isCreated) {
        m_isCreated = true;
        RunCallback("OnCreate", *this, [this] { OnCreate(); });
    }
    // Asked only after OnCreate, which may have disabled the component or its object.
    if (IsActive()) Enable();
}

void Component::Enable() {
    if (m_isRunning) return;
    // Set before the callback, so that an OnEnable which disables its own component still gets its
    // OnDisable.
    m_isRunning = true;
    FrameLoop::Add(*this);
    RunCallback("OnEnable", *this, [this] { OnEnable(); });
}

void Component::Disable() {
    if (!m_isRunning) return;
    m_isRunning = false;
    FrameLoop::Remove(*this);
    RunCallback("OnDisable", *this, [this] { OnDisable(); });
}

static const MethodInfo& MethodOf(const Component& component, std::string_view operation) {
    const MethodInfo* method = component.Class().FindMethod(operation);
    if (!method) throw Error(fmt::format("{} has no operation {}", component.Class().name, operation));
    return *method;
}

void Component::CallLater(std::string_view operation, float delay) {
    // A negative interval marks a call that runs once.
    CallRepeating(operation, delay, -1);
}

void Component::CallRepeating(std::string_view operation, float delay, float interval) {
    static uint64_t nextId = 0;
    // MethodOf throws on an unknown name before anything is queued. At 10 seconds of game time, a
    // delay of 2 makes the call due at 12.
    FrameLoop::calls.push_back({this, &MethodOf(*this, operation), Time::SinceStart() + delay, interval, ++nextId});
}

void Component::CancelCalls(std::string_view operation) {
    std::erase_if(FrameLoop::calls, [&](const FrameLoop::DelayedCall& call) {
        return call.target == this && call.method->name == operation;
    });
}

void Component::CancelCalls() {
    std::erase_if(FrameLoop::calls, [&](const FrameLoop::DelayedCall& call) { return call.target == this; });
}

bool Component::IsCallPending(std::string_view operation) const {
    return std::ranges::any_of(FrameLoop::calls, [&](const FrameLoop::DelayedCall& call) {
        return call.target == this && call.method->name == operation;
    });
}

void Component::StopRoutines() {
    RoutineScheduler::StopAll(*this);
}
