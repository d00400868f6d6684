/*
 * Answers questions about game modes from one table that is built at compile time. Rows pair a
 * mode with its traits, and are then spread over an array with the mode's number as index, so a
 * question costs one look-up. Type, sending and team go through a helper that logs when the row
 * leaves the answer open, and then gives a usual one; questions about the room test bits and log
 * nothing.
 */
#include "core/rules/custom_function_modes.h"

#include "core/rules/game_mode.h"
#include "diag/debug.h"

namespace {

using Grouping = GAMEMODE_TEAM;

// Powers of two, so that a row can join several: SPECIAL | RANKING | RECORD is 13, and a test for
// one bit isn't disturbed by the others.
enum RoomRules : int {
    PLAIN = 0,
    RECORD = 1,    // its scores are kept
    ROTATION = 2,  // players rotate between the rooms: nobody joins one, and the game ends in the lobby
    SPECIAL = 4,   // a room with an interface of its own
    RANKING = 8,   // a ranking match, which ends in the lobby too
    LAB = 16,      // a game of the lab, whose players never see their room
};

// What is left out is open: the mode gets the usual answer, and the log tells that somebody asked.
struct ModeTraits {
    // Empty differs from NONE: the row of GAMEMODE::NONE states its type and grouping, and so is
    // answered without a log, while an empty field is logged whenever it is asked for.
    std::optional<GAMEMODE_TYPE> type;
    std::optional<int> sendType;
    std::optional<Grouping> team;
    int room = PLAIN;
};
struct TableLine {
    GAMEMODE mode;
    ModeTraits traits;
};

// The order of the rows doesn't matter, as MODE_TRAITS places them by number; of two rows for one
// mode the later would win. Trailing fields may be left out: TEAM_CLASSIC ends after its team and
// so has a PLAIN room, while {} in the middle keeps the places of the fields after it.
constexpr auto MODE_LINES = [] {
    using enum GAMEMODE;
    constexpr GAMEMODE_TYPE BUBBLE = GAMEMODE_TYPE::BUBBLE, CLASSIC = GAMEMODE_TYPE::CLASSIC,
                            QUIZ = GAMEMODE_TYPE::QUIZ;
    constexpr Grouping nobody = Grouping::NONE, alone = Grouping::INDIVIDUAL, team = Grouping::TEAM,
                       triple = Grouping::TRIPLE, free = Grouping::FREE_TEAM;
    return std::to_array<TableLine>({
        {NONE, {GAMEMODE_TYPE::NONE, {}, nobody}},
        {INDIVIDUAL_CLASSIC, {CLASSIC, 1, alone, RECORD}},
        {INDIVIDUAL_BUBBLE, {BUBBLE, 1, alone, RECORD}},
        {TEAM_CLASSIC, {CLASSIC, 0, team}},
        {RANK_BUBBLE, {BUBBLE, 1, alone, RECORD}},
        {CHALLENGE_CLASSIC, {CLASSIC, 1, alone}},
        {CHALLENGE_BUBBLE, {BUBBLE, 1, alone}},
        {TEAM_BUBBLE, {BUBBLE, 0, team}},
        {TALKROOM, {CLASSIC, {}, nobody, SPECIAL}},
        {TITLE_CLASSIC, {CLASSIC, 1, alone, RECORD}},
        {TITLE_BUBBLE, {BUBBLE, 1, alone, RECORD}},
        {RANK_CLASSIC, {CLASSIC, 1, alone, RECORD}},
        {SMTB_CLASSIC, {CLASSIC, 0, triple}},
        {SMTB_BUBBLE, {BUBBLE, 0, triple}},
        {BOMB_BUBBLE, {BUBBLE, 0, team}},
        {BOMB_CLASSIC, {CLASSIC, 0, team}},
        {FAMBOMB_BUBBLE, {BUBBLE, 0, team}},
        {FAMBOMB_CLASSIC, {CLASSIC, 0, team}},
        {MEETING_CLASSIC, {CLASSIC, {}, team, ROTATION}},
        {MEETING_BUBBLE, {BUBBLE, {}, team, ROTATION}},
        {ROOM_PUNCHING, {CLASSIC, {}, {}, SPECIAL}},
        {QUIZ_KING, {QUIZ}},
        {ZOMBIE_CLASSIC, {CLASSIC, {}, alone, ROTATION | RECORD}},
        {ZOMBIE_BUBBLE, {BUBBLE, {}, alone, ROTATION | RECORD}},
        {ROTATION_INDIVIDUAL_CLASSIC, {CLASSIC, 1, alone, ROTATION | RECORD}},
        {ROTATION_INDIVIDUAL_BUBBLE, {BUBBLE, 1, alone, ROTATION | RECORD}},
        {ROTATION_TEAM_CLASSIC, {CLASSIC, 0, team, ROTATION}},
        {ROTATION_TEAM_BUBBLE, {BUBBLE, 0, team, ROTATION}},
        {ROTATION_SMTB_CLASSIC, {CLASSIC, 0, triple, ROTATION}},
        {ROTATION_SMTB_BUBBLE, {BUBBLE, 0, triple, ROTATION}},
        {ROTATION_BOMB_CLASSIC, {CLASSIC, 0, team, ROTATION}},
        {ROTATION_BOMB_BUBBLE, {BUBBLE, 0, team, ROTATION}},
        {QUIZ_TEAM, {QUIZ, {}, triple}},
        {RANK_INDIVIDUAL_BUBBLE, {BUBBLE, 1, alone, SPECIAL | RANKING | RECORD}},
        {RANK_INDIVIDUAL_CLASSIC, {CLASSIC, 1, alone, SPECIAL | RANKING | RECORD}},
        {QUIZ_RUDEVABRIDGE, {QUIZ}},
        {QUIZ_DICE_GOLD, {QUIZ}},
        {MONSTER_BUBBLE, {BUBBLE, 1, alone, RECORD}},
        {MONSTER_CLASSIC, {CLASSIC, 1, alone, RECORD}},
        {QUIZ_DICE_BEAT, {QUIZ, {}, {}, ROTATION}},
        {EXPLORER_BUBBLE, {BUBBLE, 1, team}},
        {EXPLORER_CLASSIC, {CLASSIC, 1, team}},
        {EXPLORER_RUZIZOZ_BUBBLE, {BUBBLE, 1, team}},
        {EXPLORER_RUZIZOZ_CLASSIC, {CLASSIC, 1, team}},
        {QUIZ_YUT_GOLD, {QUIZ, {}, free}},
        {QUIZ_YUT_BEAT, {QUIZ, {}, free, ROTATION}},
        {EXPLORER_ZODARAZO_CLASSIC, {CLASSIC, 1, alone}},
        {EXPLORER_ZODARAZO_BUBBLE, {BUBBLE, 1, alone}},
        {FROZEN_WORLD_CLASSIC, {CLASSIC, {}, alone, RECORD}},
        {FROZEN_WORLD_BUBBLE, {BUBBLE, {}, alone, RECORD}},
        {QVE_VERSUS, {BUBBLE, {}, {}, LAB}},
        {FIGURE_CLASSIC, {CLASSIC, 0, alone, RECORD}},
        {MOLE_CLASSIC, {CLASSIC, {}, alone}},
        {DANCE_FIGHTER_CLASSIC, {CLASSIC, 0, team}},
        {DANCE_FIGHTER_BUBBLE, {BUBBLE, 0, team}},
        {DANGEROUS_POOL_CLASSIC, {CLASSIC}},
        {DANGEROUS_POOL_BUBBLE, {BUBBLE}},
        {QUIZ_LIAR_GOLD, {QUIZ}},
        {WINTER_SURVIVAL_CLASSIC, {CLASSIC}},
        {WINTER_SURVIVAL_BUBBLE, {BUBBLE}},
        {TEAM_NPC_CLASSIC, {CLASSIC, 0, team}},
        {TEAM_NPC_BUBBLE, {BUBBLE, 0, team}},
        {TEAM_NPC_CLASSIC2, {CLASSIC, 0, team}},
        {TEAM_NPC_BUBBLE2, {BUBBLE, 0, team}},
        {QUIZ_ZOO_GOLD, {QUIZ, {}, alone}},
        {TEAM_JELLY_CAT_CLASSIC, {CLASSIC, 0, team}},
        {TEAM_JELLY_CAT_BUBBLE, {BUBBLE, 0, team}},
        {QUIZ_SUIKA_GOLD, {QUIZ, {}, alone}},
        {QVE_STORY, {BUBBLE, {}, {}, LAB}},
        {QVE_RAID, {BUBBLE, {}, {}, LAB}},
        {QVE_VERSUS_AI, {BUBBLE, {}, {}, LAB}},
    });
}();

constexpr auto MODE_TRAITS = [] {
    // The highest number among the rows sets the size, so a new mode needs its row and no change
    // here. Numbers in between without a row keep the default traits: nothing settled, and a PLAIN
    // room.
    constexpr GAMEMODE LAST = std::ranges::max(MODE_LINES, {}, &TableLine::mode).mode;
    std::array<ModeTraits, size_t(LAST) + 1> traits{};
    for (const TableLine& line : MODE_LINES) traits[size_t(line.mode)] = line.traits;
    return traits;
}();

// A negative number becomes huge as size_t, so the one comparison catches both ends before the
// array is read.
const ModeTraits& TraitsOf(GAMEMODE mode) {
    static constexpr ModeTraits unknown;
    return size_t(mode) < MODE_TRAITS.size() ? MODE_TRAITS[size_t(mode)] : unknown;
}

// The log comes with every call that meets an open rule, not once per mode; question is the name
// of the function that asked.
template <class T>
T Settled(const std::optional<T>& rule, T usual, const char* question) {
    if (!rule) DEBUG::Log(fmt::format("모드 확인 필요({})", question));
    return rule.value_or(usual);
}

}  // namespace

