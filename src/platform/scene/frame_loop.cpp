/*
 * Drives the frame: Step advances the clocks, then runs component callbacks, joined services,
 * routines and delayed calls in a fixed order, with destruction and scene switching last.
 * Components stand as plain pointers in one list per callback kind and remember their places
 * there, which makes leaving cheap. Leaving only blanks the entry, and Compact closes the gaps at
 * the start of a frame. Errors are caught around each callback or service and logged, so the rest
 * of the frame goes on.
 */
#include "platform/scene/frame_loop.h"

#include "platform/scene/failure.h"
#include "platform/scene/routine_scheduler.h"
#include "platform/scene/scene_tree.h"
#include "platform/scene/time.h"
#include "platform/scene/time_state.h"

std::vector<FrameLoop::DelayedCall> FrameLoop::calls;
std::array<std::vector<Component*>, 3> FrameLoop::s_lists;
std::array<size_t, 3> FrameLoop::s_gaps{};
std::vector<Ref<Component>> FrameLoop::s_toStart;

// Throws the current exception again to sort it by type, so it must be called from inside a catch
// block. An Error brings its own stack, taken where it was made; for others the stack of this
// place has to do.
void ReportFailure(const char* where, const Component* component) {
    std::string place = where;
    if (component) place = fmt::format("{} of {} ({})", where, component->Class().name, component->Object().Path());
    try {
        throw;
    } catch (const Error& error) {
        Log::Write(Log::Kind::Error, fmt::format("{} failed: {}", place, error.what()), error.Stack());
    } catch (const std::exception& error) {
        Log::Write(Log::Kind::Error, fmt::format("{} failed: {}", place, error.what()), Log::CaptureStack(1));
    } catch (...) {
        Log::Write(Log::Kind::Error, fmt::format("{} failed", place), Log::CaptureStack(1));
    }
}

void FrameLoop::Add(Component& component) {
    uint32_t callbacks = component.Class().callbacks;
    for (int list = 0; list < 3; ++list) {
        // Each bit of the class's callbacks stands for one list: 5, binary 101, joins lists 0 and
        // 2.
        if (!(callbacks >> list & 1)) continue;
        component.m_loopPlaces[size_t(list)] = int32_t(s_lists[size_t(list)].size());
        s_lists[size_t(list)].push_back(&component);
    }
    // Disabling doesn't take the component out of s_toStart, so it can stand there twice; StartNew
    // skips it once it has started.
    if (!component.m_isStarted) s_toStart.push_back(component);
}

void FrameLoop::Remove(Component& component) {
    for (size_t list = 0; list < 3; ++list) {
        int32_t& place = component.m_loopPlaces[list];
        if (place < 0) continue;
        // Blanked rather than erased, because Run may be walking this list and the places of the
        // later components must stay true.
        s_lists[list][size_t(place)] = nullptr;
        ++s_gaps[list];
        place = -1;
    }
}

void FrameLoop::Compact() {
    for (size_t list = 0; list < 3; ++list) {
        auto& components = s_lists[list];
        // Closes up only when more than a quarter is gaps: of 100 entries, 25 gaps stay and 26 are
        // cleared. Entries move here, so this must not happen while Run walks the list.
        if (s_gaps[list] * 4 <= components.size()) continue;
        std::erase(components, nullptr);
        for (size_t i = 0; i < components.size(); ++i) components[i]->m_loopPlaces[list] = int32_t(i);
        s_gaps[list] = 0;
    }
}

// The try stands outside the loop, so that frames without failures pay nothing for it.
template <class Call>
void FrameLoop::Run(List list, Call call) {
    auto& components = s_lists[list];
    size_t count = components.size();  // what becomes active meanwhile begins in the next frame
    for (size_t i = 0; i < count; ++i) {
        try {
            // Both loops share i. After an error the outer loop steps past the component that
            // threw, and the inner one goes on with the next. Entries are read by index because a
            // callback may enable components and so make the list grow and move.
            for (; i < count; ++i) {
                Component* component = components[i];
                // Null is a gap. A component that hasn't had its OnStart is passed over, in fixed
                // steps too.
                if (!component || !component->m_isStarted) continue;
                RunningAs::s_current = component;
                call(*component);
            }
        } catch (...) {
            // If the component was destroyed before the error came, the reference gives null and
            // the report names only the callback.
            ReportFailure(list == FRAME        ? "OnFrame"
                          : list == LATE_FRAME ? "OnLateFrame"
                                               : "OnFixedStep",
                          RunningAs::s_current.As<Component>().Get());
        }
    }
    RunningAs::s_current = nullptr;
}

