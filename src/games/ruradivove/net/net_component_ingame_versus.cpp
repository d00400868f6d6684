/*
 * Packs the player's judged notes and motions into game mode requests, and unpacks the server's
 * answers into the GameMode and Motion callbacks. Both directions begin with the mode and a sub
 * type, and the receiver drops what belongs to another mode.
 */
#include "games/ruradivove/net/net_component_ingame_versus.h"

#include "core/rules/game_mode.h"

static constexpr uint8_t JUDGED_NOTE = 1, MOTION = 2;

static Packet VersusRequest(uint8_t subType) {
    Packet packet(PacketType::CS_REQ_GAMEMODE, true);
    packet.Write(uint16_t(GAMEMODE::QVE_VERSUS));
    packet.Write(subType);
    return packet;
}

NetComponent_IngameVersus::NetComponent_IngameVersus() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_GAMEMODE, this, &NetComponent_IngameVersus::RecvGameMode);
}

void NetComponent_IngameVersus::ReqGameMode(uint16_t keynoteNumber, uint8_t judge, uint16_t count) {
    Packet packet = VersusRequest(JUDGED_NOTE);
    packet.Write(keynoteNumber);
    packet.Write(judge);
    packet.Write(count);
    packet.Send();
}

void NetComponent_IngameVersus::ReqMotion(uint8_t motion) {
    Packet packet = VersusRequest(MOTION);
    packet.Write(motion);
    packet.Send();
}

static VersusJudgement ReadJudgement(Packet& packet) {
    constexpr int TIME_BYTES = 60;
    // Braces evaluate from left to right, so the fields are read in the order written here, and
    // moving a line would misread the packet. Together 4 + 1 + 4 + 2 + 1 + 60 make the 72 of
    // RECORD_BYTES.
    return {.uid = packet.ReadAsUInt32(),
            .judge = packet.ReadAsByte(),
            .damage = packet.ReadAsInt32(),
            .hp = packet.ReadAsUInt16(),
            .feverGauge = packet.ReadAsByte(),
            .feverTime = packet.ReadAsString(TIME_BYTES)};
}

void NetComponent_IngameVersus::RecvGameMode(Packet& packet) {
    constexpr int RECORD_BYTES = 72;
    if (GAMEMODE(packet.ReadAsUInt16()) != GAMEMODE::QVE_VERSUS) return;
    uint8_t subType = packet.ReadAsByte();
    if (subType == MOTION) {
        // Read before the call, since the order in which a call's arguments are evaluated is not
        // fixed.
        uint8_t slot = packet.ReadAsByte();
        Motion(slot, packet.ReadAsByte());
    } else if (subType == JUDGED_NOTE) {
        uint16_t keynoteNumber = packet.ReadAsUInt16();
        std::vector<VersusJudgement> sides;
        // The announced count is not enough: with 3 announced and 150 bytes left, two records are
        // read and the loop ends.
        for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= RECORD_BYTES; --left)
            sides.push_back(ReadJudgement(packet));
        GameMode(keynoteNumber, std::move(sides));
    }
}
