/*
 * Draws a team's count as one to three digit effects plus a word effect. Start names the picture
 * before it sets the judgement, because SetEffectSprite starts the effect at once.
 */
#include "modes/team/grades/team_crazy_count.h"

REFLECT(JudgeEffect_Bubble_TS, JudgeEffect_Bubble)
REFLECT(TeamCrazyCount, Component, FIELDS(Judge, Hundred, Ten, Unit))

void JudgeEffect_Bubble_TS::SetEffectSprite(MISSION_JUDGE judge) {
    m_judge = judge;
    StartEffect();
}

// The winners' bursts in with stars.
void TeamCrazyCount::Start(JudgeEffect_Bubble_TS& effect, const std::string& sprite, bool isWin) {
    effect.SetSprite(fmt::format("teamsv_{}_{}", isWin ? "win" : "lose", sprite));
    effect.SetEffectSprite(isWin ? MISSION_JUDGE::ALL_CRAZY : MISSION_JUDGE::MISS);
}

void TeamCrazyCount::Show(int count, bool isWin) {
    constexpr float DIGIT_WIDTH = 70, HEIGHT = 60;
    if (count < 1) return;
    std::string digits = std::to_string(std::min(count, 999));
    const Ref<JudgeEffect_Bubble_TS> fromRight[] = {Unit, Ten, Hundred};
    for (size_t place = 0; place < digits.size(); ++place) {
        // Centres the digits on their own number: 123 puts Unit at 70, Ten at 0 and Hundred at
        // -70, while 45 puts Unit at 35 and Ten at -35.
        float fromMiddle = float(digits.size() - 1) / 2 - float(place);
        fromRight[place]->Object().SetLocalPosition({DIGIT_WIDTH * fromMiddle, HEIGHT, 0});
        Start(*fromRight[place], std::string(1, digits[digits.size() - 1 - place]), isWin);
    }
    Start(*Judge, "carzy", isWin);
}
