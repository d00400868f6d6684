/*
 * Sends mission scores and turns the server's messages about a boss fight into events on EventHub.
 * RecvScore picks by sub type: INIT is read by hand, as a roster of varying length follows the
 * boss's life, while the others go through PassOn, which takes the field types from the event. The
 * second channel shares sending and roster, but raises its own events.
 */
#include "modes/explorer/explorer_channel.h"

#include "events/event_hub.h"
#include "modes/explorer/explorer_types.h"

namespace {

template <class Field>
Field Read(Packet& packet) {
    static_assert(sizeof(Field) == 1 || sizeof(Field) == 4);
    if constexpr (sizeof(Field) == 1) return packet.ReadAsByte();
    return packet.ReadAsUInt32();
}

template <class... Fields>
std::optional<std::tuple<Fields...>> ReadFieldsOf(const Event<void(Fields...)>&, Packet& packet) {
    // Adds up the fields and not the tuple, whose padding would count too: a uint32_t and a
    // uint8_t need 5 bytes, not 8. Too short a message raises no event.
    if (packet.Left() < int((sizeof(Fields) + ...))) return std::nullopt;
    // Braces guarantee reading from left to right; as arguments in parentheses the fields could be
    // read in any order.
    return std::tuple<Fields...>{Read<Fields>(packet)...};
}

// A message whose fields are the event's.
void PassOn(const auto& event, Packet& packet) {
    if (auto fields = ReadFieldsOf(event, packet)) std::apply(event, *fields);
}

}  // namespace

void ExplorerChannel::SendScore(const MissionReport& report) {
    Send(SCORE, report.mission, report.score, uint8_t(report.judge), report.combo);
}

ExplorerChannel::Roster ExplorerChannel::ReadRoster(Packet& packet) {
    constexpr int BYTES_OF_ONE = 6;
    Roster roster;
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= BYTES_OF_ONE; --left) {
        ExplorerData one{packet.ReadAsUInt32(), packet.ReadAsByte(), packet.ReadAsByte()};
        // Tested only after reading, so an entry that is dropped still moves the packet on to the
        // next one.
        bool isKnown = one.TEAM >= 1 && one.TEAM <= 3 && (one.IsDealer() || one.CLASS == ExplorerData::HEALER);
        if (isKnown) roster.push_back(std::make_shared<ExplorerData>(one));
    }
    return roster;
}

void ExplorerChannel::RecvScore(uint8_t subType, Packet& packet) {
    // Four bytes of life and one for the roster's count.
    if (subType == INIT && packet.Left() >= 5) {
        uint32_t bossLife = packet.ReadAsUInt32();
        EventHub::InitializeExplorer(bossLife, ReadRoster(packet));
    }
    if (subType == HIT_TIME) PassOn(EventHub::HitTimeExplorer, packet);
    if (subType == SCORE) PassOn(EventHub::ScoreExplorer, packet);
    if (subType == TURN || subType == TURN_AFTER_HIT_TIME) PassOn(EventHub::TurnInfoExplorer, packet);
}

void ExplorerRuzizozChannel::RecvScore(uint8_t subType, Packet& packet) {
    if (subType == INIT && packet.Left() >= 5) {
        uint32_t bossLife = packet.ReadAsUInt32();
        EventHub::InitializeExplorerRuzizoz(bossLife, ReadRoster(packet));
    }
    if (subType == HIT_TIME) PassOn(EventHub::HitTimeExplorerRuzizoz, packet);
    if (subType == SCORE) PassOn(EventHub::ScoreExplorerRuzizoz, packet);
    if (subType == TURN) PassOn(EventHub::TurnInfoExplorerRuzizoz, packet);
    // Here a turn after the hit time has an event of its own, where the base class treats it like
    // any other turn.
    if (subType == TURN_AFTER_HIT_TIME) PassOn(EventHub::HitTimeResultExplorerRuzizoz, packet);
}
