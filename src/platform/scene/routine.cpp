/*
 * Runs coroutines that wait for frames, times, conditions or one another. A routine runs from its
 * call to its first wait, where Suspend files its handle in one of the scheduler's lists;
 * ResumeList later goes through that list, resumes what is due and keeps the rest. A routine that
 * ends goes to s_finished, from which CollectFinished deletes it and then resumes or stops the one
 * that waited for it. Handles are an index and a generation, so one that is kept too long finds
 * nothing. Stop deletes a waiting routine at once but just marks one that is on the stack.
 */
#include "platform/scene/routine.h"

#include "platform/scene/component.h"
#include "platform/scene/failure.h"
#include "platform/scene/routine_scheduler.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"

namespace {
// Ends a routine whose awaited routine failed; the failure itself was logged where it happened.
struct AwaitedRoutineFailed {};
}  // namespace

void RoutinePromise::Begin(Component* host) {
    using Scheduler = RoutineScheduler;
    m_owner = host ? host : RunningAs::s_current;
    // Stays null if the owner is a plain object or there is none; HasLostOwner then has to watch
    // the owner.
    m_host = host ? host : m_owner.As<Component>().Get();
    if (Scheduler::s_free.empty()) {
        m_index = uint32_t(Scheduler::s_slots.size());
        Scheduler::s_slots.emplace_back();
    } else {
        m_index = Scheduler::s_free.back();
        Scheduler::s_free.pop_back();
    }
    Scheduler::s_slots[m_index].promise = this;
    // Counted up here and again in the destructor: if a routine has generation 1, its slot goes to
    // 2 when it is deleted and to 3 for the next one, so the old handle matches neither.
    ++Scheduler::s_slots[m_index].generation;
    // Needed before the first Enter, because a routine that StartAwaiter refuses goes through
    // Leave without having entered.
    m_outer = RunningAs::s_current;
    if (!m_host) return;
    m_nextOfHost = m_host->m_routines;
    if (m_nextOfHost) m_nextOfHost->m_previousOfHost = this;
    m_host->m_routines = this;
}

// Enter and Leave enclose each stretch of the routine's own code. Meanwhile RunningAs::s_current
// is its owner, and Stop can't delete the frame that is running.
void RoutinePromise::Enter() {
    m_isOnStack = true;
    m_outer = std::exchange(RunningAs::s_current, m_owner);
}

void RoutinePromise::Leave() {
    m_isOnStack = false;
    RunningAs::s_current = m_outer;
}

RoutinePromise::~RoutinePromise() {
    if (m_host) {
        (m_previousOfHost ? m_previousOfHost->m_nextOfHost : m_host->m_routines) = m_nextOfHost;
        if (m_nextOfHost) m_nextOfHost->m_previousOfHost = m_previousOfHost;
    }
    ++RoutineScheduler::s_slots[m_index].generation;
    RoutineScheduler::s_slots[m_index].promise = nullptr;
    RoutineScheduler::s_free.push_back(m_index);
    if (m_parent) m_parent->m_child = nullptr;
    if (m_child) {
        // Cut first, so that stopping the child doesn't lead back up to this routine, which is
        // being deleted.
        m_child->m_parent = nullptr;
        if (m_ownsChild) RoutineScheduler::Stop(*m_child);
    }
}

Routine RoutinePromise::get_return_object() {
    return RoutineScheduler::HandleOf(*this);
}

bool RoutinePromise::StartAwaiter::await_ready() noexcept {
    if (!promise.m_host || promise.m_host->Object().IsActive()) return true;
    Log::Error("A routine can't start: the object {} is not active", promise.m_host->Object().Path());
    // Marks the routine as done and files it for deletion. The false below keeps it suspended, so
    // its body doesn't run and the caller gets a handle that isn't running.
    promise.final_suspend();
    return false;
}

std::suspend_always RoutinePromise::final_suspend() noexcept {
    m_isDone = true;
    Leave();
    // A coroutine can't delete itself here, so its frame waits for CollectFinished. Until then a
    // co_await on it can still see whether it failed.
    RoutineScheduler::s_finished.push_back(RoutineScheduler::HandleOf(*this));
    return {};
}

void RoutinePromise::unhandled_exception() {
    m_hasFailed = true;
    try {
        // Thrown again just to sort it by type: a failure passed on from an awaited routine is not
        // reported a second time.
        throw;
    } catch (const AwaitedRoutineFailed&) {
    } catch (...) {
        ReportFailure("a routine", m_host);
    }
}

