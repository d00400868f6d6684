/*
 * Judges presses, slots and missions and says what they are worth. The functions keep no state:
 * offsets and counts come in, judgements and values go out. A key is judged by its button if
 * ButtonFor names one, and by its time through JudgeSpace if not. The beat values of OfKeys and
 * OfSpace are on the scale by which GradeMission measures a mission.
 */
#include "play/classic/classic_scoring.h"

#include "app/game_define.h"

namespace ClassicScoring {

std::optional<INGAMECTRL_CLASSIC> ButtonFor(KEYNOTETYPE_CLASSIC key) {
    using enum KEYNOTETYPE_CLASSIC;
    if (key == UP || key == LEFT) return INGAMECTRL_CLASSIC::LEFT;
    if (key == DOWN || key == RIGHT) return INGAMECTRL_CLASSIC::RIGHT;
    return std::nullopt;
}

SPACE_JUDGE JudgeSpace(double offset, std::span<const SpaceWindow> windows) {
    // Both ends belong to a window, also where rounding has moved them.
    constexpr double ROUNDING = 1e-6;
    // The first window that fits wins, so narrower ones must stand before wider ones. No windows
    // at all means a miss.
    for (const SpaceWindow& window : windows)
        if (offset >= -window.early - ROUNDING && offset <= window.late + ROUNDING) return window.judge;
    return SPACE_JUDGE::BEAT_MISS;
}

std::optional<SPACE_JUDGE> JudgeFailedKeys(uint32_t hit, int total) {
    constexpr SPACE_JUDGE BY_KEYS_HIT[] = {SPACE_JUDGE::BEAT_MISS, SPACE_JUDGE::BEAT_40, SPACE_JUDGE::BEAT_60};
    // 2 of 3 keys give BEAT_60 and 0 of 1 a miss. A finished slot, an empty one or one of more
    // than 3 keys gives nothing.
    if (total > int(std::size(BY_KEYS_HIT)) || int(hit) >= total) return std::nullopt;
    return BY_KEYS_HIT[hit];
}

Worth OfKeys(uint32_t hit, int total) {
    uint32_t points = hit * ClassicDefine::DefaultScore;
    // An unfinished slot earns points for its hits but nothing towards the grade.
    if (int(hit) != total) return {points, 0};
    float weight = total == 3 ? ClassicDefine::KeyWeight_3 : total == 2 ? ClassicDefine::KeyWeight_2 : 1;
    return {uint32_t(float(points) * weight), ClassicDefine::KeySuccessValue};
}

Worth OfSpace(SPACE_JUDGE judge) {
    constexpr std::pair<SPACE_JUDGE, Worth> WORTHS[] = {
        {SPACE_JUDGE::BEAT_100, {ClassicDefine::SpaceScore_100, ClassicDefine::KeySpaceValue_100}},
        {SPACE_JUDGE::BEAT_90, {ClassicDefine::SpaceScore_90, ClassicDefine::KeySpaceValue_90}},
        {SPACE_JUDGE::BEAT_80, {ClassicDefine::SpaceScore_80, ClassicDefine::KeySpaceValue_80}},
        {SPACE_JUDGE::BEAT_70, {ClassicDefine::SpaceScore_70, ClassicDefine::KeySpaceValue_70}},
    };
    for (const auto& [grade, worth] : WORTHS)
        if (grade == judge) return worth;
    return {};
}

uint32_t ComboBonus(uint32_t combo) {
    // The combo must be at least 1, as 0 would wrap around. The bonus is 0 for 1, 38 for 2 and 980
    // for 50, and stays below 2000.
    return (2000 * combo - 2000) / (combo + 50);
}

MISSION_JUDGE GradeMission(int beatValue, bool isDouble, float wowPercent) {
    const std::pair<float, MISSION_JUDGE> grades[] = {
        {wowPercent, MISSION_JUDGE::WOW},
        {ClassicDefine::Cool, MISSION_JUDGE::COOL},
        {ClassicDefine::Normal, MISSION_JUDGE::NORMAL},
        {ClassicDefine::Bad, MISSION_JUDGE::BAD},
    };
    // Three slots of full keys out of 4 make 75 percent.
    float percent = float(beatValue) / float((isDouble ? 8 : 4) * ClassicDefine::KeySuccessValue) * 100;
    for (const auto& [least, grade] : grades)
        if (percent >= least) return grade;
    return MISSION_JUDGE::MISS;
}

}  // namespace ClassicScoring
