/*
 * Translates between the packets of the liars' game and typed calls. A request goes out as a
 * sub-type with its fields behind it. RecvScore takes the answers, drops those that are too short
 * or repeat the last one of their sub-type, reads the moment and passes the rest to the reader for
 * that sub-type, which fires the matching callback. Fields carry no names on the wire, so the
 * order of the reads is the format and must not change by itself.
 */
#include "games/party/liar/net_component_liar.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_texts.h"
#include "play/result/result_bar.h"

namespace {

enum LIAR_PACKET : uint8_t { ROUND = 1, BET, TALK, VOTE, RESULT, STATE, START, VOTE_TIME };
// A UTF-16 unit takes two bytes, so a text field is 200 bytes long.
constexpr int TIME_BYTES = 60, TEXT_BYTES = 2 * NetComponent_Liar::LONGEST_TALK;

// The wire has a yes and a no, and no plain 0.
constexpr uint8_t YES = 1, NO = 2;
bool ReadFlag(Packet& packet) {
    // Whatever is not 1 counts as no, a 0 included.
    return packet.ReadAsByte() == YES;
}

bool IsWatching() {
    return PlayerInfo::Inst()->IsObserver();
}

// Their count, and those that are really there.
std::vector<LiarPlayer> ReadPlayers(Packet& packet, bool hasTurns) {
    std::vector<LiarPlayer> players;
    // UID and money take four bytes each and the flag one; the turn adds one more. The number must
    // follow the reads below.
    const int bytesOfOne = hasTurns ? 10 : 9;
    // The announced count is not enough to go on: if it says 6 and 35 bytes are left, records of
    // 10 bytes give 3 players, and the loop ends.
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= bytesOfOne; --left) {
        LiarPlayer& player = players.emplace_back();
        if (hasTurns) player.turn = packet.ReadAsByte();
        player.uid = packet.ReadAsUInt32();
        player.money = packet.ReadAsInt32();
        player.isBankrupt = ReadFlag(packet);
    }
    return players;
}

}  // namespace

// ---- Requests

void NetComponent_Liar::ReqRoundInitialization() const {
    Send(ROUND);
}

void NetComponent_Liar::ReqBetting(LiarBet bettingType) const {
    if (!IsWatching()) Send(BET, uint8_t(bettingType));
}

void NetComponent_Liar::ReqExplain(bool isDone, const std::string& data) const {
    // The text field has the same size as the one that ReadTalk reads back.
    if (!IsWatching()) Send(TALK, isDone ? YES : NO, FixedText{data, TEXT_BYTES});
}

void NetComponent_Liar::ReqVote(uint32_t uid) const {
    if (!IsWatching()) Send(VOTE, uid);
}

void NetComponent_Liar::ReqVoteTime(uint32_t milliseconds) const {
    Send(VOTE_TIME, milliseconds);
}

// ---- Answers

// All that is new has another moment or text. To hear a start twice would look like a wrong order.
bool NetComponent_Liar::IsRepeated(uint8_t subType, Packet packet) {
    // Reads from its own copy, so the caller's packet stays where it was. The body includes the
    // moment, and just the last one of each sub-type is kept: A, B, A all pass, while A, A stops
    // the second. The first is never taken for a repeat, as it is compared with an empty body and
    // has at least the bytes of the time.
    std::vector<uint8_t> body = packet.ReadAsBytes(packet.Left());
    return std::exchange(m_last[subType], body) == body;
}

