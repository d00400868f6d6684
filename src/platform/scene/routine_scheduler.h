#pragma once

#include "platform/scene/routine.h"

// Resumes the routines when what they wait for has come. Only the frame loop calls it.
class RoutineScheduler {
public:
    static void ResumeFrame();  // next frame, seconds and conditions
    static void ResumeFixedStep();
    static void ResumeEndOfFrame();
    static void StopAll(Component& host);
    static void Forget(Component& host);  // stops all, as the component is being deleted
    static void Clear();

private:
    friend struct RoutinePromise;
    friend class Routine;

    struct Slot {
        RoutinePromise* promise;
        uint32_t generation;
    };
    using List = std::vector<Routine>;

    static RoutinePromise* Find(const Routine& routine);
    static Routine HandleOf(const RoutinePromise& promise);
    static void ResumeList(List& list);
    static bool HasLostOwner(const RoutinePromise& promise);
    static bool IsDue(RoutinePromise& promise);
    static bool Ask(RoutinePromise& promise);
    static void Resume(RoutinePromise& promise);             // ends it instead, if it was stopped or its owner is gone
    static RoutinePromise* Delete(RoutinePromise& promise);  // gives the routine that waited for it
    static void CollectFinished();
    static void Stop(RoutinePromise& promise);

    static inline std::vector<Slot> s_slots{1};
    static inline std::vector<uint32_t> s_free;
    static inline List s_frame, s_fixed, s_end, s_finished;
};
