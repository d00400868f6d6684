/*
 * Answers for game time, real time and the calendar. Frame times come straight from g_state; the
 * other two come from the system or, in manual mode, from counters that Advance moves.
 * RealSinceStart and UtcTicks both take off heldBack, so they hide the same stretch of time.
 */
#include "platform/scene/time.h"

#include <ctime>

#include "platform/scene/time_state.h"

namespace Time {
namespace {

constexpr int64_t TICKS_PER_SECOND = 10'000'000;
constexpr int64_t UNIX_EPOCH_TICKS = 621'355'968'000'000'000;

struct ManualClock {
    bool isUsed = false;
    double real = 0;
    int64_t ticks = 0;
};
ManualClock s_manual;

double ReadClock() {
    // Unlike the monotonic clock, this one runs on while the device sleeps.
    timespec now;
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}
double s_processStart = ReadClock();

int64_t ReadCalendar() {
    if (s_manual.isUsed) return s_manual.ticks;
    timespec now;
    clock_gettime(CLOCK_REALTIME, &now);
    // One tick is 100 ns, hence the division; the offset moves the start from 1970 to year 1.
    return UNIX_EPOCH_TICKS + now.tv_sec * TICKS_PER_SECOND + now.tv_nsec / 100;
}

}  // namespace

State g_state;

float Delta() {
    return g_state.delta;
}
float UnscaledDelta() {
    return g_state.unscaledDelta;
}
float FixedDelta() {
    return 0.02f;
}
double SinceStart() {
    return g_state.sinceStart;
}
uint64_t FrameCount() {
    return g_state.frame;
}
float Scale() {
    return g_state.scale;
}
void SetScale(float scale) {
    g_state.scale = std::max(scale, 0.0f);
}
double RealSinceStart() {
    return (s_manual.isUsed ? s_manual.real : ReadClock() - s_processStart) - g_state.heldBack;
}

int64_t UtcTicks() {
    // Holding back 1.5 s takes off 15,000,000 ticks.
    return ReadCalendar() - int64_t(std::llround(g_state.heldBack * TICKS_PER_SECOND));
}

int64_t LocalTicks() {
    int64_t utc = UtcTicks();
    // Only the zone lookup needs whole seconds; the offset is added to the full ticks, so the
    // fraction survives.
    time_t seconds = (utc - UNIX_EPOCH_TICKS) / TICKS_PER_SECOND;
    tm local{};
    localtime_r(&seconds, &local);
    return utc + local.tm_gmtoff * TICKS_PER_SECOND;
}

void UseManualClock(int64_t utcTicks) {
    s_manual = {true, 0, utcTicks};
    // Manual real time starts again at 0, and lastReal has to follow it.
    g_state.lastReal = 0;
}

void Advance(double seconds) {
    s_manual.real += seconds;
    s_manual.ticks += int64_t(std::llround(seconds * TICKS_PER_SECOND));
}

void UseRealClock() {
    s_manual.isUsed = false;
    // The flag must be cleared first, or RealSinceStart would still answer with manual time.
    g_state.lastReal = RealSinceStart();
}

bool IsManual() {
    return s_manual.isUsed;
}

}  // namespace Time
