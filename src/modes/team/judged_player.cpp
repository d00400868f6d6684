/*
 * Turns the rows of a judgement packet into JudgedPlayer values. ReadAll takes the count and each
 * slot, Read the rest of the row in the order of the wire.
 */
#include "modes/team/judged_player.h"

#include "net/link/packet.h"

int JudgedPlayer::RowBytes(Tells tells) {
    // Mission, score and combo take 4 bytes each, grade and judged flag 1 each: 14. The state adds
    // one.
    return tells == Tells::StateAndJudged ? 15 : 14;
}

std::vector<JudgedPlayer> JudgedPlayer::ReadAll(Packet& packet, Tells tells) {
    std::vector<JudgedPlayer> players;
    // The slot byte comes on top of RowBytes, so a row of 14 needs 15 bytes left.
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() > RowBytes(tells); --left)
        players.push_back(Read(packet, packet.ReadAsByte(), tells));
    return players;
}

JudgedPlayer JudgedPlayer::Read(Packet& packet, uint8_t slot, Tells tells) {
    constexpr uint8_t STILL_IN = 1;
    JudgedPlayer player{.slot = slot};
    player.mission = packet.ReadAsUInt32();
    player.score = packet.ReadAsUInt32();
    // Those who hear a grade look it up in their tables, so one that nobody knows is a miss.
    auto grade = MISSION_JUDGE(packet.ReadAsByte());
    player.judge = grade <= MISSION_JUDGE::ALL_CRAZY ? grade : MISSION_JUDGE::MISS;
    player.combo = packet.ReadAsUInt32();
    // For Tells::Judged the state byte is not in the row, and the && keeps it from being read.
    player.isOut = tells == Tells::StateAndJudged && packet.ReadAsByte() != STILL_IN;
    player.isJudged = packet.ReadAsBoolean();
    return player;
}