void FrameLoop::StartNew() {
    // The size is read anew each turn, so what an OnStart enables is started in the same pass.
    for (size_t i = 0; i < s_toStart.size(); ++i) {
        Component* component = s_toStart[i].Get();
        // One that was disabled before its turn is dropped here; Enable queues it again, since
        // m_isStarted is still false.
        if (!component || component->m_isStarted || !component->m_isRunning) continue;
        component->m_isStarted = true;
        RunCallback("OnStart", *component, [component] { component->OnStart(); });
    }
    s_toStart.clear();
}

void FrameLoop::RunDelayedCalls() {
    if (calls.empty()) return;
    double now = Time::SinceStart();
    std::vector<DelayedCall> due;
    for (size_t i = 0; i < calls.size();) {
        if (!calls[i].target) {
            calls.erase(calls.begin() + i);
            continue;
        }
        // Due calls are copied out first, because running them may add to or erase from the list.
        if (calls[i].due <= now) due.push_back(calls[i]);
        ++i;
    }
    // Calls due at the same moment keep the order in which they were scheduled.
    std::ranges::stable_sort(due, {}, &DelayedCall::due);
    for (const DelayedCall& call : due) {
        // An earlier one may have cancelled it.
        auto entry = std::ranges::find(calls, call.id, &DelayedCall::id);
        Component* target = call.target.Get();
        if (entry == calls.end() || !target) continue;
        // A single call leaves the list before it runs, so it may schedule itself again. A
        // repeating one counts on from its due time, so lateness doesn't add up: due at 10 with
        // interval 1 and run at 10.3, it is next due at 11. Run at 15, it is due at 15 again, not
        // once for each missed turn.
        if (call.interval < 0)
            calls.erase(entry);
        else
            entry->due = std::max(entry->due + call.interval, now);
        RunCallback(call.method->name, *target, [&] { call.method->call(*target, {}); });
    }
}

void FrameLoop::Tell(void (*call)(Component&)) {
    for (Ref<Component> component : Scene::FindAll<Component>()) {
        // Components that haven't had their OnCreate hear nothing.
        if (component->m_isCreated) RunCallback("an application notice", *component, [&] { call(*component); });
    }
}

void FrameLoop::ClearLists() {
    calls.clear();
    s_toStart.clear();
    for (auto& list : s_lists) list.clear();
    s_gaps = {};
}