void RoutinePromise::Suspend(Wait wait) {
    Leave();
    m_frame = Time::FrameCount();
    m_wait = std::move(wait);
    Routine self = RoutineScheduler::HandleOf(*this);
    // Stopped while it ran, or by Abandon: it goes to be deleted and enters no waiting list.
    if (m_isStopped) {
        RoutineScheduler::s_finished.push_back(self);
        return;
    }
    switch (m_wait.kind) {
        case Wait::Kind::EndOfFrame:
            RoutineScheduler::s_end.push_back(self);
            return;
        case Wait::Kind::FixedStep:
            RoutineScheduler::s_fixed.push_back(self);
            return;
        case Wait::Kind::Seconds:
            m_due = Time::SinceStart() + m_wait.seconds;
            break;
        case Wait::Kind::RealSeconds:
            m_due = Time::RealSinceStart() + m_wait.seconds;
            break;
        default:
            break;
    }
    RoutineScheduler::s_frame.push_back(self);
}

RoutinePromise::RoutineAwaiter RoutinePromise::await_transform(Routine&& routine) {
    return {*this, routine.m_index, routine.m_generation, true};
}
RoutinePromise::RoutineAwaiter RoutinePromise::await_transform(const Routine& routine) {
    return {*this, routine.m_index, routine.m_generation, false};
}

bool RoutinePromise::RoutineAwaiter::await_ready() {
    const auto& slot = RoutineScheduler::s_slots[index];
    // A handle whose slot has moved on counts as finished, and the wait is over at once without a
    // failure.
    RoutinePromise* child = slot.generation == generation ? slot.promise : nullptr;
    if (child && child->m_parent) throw Error("Two routines can't wait for the same one");
    promise.m_hasChildFailed = child && child->m_hasFailed;
    return !child || child->m_isDone;
}

void RoutinePromise::RoutineAwaiter::await_suspend(std::coroutine_handle<RoutinePromise>) {
    RoutinePromise* child = RoutineScheduler::s_slots[index].promise;
    promise.Leave();
    // The waiting routine is in no list now; CollectFinished finds it through the child's
    // m_parent.
    promise.m_child = child;
    promise.m_ownsChild = ownsChild;
    child->m_parent = &promise;
    // It was stopped while it ran. Deleting it also stops the child if it owns it.
    if (promise.m_isStopped) RoutineScheduler::s_finished.push_back(RoutineScheduler::HandleOf(promise));
}

void RoutinePromise::RoutineAwaiter::await_resume() {
    // Ends this routine too, unless it catches the exception. unhandled_exception then marks it as
    // failed, and so the failure climbs to the next one that waits.
    if (promise.m_hasChildFailed) throw AwaitedRoutineFailed();
}

void Routine::Stop() {
    if (RoutinePromise* promise = RoutineScheduler::Find(*this)) RoutineScheduler::Stop(*promise);
}

bool Routine::IsRunning() const {
    const RoutinePromise* promise = RoutineScheduler::Find(*this);
    // A routine that is marked as stopped counts as ended, even while it still runs on to its next
    // wait.
    return promise && !promise->m_isDone && !promise->m_isStopped;
}

RoutinePromise* RoutineScheduler::Find(const Routine& routine) {
    const Slot& slot = s_slots[routine.m_index];
    return slot.generation == routine.m_generation ? slot.promise : nullptr;
}

Routine RoutineScheduler::HandleOf(const RoutinePromise& promise) {
    Routine routine;
    routine.m_index = promise.m_index;
    routine.m_generation = s_slots[promise.m_index].generation;
    return routine;
}

// A host ends its routines itself, which spares nearly all of them the look at their owner.
bool RoutineScheduler::HasLostOwner(const RoutinePromise& promise) {
    // A routine that had no owner from the start isn't an orphan and runs on.
    return !promise.m_host && promise.IsOrphan();
}

// Seconds(0) begun in frame 7 therefore goes on in frame 8 at the earliest. The end of the frame
// and the fixed steps have lists of their own and may come later in the same frame.
bool RoutineScheduler::IsDue(RoutinePromise& promise) {
    // What began to wait in this frame goes on in the next one at the earliest.
    if (promise.m_frame == Time::FrameCount() && promise.m_wait.kind != Wait::Kind::EndOfFrame &&
        promise.m_wait.kind != Wait::Kind::FixedStep)
        return false;
    switch (promise.m_wait.kind) {
        case Wait::Kind::Seconds:
            return Time::SinceStart() >= promise.m_due;
        case Wait::Kind::RealSeconds:
            return Time::RealSinceStart() >= promise.m_due;
        case Wait::Kind::Until:
            return Ask(promise);
        default:
            return true;
    }
}

// The condition lives in the routine and counts as its code: if it stops the routine, that ends after the answer.
bool RoutineScheduler::Ask(RoutinePromise& promise) {
    promise.Enter();
    bool isMet = false;
    try {
        isMet = promise.m_wait.condition();
    } catch (...) {
        ReportFailure("a routine's condition", promise.m_host);
        // A condition that throws would do so again, so the routine ends; ResumeList sees the mark
        // right after IsDue.
        promise.m_isStopped = true;
    }
    promise.Leave();
    return isMet;
}

