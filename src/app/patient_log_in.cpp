/*
 * Repeats the connection attempt after each refusal, until a link is reported, an attempt gets no
 * answer in time or too little patience is left.
 */
#include "app/patient_log_in.h"

#include "core/waiting/waits.h"
#include "net/link/network_manager.h"
#include "net/login/net_scenario_connect_login_server.h"
#include "platform/scene/time.h"

namespace {

struct Attempt : Lifetime {
    Attempt() { NetworkManager::OnConnectCallback.Add(this, &Attempt::Hear); }
    ~Attempt() { NetworkManager::OnConnectCallback.Remove(this, &Attempt::Hear); }
    void Hear(bool isOpen) { hasLink = isOpen; }

    std::optional<bool> hasLink;  // none while it is under way
};

}  // namespace

Routine LogInPatiently(Ref<NetScenario_ConnectLoginServer> scenario, float patience) {
    constexpr double PAUSE = 3;
    double end = Time::RealSinceStart() + patience;
    // With 10 seconds of patience and a refusal after 1, the pause leaves 6, enough for another
    // attempt.
    for (double left = patience; left > PAUSE && scenario; left = end - Time::RealSinceStart()) {
        Attempt attempt;
        scenario->ServerConnect(float(left));
        co_await Within(left, [&attempt] { return attempt.hasLink.has_value(); });
        // No answer counts as true, so running out of time ends the routine as a link does.
        if (attempt.hasLink.value_or(true)) co_return;
        co_await Seconds(PAUSE);
    }
}
