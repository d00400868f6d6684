/*
 * Uses the fever format outside the Bubble modes and the plain one in them, for scores sent and
 * received, and passes falls and the villain's judgement to EventHub.
 */
#include "modes/fallen/fallen_channel.h"

#include "core/rules/custom_function_modes.h"
#include "events/event_hub.h"

bool FallenChannel::HasFever() const {
    return !CustomFunction::IsBubbleMode(Mode());
}

void FallenChannel::SendScore(const MissionReport& report) {
    if (HasFever())
        FeverChannel::SendScore(report);
    else
        ModeChannel::SendScore(report);
}

void FallenChannel::RecvScore(uint8_t subType, Packet& packet) {
    constexpr uint8_t PLAYER = 1, VILLAIN = 2, HAS_FALLEN = 2;
    constexpr int BYTES_WITHOUT_FEVER = 15;
    if (subType == PLAYER && packet.Left() >= BYTES_WITHOUT_FEVER + HasFever()) {
        // The slot is read from a copy, because the readers below need the packet from its start.
        // They leave it at the byte that tells of a fall.
        int slot = Packet(packet).ReadAsByte();
        if (HasFever())
            RecvScoreWithFever(packet);
        else
            RecvScoreWithoutFever(packet);
        EventHub::Zombie(slot, packet.ReadAsByte() == HAS_FALLEN);
    } else if (subType == VILLAIN && packet.Left() >= 5) {
        uint32_t mission = packet.ReadAsUInt32();
        EventHub::RecvScore(mission, 0, VILLAIN_SLOT, ReadJudge(packet), 0, 0);
    }
}
