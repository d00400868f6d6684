/*
 * Carries the player's reports to the server and turns its answers into EventHub calls. m_mission
 * numbers the reports and goes back to 0 when the first valid INIT answer arrives; later ones are
 * ignored. Packets that are too short or of an unknown kind are dropped without an event.
 */
#include "modes/explorer/prison/prison_channel.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_texts.h"
#include "events/event_hub.h"

namespace {

enum ZODARAZO_PACKET : uint8_t { INIT = 1, GRADE, HIT_TIME, GAME_OVER };
constexpr int TIME_BYTES = 60;
constexpr int MOST_LOCKS = 8;  // one bit each

bool IsWatching() {
    return PlayerInfo::Inst()->IsObserver();
}

}  // namespace

// ---- Reports

void ZodaRazoChannel::ReqInitialize(uint32_t maxMissionTime, const std::array<uint32_t, 4>& next) const {
    if (!IsWatching()) Send(INIT, maxMissionTime, next[0], next[1], next[2], next[3]);
}

void ZodaRazoChannel::ReqInitialize(uint32_t nextMissionTime) const {
    if (!IsWatching()) Send(INIT, nextMissionTime);
}

void ZodaRazoChannel::SendGrade(uint32_t nextMissionTime, MISSION_JUDGE judge) {
    // The packet carries the number before the increment. A watcher sends nothing and so doesn't
    // count either.
    if (!IsWatching()) Send(GRADE, nextMissionTime, m_mission++, uint8_t(judge));
}

void ZodaRazoChannel::ReqHitTime(uint32_t nextMissionTime, uint8_t openLocks, uint8_t isExplosion) {
    if (!IsWatching()) Send(HIT_TIME, nextMissionTime, m_mission++, openLocks, isExplosion);
}

// ---- Answers

DateTime ZodaRazoChannel::ReadTime(Packet& packet) {
    return CustomFunction::ConvertServerTimeToDateTime(packet.ReadAsString(TIME_BYTES));
}

void ZodaRazoChannel::RecvInitialize(Packet& packet) {
    int count = packet.ReadAsByte();
    // Two times and two bytes follow the grades, so 3 locks need 3 + 120 + 2 = 125 bytes.
    if (m_isInitialized || count > MOST_LOCKS || packet.Left() < count + 2 * TIME_BYTES + 2) return;
    std::vector<uint8_t> types = packet.ReadAsBytes(count);
    DateTime start = ReadTime(packet), end = ReadTime(packet);
    uint8_t seconds = packet.ReadAsByte(), bombs = packet.ReadAsByte();
    auto isKnown = [](uint8_t grade) { return MISSION_JUDGE(grade) <= MISSION_JUDGE::ALL_CRAZY; };
    // m_isInitialized is still false here, so a later packet can be taken when this one is
    // refused.
    if (seconds == 0 || !std::ranges::all_of(types, isKnown)) return;
    m_isInitialized = true;
    m_mission = 0;
    EventHub::InitializeExplorerZodaRazo(uint8_t(count), types, start, end, seconds, bombs);
}

void ZodaRazoChannel::RecvScore(uint8_t subType, Packet& packet) {
    if (subType == INIT) return RecvInitialize(packet);
    if (subType == GAME_OVER) return EventHub::GameOverExplorerZodaRazo(true);
    // Before the players come 4 + 60 + 1 + 1 + 1 = 67 bytes, the last being their number.
    constexpr int BYTES_BEFORE_PLAYERS = TIME_BYTES + 7, BYTES_OF_ONE = 7;
    if ((subType != GRADE && subType != HIT_TIME) || packet.Left() < BYTES_BEFORE_PLAYERS) return;
    uint32_t nextMission = packet.ReadAsUInt32();
    DateTime end = ReadTime(packet);
    uint8_t seconds = packet.ReadAsByte(), most = packet.ReadAsByte();
    std::vector<uint32_t> uids;
    std::vector<uint8_t> states, grades, locks;
    // A count larger than what the packet holds ends early: 5 players announced with 14 bytes left
    // give 2, and the four lists stay equally long.
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= BYTES_OF_ONE; --left) {
        uids.push_back(packet.ReadAsUInt32());
        states.push_back(packet.ReadAsByte());
        grades.push_back(uint8_t(ReadJudge(packet)));
        locks.push_back(packet.ReadAsByte());
    }
    if (subType == GRADE)
        EventHub::JudgeExplorerZodaRazo(nextMission, end, seconds, most, uids, states, grades, locks);
    else
        EventHub::ReceiveHitTimeExplorerZodaRazo(nextMission, end, seconds, most, uids, states, grades, locks);
}