namespace CustomFunction {

GAMEMODE_TYPE GetModeType(GAMEMODE mode) {
    return Settled(TraitsOf(mode).type, GAMEMODE_TYPE::NONE, "GetModeType");
}
// Whatever has no type counts as Bubble too, since GetModeType then gives NONE, which isn't
// CLASSIC.
bool IsBubbleMode(GAMEMODE mode) {
    return GetModeType(mode) != GAMEMODE_TYPE::CLASSIC;
}
int GetModeSendType(GAMEMODE mode) {
    return Settled(TraitsOf(mode).sendType, 1, "GetModeSendType");
}
GAMEMODE_TEAM GetModeTeam(GAMEMODE mode) {
    return Settled(TraitsOf(mode).team, GAMEMODE_TEAM::NONE, "GetModeTeam");
}
bool IsRotationMode(GAMEMODE mode) {
    return TraitsOf(mode).room & ROTATION;
}
// Either flag is enough to make a room unusual: RANK_INDIVIDUAL_CLASSIC isn't normal because of
// SPECIAL, yet IsEnterableMode holds for it, as it lacks ROTATION.
bool IsNormalRoom(GAMEMODE mode) {
    return !(TraitsOf(mode).room & (ROTATION | SPECIAL));
}
bool IsEnterableMode(GAMEMODE mode) {
    return !IsRotationMode(mode);
}
bool IsGotoLobbyGameMode(GAMEMODE mode) {
    return TraitsOf(mode).room & (ROTATION | RANKING);
}
bool IsRegistableRecord(GAMEMODE mode) {
    return TraitsOf(mode).room & RECORD;
}
bool IsIndividualRankingMatchingMode(GAMEMODE mode) {
    return TraitsOf(mode).room & RANKING;
}

// QUIZ_SURVIVAL has no row, so its type would come out as NONE; comparing it first answers true
// and spares the log.
bool IsQuizSubMenu(GAMEMODE mode) {
    return mode == GAMEMODE::QUIZ_SURVIVAL || GetModeType(mode) == GAMEMODE_TYPE::QUIZ;
}
bool IsLabMode(GAMEMODE mode) {
    return TraitsOf(mode).room & LAB;
}

}  // namespace CustomFunction
