/*
 * Sends the taps of a mission as its number, a count and one byte for each tap, and passes the
 * scores that arrive on to EventHub.
 */
#include "modes/mole/mole_channel.h"

#include "events/event_hub.h"
#include "modes/mole/mole_types.h"

void MoleChannel::ReqSendScoreMole(uint32_t mission, const std::vector<MoleTap>& taps) const {
    constexpr uint8_t REPORT = 1;
    Packet packet = Frame(REPORT);
    packet.Write(mission);
    // The count fits into a byte: even a doubled mission owes at most 2 * 5 = 10 taps.
    packet.Write(uint8_t(taps.size()));
    for (MoleTap tap : taps) packet.Write(uint8_t(tap));
    packet.Send();
}

void MoleChannel::RecvScore(uint8_t subType, Packet& packet) {
    constexpr uint8_t NOT_OURS = 2;
    // Nine bytes are one for the slot and four each for the mission and the score.
    if (subType == NOT_OURS || packet.Left() < 9) return;
    uint8_t slot = packet.ReadAsByte();
    uint32_t mission = packet.ReadAsUInt32();
    EventHub::RecvScoreMole(slot, mission, packet.ReadAsUInt32());
}