namespace Engine {
namespace {

struct LoopState {
    std::map<Phase, std::deque<Callback<void()>>> services;  // joining moves none of those that run
    bool isDrawing = true;
    bool isPaused = false;
    bool hasQuit = false;
};
LoopState& Loop() {
    static LoopState state;
    return state;
}

void RunServices(Phase phase) {
    if (phase == Phase::Draw && !Loop().isDrawing) return;
    auto& services = Loop().services[phase];
    // What joins meanwhile begins in the next frame.
    for (size_t i = 0, count = services.size(); i < count; ++i) {
        try {
            services[i]();
        } catch (...) {
            ReportFailure("a service of the frame", nullptr);
        }
    }
}

}  // namespace

void Join(Phase phase, Callback<void()> call) {
    Loop().services[phase].push_back(std::move(call));
}

void Step() {
    FrameLoop::Step();
}

void Step(double seconds) {
    Time::Advance(seconds);
    Step();
}

void SetDrawing(bool isDrawing) {
    Loop().isDrawing = isDrawing;
}

void SetPaused(bool isPaused) {
    if (Loop().isPaused == isPaused) return;
    // Set before the components are told, so IsPaused already gives the new state in OnPause.
    Loop().isPaused = isPaused;
    // Game time stands still meanwhile.
    if (!isPaused) Time::g_state.lastReal = Time::RealSinceStart();
    if (isPaused)
        FrameLoop::Tell([](Component& component) { component.OnPause(true); });
    else
        FrameLoop::Tell([](Component& component) { component.OnPause(false); });
}

bool IsPaused() {
    return Loop().isPaused;
}

void SetFocus(bool hasFocus) {
    if (hasFocus)
        FrameLoop::Tell([](Component& component) { component.OnFocus(true); });
    else
        FrameLoop::Tell([](Component& component) { component.OnFocus(false); });
}

void Quit() {
    // The flag is set before anyone is told, so a Quit from within OnQuit returns at once.
    if (std::exchange(Loop().hasQuit, true)) return;
    FrameLoop::Tell([](Component& component) { component.OnQuit(); });
}

void Clear() {
    // Objects end before the lists are emptied, because a component's destructor blanks its entry
    // by place. Joined services and the drawing switch outlast Clear.
    SceneTree::DestroyAll();
    RoutineScheduler::Clear();
    FrameLoop::ClearLists();
    Loop().isPaused = Loop().hasQuit = false;
    Time::g_state = {};
    Time::g_state.lastReal = Time::RealSinceStart();
}

}  // namespace Engine

// A phone says when it puts the game away. A computer falls asleep without a word, so the first frame afterwards tells
// the pause, by the clocks of the last one before it, and its end.
static void TellOfSleep() {
    constexpr double LONGEST_FRAME = 3;
    Time::State& time = Time::g_state;
    double gap = Time::RealSinceStart() - time.lastReal;
    if (gap <= LONGEST_FRAME) return;
    if (Engine::IsPaused()) {  // everybody knows; it only runs in the background
        // Moves the last frame's time up by the gap, so the time away doesn't enter the next
        // delta.
        time.lastReal += gap;
        return;
    }
    time.heldBack = gap;
    Engine::SetPaused(true);
    time.heldBack = 0;
    // This sets lastReal to the present, so after a gap of 600 seconds the frame's delta is still
    // close to 0.
    Engine::SetPaused(false);
}

void FrameLoop::Step() {
    TellOfSleep();
    Time::State& time = Time::g_state;
    double now = Time::RealSinceStart();
    ++time.frame;
    time.unscaledDelta = float(std::max(now - time.lastReal, 0.0));
    time.lastReal = now;
    time.delta = time.unscaledDelta * time.scale;
    time.sinceStart += double(time.delta);

    Compact();
    Engine::RunServices(Engine::Phase::Input);
    // Half a microsecond of grace keeps a step from slipping a frame through rounding.
    for (time.fixedRest += double(time.delta); time.fixedRest >= double(Time::FixedDelta()) - 5e-7;) {
        // What is left over carries into the next frame: with a fixed delta of 0.02, a rest of
        // 0.05 gives two steps and leaves 0.01.
        time.fixedRest -= double(Time::FixedDelta());
        Run(FIXED_STEP, [](Component& component) { component.OnFixedStep(); });
        Engine::RunServices(Engine::Phase::FixedStep);
        RoutineScheduler::ResumeFixedStep();
    }
    // After the fixed steps and before OnFrame, so a component enabled in a fixed step gets
    // OnStart and OnFrame in this frame. One enabled during OnFrame waits for the next.
    StartNew();
    Engine::RunServices(Engine::Phase::BeforeFrame);
    Run(FRAME, [](Component& component) { component.OnFrame(); });
    RoutineScheduler::ResumeFrame();
    RunDelayedCalls();
    Engine::RunServices(Engine::Phase::Animation);
    Run(LATE_FRAME, [](Component& component) { component.OnLateFrame(); });
    Engine::RunServices(Engine::Phase::AfterLate);
    Engine::RunServices(Engine::Phase::Draw);
    RoutineScheduler::ResumeEndOfFrame();
    Engine::RunServices(Engine::Phase::EndOfFrame);
    SceneTree::DestroyDue();
    SceneTree::SwitchScene();
}