void RoutineScheduler::ResumeList(List& list) {
    CollectFinished();
    List batch;
    // Routines that wait again while the batch runs go into the emptied list and aren't looked at
    // twice in one pass.
    batch.swap(list);
    size_t kept = 0;
    for (size_t i = 0; i < batch.size(); ++i) {
        // Looked up afresh, as a routine resumed earlier in the batch may have deleted this one.
        RoutinePromise* promise = Find(batch[i]);
        if (!promise) continue;
        // The order counts: a lost owner comes first so that its condition isn't asked any more,
        // and m_isStopped comes last because asking can set it.
        if (HasLostOwner(*promise) || IsDue(*promise) || promise->m_isStopped)
            Resume(*promise);
        else
            batch[kept++] = batch[i];
    }
    // Those that wait on keep their place before those that began to wait meanwhile.
    batch.resize(kept);
    // If B of the batch A, B, C runs and waits again, the batch keeps A, C and the list holds B,
    // which gives A, C, B.
    batch.insert(batch.end(), list.begin(), list.end());
    list.swap(batch);
}

void RoutineScheduler::ResumeFrame() {
    ResumeList(s_frame);
}
void RoutineScheduler::ResumeFixedStep() {
    ResumeList(s_fixed);
}
void RoutineScheduler::ResumeEndOfFrame() {
    ResumeList(s_end);
}

void RoutineScheduler::Resume(RoutinePromise& promise) {
    if (promise.m_isStopped || HasLostOwner(promise)) return Stop(promise);
    promise.Enter();
    std::coroutine_handle<RoutinePromise>::from_promise(promise).resume();
    // Lets a routine that waited for this one go on at once. The promise may be deleted here and
    // must not be used afterwards.
    if (!s_finished.empty()) CollectFinished();
}

void RoutineScheduler::CollectFinished() {
    while (!s_finished.empty()) {
        RoutinePromise* promise = Find(s_finished.back());
        s_finished.pop_back();
        if (!promise) continue;
        bool wasStopped = promise->m_isStopped;
        // Passed on before Delete, after which the promise is gone; the parent's await_resume
        // reads it.
        if (promise->m_parent) promise->m_parent->m_hasChildFailed = promise->m_hasFailed;
        RoutinePromise* parent = Delete(*promise);
        if (!parent) continue;
        // Nobody can tell a waiting routine that the other has finished when it was stopped: both end.
        if (wasStopped)
            Stop(*parent);
        else
            Resume(*parent);
    }
}

RoutinePromise* RoutineScheduler::Delete(RoutinePromise& promise) {
    // Its variables' destructors may stop this routine again, or the one that waits for it.
    Routine parent = promise.m_parent ? HandleOf(*promise.m_parent) : Routine();
    // Makes a Stop from those destructors set just the mark and not destroy the frame a second
    // time. The parent is kept as a handle, so it comes back as null if it was deleted meanwhile.
    promise.m_isOnStack = true;
    std::coroutine_handle<RoutinePromise>::from_promise(promise).destroy();
    return Find(parent);
}

void RoutineScheduler::Stop(RoutinePromise& promise) {
    // It is in s_finished already, and the routine that waits for it will go on as usual.
    if (promise.m_isDone) return;
    promise.m_isStopped = true;
    if (promise.m_isOnStack) return;  // it ends at its next wait
    if (RoutinePromise* parent = Delete(promise)) Stop(*parent);
}

void RoutineScheduler::StopAll(Component& host) {
    // Handles are collected first because Stop deletes promises and unlinks them from the very
    // list that this walks. One that has gone by its turn is passed over.
    std::vector<Routine> routines;
    for (RoutinePromise* promise = host.m_routines; promise; promise = promise->m_nextOfHost)
        routines.push_back(HandleOf(*promise));
    for (Routine& routine : routines) routine.Stop();
}

void RoutineScheduler::Forget(Component& host) {
    StopAll(host);
    // Those that have ended are deleted later, when their component is gone.
    for (RoutinePromise* promise = std::exchange(host.m_routines, nullptr); promise;) {
        RoutinePromise* next = promise->m_nextOfHost;
        // The destructor then leaves the component's list alone, which may no longer exist by that
        // time.
        promise->m_host = nullptr;
        promise->m_nextOfHost = promise->m_previousOfHost = nullptr;
        promise = next;
    }
}

void RoutineScheduler::Clear() {
    // Not to be called from inside a routine, as Delete doesn't look at m_isOnStack. Slot 0, where
    // a default Routine points, is passed over. The slots keep their generations, so old handles
    // still find nothing afterwards.
    for (size_t i = 1; i < s_slots.size(); ++i)
        if (RoutinePromise* promise = s_slots[i].promise) Delete(*promise);
    for (List* list : {&s_frame, &s_fixed, &s_end, &s_finished}) list->clear();
}
