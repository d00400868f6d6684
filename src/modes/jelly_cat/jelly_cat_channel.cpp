/*
 * Sends the player's judgements to the server and turns its packets into records for the event
 * hub. RecvScore picks a reader by subtype; init and judgement packets share RecvStanding, as they
 * differ only in a few bytes per user.
 */
#include "modes/jelly_cat/jelly_cat_channel.h"

#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/jelly_cat/jelly_cat_records.h"

void JellyCatChannel::SendScore(const MissionReport& report) {
    if (Mode() == GAMEMODE::TEAM_JELLY_CAT_CLASSIC)
        Send(MISSION, report.mission, uint8_t(report.judge));
    else
        Send(MISSION, report.mission, uint8_t(report.judge), report.combo);
}

void JellyCatChannel::RecvScore(uint8_t subType, Packet& packet) {
    if (subType == INIT) RecvStanding(packet, std::make_shared<JellyCatNetDataInit>(), true);
    if (subType == MISSION) RecvStanding(packet, std::make_shared<JellyCatNetDatajudge>(), false);
    if (subType == BULLET) RecvFire(packet);
    if (subType == CRAZY) RecvCrazy(packet);
}

void JellyCatChannel::RecvStanding(Packet& packet, std::shared_ptr<JellyCatStanding> standing, bool isInit) {
    constexpr int BYTES_BEFORE_USERS = 17;
    // Two towers with two four-byte numbers each make 16 bytes, and the count of users is the
    // 17th.
    if (packet.Left() < BYTES_BEFORE_USERS) return;
    for (JellyCatStanding::Tower& tower : standing->towers) tower.hp = packet.ReadAsInt32();
    for (JellyCatStanding::Tower& tower : standing->towers) tower.gauge = packet.ReadAsInt32();
    // Slot, mission, reword and jellyCat take a byte each. An init adds two for team and place, a
    // judgement one for sussecs.
    const int userBytes = isInit ? 6 : 5;
    // Ends at the announced count or when no whole user is left, so a short packet still yields
    // the users before the cut.
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= userBytes; --left) {
        JellyCatStanding::User& user = standing->users.emplace_back();
        user.slot = packet.ReadAsByte();
        if (isInit)
            packet.ReadAsUInt16();  // the team and the place in it, which the room has told already
        else
            user.sussecs = packet.ReadAsBoolean();
        user.mission = packet.ReadAsByte();
        user.reword = packet.ReadAsByte();
        user.jellyCat = packet.ReadAsByte();
    }
    EventHub::RecvJellyCat(standing);
}

void JellyCatChannel::RecvFire(Packet& packet) {
    if (packet.Left() < 2) return;
    auto fire = std::make_shared<JellyCatNetDataFire>();
    fire->team = TEAM(packet.ReadAsByte());
    fire->count = packet.ReadAsByte();
    // Any other team is dropped here, because TeamIndex would take it for the second one.
    if (fire->team == TEAM::TEAM_A || fire->team == TEAM::TEAM_B) EventHub::RecvJellyCat(fire);
}