void NetComponent_Liar::RecvScore(uint8_t subType, Packet& packet) {
    // Behind the time. What is shorter says nothing.
    constexpr int FEWEST_BYTES[] = {0, 408, 6, 202, 8, 218, 8, 0, 4};
    // The range is checked first because the sub-type is the index into the table. A result needs
    // 2 + 4 + 4 + 1 + 4 + 200 + 1 + 2 = 218 bytes, which is one with an empty list of players.
    if (subType < ROUND || subType > VOTE_TIME || packet.Left() < TIME_BYTES + FEWEST_BYTES[subType]) return;
    if (IsRepeated(subType, packet)) return;
    DateTime time = CustomFunction::ConvertServerTimeToDateTime(packet.ReadAsString(TIME_BYTES));
    switch (subType) {
        case ROUND:
            return ReadRound(time, packet);
        case BET:
            return ReadBet(time, packet);
        case TALK:
            return ReadTalk(time, packet);
        case VOTE: {
            // Read into a variable first, since C++ leaves the order in which arguments are
            // evaluated open. With both reads in the call, voter and suspect could change places.
            uint32_t voter = packet.ReadAsUInt32();
            return Vote(time, voter, packet.ReadAsUInt32());
        }
        case RESULT:
            return ReadRoundResult(time, packet);
        case STATE:
            return ReadRoomState(time, packet);
        case START:
            return RoundStart(time);
        default:
            // After the range check above, VOTE_TIME is the one sub-type left.
            return VoteTime(time, packet.ReadAsUInt32());
    }
}

void NetComponent_Liar::ReadRound(DateTime time, Packet& packet) const {
    LiarRound round;
    round.number = packet.ReadAsUInt16();
    round.fund = packet.ReadAsUInt32();
    round.category = packet.ReadAsString(TEXT_BYTES);
    round.keyword = packet.ReadAsString(TEXT_BYTES);
    round.isLiar = ReadFlag(packet);
    round.players = ReadPlayers(packet, true);
    RoundInitialization(time, round);
}

void NetComponent_Liar::ReadBet(DateTime time, Packet& packet) const {
    auto type = LiarBet(packet.ReadAsByte());
    bool isAllin = ReadFlag(packet);
    // One read at most may stand in the call, for the same reason as with the vote.
    Betting(time, type, isAllin, packet.ReadAsUInt32());
}

void NetComponent_Liar::ReadTalk(DateTime time, Packet& packet) const {
    bool isDone = ReadFlag(packet);
    std::string talk = packet.ReadAsString(TEXT_BYTES);
    Explain(time, isDone, talk, packet.ReadAsByte());
}

void NetComponent_Liar::ReadRoundResult(DateTime time, Packet& packet) const {
    LiarRoundResult result;
    packet.ReadAsUInt16();  // the round that is over: the screen knows it
    result.fund = packet.ReadAsUInt32();
    result.liarUID = packet.ReadAsUInt32();
    result.isLiarWin = ReadFlag(packet);
    result.liarCaptureMoney = packet.ReadAsInt32();
    result.keyword = packet.ReadAsString(TEXT_BYTES);
    result.players = ReadPlayers(packet, false);
    // It stands behind a list of varying length, so the players must be read first.
    result.nextRound = packet.ReadAsUInt16();
    RoundResult(time, result);
}

void NetComponent_Liar::ReadRoomState(DateTime time, Packet& packet) const {
    LiarRoomState state;
    state.endGame = ReadFlag(packet);
    state.restartRound = ReadFlag(packet);
    state.talkerChange = ReadFlag(packet);
    state.talker = packet.ReadAsUInt32();
    RoomState(time, state);
}

// What a player has won is shown as gold here, and nobody has a score.
void NetComponent_Liar::ReadResultRow(Packet& packet, ResultSlot& row) {
    StakeChannel::ReadResultRow(packet, row);
    // The score comes as a size and a sign: 500 with the negative flag becomes -500 gold. Both are
    // cleared only after the gold is worked out.
    row.Gold = row.isScoreNegative ? -int(row.Score) : int(row.Score);
    row.Score = 0;
    row.isScoreNegative = false;
}

// Elsewhere than on the quiz server players are known by their level.
void NetComponent_Liar::DeliverResult(const ResultRows& rows) {
    if (IsOnQuizServer())
        StakeChannel::DeliverResult(rows);
    else
        ModeChannel::DeliverResult(rows);
}
