/*
 * Turns a mission number into whose turn it is and how often the men have moved on, and derives
 * partners and stands from those moves by arithmetic modulo three, without stored state.
 */
#include "modes/meeting/meeting_turns.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_modes.h"

namespace MeetingTurns {

static constexpr int HALF = 3;

MeetingRound OfClassic(uint32_t mission) {
    constexpr uint32_t PERIOD = DANCE_TIME_EVERY + DANCE_TIME_LASTS, TURNS = 4;
    // Dance missions don't count as played: 12 and 13 give 12, just like 14. Mission 30 gives 24 +
    // 2 = 26, which is turn 2 after 6 moves.
    uint32_t played = mission / PERIOD * DANCE_TIME_EVERY + std::min<uint32_t>(mission % PERIOD, DANCE_TIME_EVERY);
    return {MeetingTurn(played % TURNS), int(played / TURNS)};
}

MeetingRound OfBubble(uint32_t mission) {
    constexpr uint32_t TURNS = 3;
    // Mission 0 counts as 1, since 0 - 1 would wrap around.
    uint32_t played = std::max(mission, 1u) - 1;
    return {MeetingTurn(played % TURNS), int(played / TURNS)};
}

MeetingRound Of(uint32_t mission) {
    return CustomFunction::IsBubbleMode(GAMEMODE(SceneManager::GameMode())) ? OfBubble(mission) : OfClassic(mission);
}

bool IsMan(MeetingGenderType type) {
    return type >= MeetingGenderType::Male1 && type <= MeetingGenderType::Male3;
}

bool IsWoman(MeetingGenderType type) {
    return type >= MeetingGenderType::Female1 && type <= MeetingGenderType::Female3;
}

MeetingGenderType PartnerOf(MeetingGenderType type, int moves) {
    // The two directions must stay inverse: after one move Male3 gets Female1, and Female1 gets
    // Male3. Adding HALF before subtracting keeps the women's remainder from going negative.
    int number = int(type) % HALF, moved = moves % HALF;
    if (IsMan(type)) return MeetingGenderType(HALF + (number + moved) % HALF);
    if (IsWoman(type)) return MeetingGenderType((number + HALF - moved) % HALF);
    return MeetingGenderType::None;
}

MeetingGenderType StandOf(MeetingGenderType type, int moves) {
    return IsMan(type) ? MeetingGenderType((int(type) + moves) % HALF) : type;
}

}  // namespace MeetingTurns
