#pragma once
#include <random>

#include "server/play/song_sheet.h"

namespace Local {

// A player's word on one mission.
struct ScoreReport {
    uint32_t mission = 0;
    uint32_t score = 0;  // so far
    uint8_t grade = 0;
    uint8_t fever = 0;  // Classic only
    uint32_t combo = 0;
    uint32_t crazyHits = 0;  // of a computer player in a Bubble mission; people tell each by itself
};

// Dances a song mission by mission, as well as its skill and its luck allow.
class ComputerDancer {
public:
    // From 0.35 to 0.95, and the same in every game: regulars get to know who is good.
    static double SkillOf(uint32_t uid) { return 0.35 + 0.06 * (uid * 7 % 11); }

    explicit ComputerDancer(double skill) : m_skill(skill) {}
    ScoreReport DanceNext(const SongSheet& song, std::mt19937& dice);

private:
    void DanceClassic(const std::vector<int>& slots, std::mt19937& dice);
    int DanceSlot(int keys, std::mt19937& dice);  // gives what it is worth for the grade
    void DanceBubble(const std::vector<BubbleNote>& notes, std::mt19937& dice);
    size_t DanceNote(BubbleNote note, std::mt19937& dice);  // gives its grade, from 0 for Crazy

    double m_skill;
    int m_feverMissions = 0;  // that are left of a fever
    uint32_t m_danced = 0;
    ScoreReport m_last;
};

}  // namespace Local
