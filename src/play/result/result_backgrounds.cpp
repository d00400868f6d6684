/*
 * Picks the picture numbers for a mode's result from a fixed table, and falls back to the struct's
 * defaults for a mode that no row lists.
 */
#include "play/result/result_backgrounds.h"

#include "core/rules/game_mode.h"

ResultBackgrounds ResultBackgrounds::Of(GAMEMODE mode) {
    using enum GAMEMODE;
    // A row leaves out the members that keep their defaults: {3} means score 3, base 0, a judge
    // header and no team rows. The order is that of the struct: score, base, hasJudgeHeader, rows.
    static const std::pair<std::vector<GAMEMODE>, ResultBackgrounds> TABLE[] = {
        {{TEAM_CLASSIC, TEAM_BUBBLE, BOMB_BUBBLE, BOMB_CLASSIC, FAMBOMB_BUBBLE, FAMBOMB_CLASSIC, ROTATION_TEAM_CLASSIC,
          ROTATION_TEAM_BUBBLE, ROTATION_BOMB_CLASSIC, ROTATION_BOMB_BUBBLE, DANCE_FIGHTER_CLASSIC,
          DANCE_FIGHTER_BUBBLE, TEAM_NPC_CLASSIC, TEAM_NPC_BUBBLE, TEAM_NPC_CLASSIC2, TEAM_NPC_BUBBLE2,
          TEAM_JELLY_CAT_CLASSIC, TEAM_JELLY_CAT_BUBBLE},
         {2}},
        {{SMTB_CLASSIC, SMTB_BUBBLE, ROTATION_SMTB_CLASSIC, ROTATION_SMTB_BUBBLE}, {3}},
        {{RANK_INDIVIDUAL_BUBBLE, RANK_INDIVIDUAL_CLASSIC}, {14}},
        {{QUIZ_KING, QUIZ_DICE_GOLD, QUIZ_DICE_BEAT, QUIZ_LIAR_GOLD, QUIZ_ZOO_GOLD, QUIZ_SUIKA_GOLD}, {10, 11, false}},
        {{QUIZ_TEAM}, {12, 11, false}},
        {{QUIZ_RUDEVABRIDGE}, {10, 15, false}},
        {{QUIZ_YUT_GOLD}, {10, 11, false, {22, 19, 20, 21}}},
        {{QUIZ_YUT_BEAT}, {10, 11, false, {25, 24, 23, 21}}},
    };
    for (const auto& [modes, backgrounds] : TABLE)
        if (std::ranges::count(modes, mode)) return backgrounds;
    return {};
}
