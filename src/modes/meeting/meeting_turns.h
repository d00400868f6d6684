#pragma once
#include "modes/meeting_types.h"

#define MEETINGTURN_LIST(X) X(Propose_Male, 0) X(Propose_Female, 1) X(CoupleMissin1, 2) X(CoupleMissin2, 3)
ENUM(MeetingTurn, MEETINGTURN_LIST)

// The men propose, the women propose, the couples dance, and then the men move on. Everything follows from the
// mission's number, so nobody loses count by a pause.
struct MeetingRound {
    MeetingTurn turn = MeetingTurn::Propose_Male;
    int moves = 0;  // that the men have made by then

    bool operator==(const MeetingRound&) const = default;
};

namespace MeetingTurns {

// Missions of the Classic style, whose dance times are danced between two turns.
constexpr int DANCE_TIME_EVERY = 12, DANCE_TIME_LASTS = 2;

MeetingRound OfClassic(uint32_t mission);  // from 0
MeetingRound OfBubble(uint32_t mission);   // from 1; it has one turn of the couples
MeetingRound Of(uint32_t mission);         // as the game that is running counts

// Nobody has no sex, no partner and no stand. Stands are numbered like the roles that first stand there.
bool IsMan(MeetingGenderType type);
bool IsWoman(MeetingGenderType type);
MeetingGenderType PartnerOf(MeetingGenderType type, int moves);
MeetingGenderType StandOf(MeetingGenderType type, int moves);

}  // namespace MeetingTurns
