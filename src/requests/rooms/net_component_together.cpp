/*
 * Asks the server for a player by name and keeps the server and room number it answers with.
 */
#include "requests/rooms/net_component_together.h"

static constexpr Exchange FIND_PLAYER{PacketType::CS_REQ_FELLOWSHIP, PacketType::SC_ANS_FELLOWSHIP, Exchange::NO_KIND,
                                      Exchange::Results::TwoIsFailure};

void NetComponent_Together::OnComponent() {
    constexpr double PATIENCE = 5;
    if (m_TagetName.empty()) return Failure();
    Report(Ask(FIND_PLAYER, FixedText{std::exchange(m_TagetName, {}), 60})
               .Limit(PATIENCE)
               .Quiet()
               .Then(this, &NetComponent_Together::Answered));
}

void NetComponent_Together::Answered(Outcome& outcome) {
    // Noted before a refusal returns, so that the caller can tell a player who was not found from
    // a server that stayed silent.
    IsAnswered = outcome.IsAnswered();
    if (!outcome) return;
    Name = outcome.Rest.ReadAsString(60);
    Server_UID = outcome.Rest.ReadAsUInt32();
    RoomNum = outcome.Rest.ReadAsInt32();
}
