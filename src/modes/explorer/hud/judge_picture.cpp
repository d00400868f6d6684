/*
 * Puts the picture of a grade on a sprite, with the names and the scale of the style being played.
 */
#include "modes/explorer/hud/judge_picture.h"

#include "app/game_define.h"
#include "modes/explorer/explorer_types.h"

void ShowJudge(Sprite& sprite, uint8_t judge, glm::vec2 inBubble, glm::vec2 inClassic) {
    bool isBubble = ExplorerScore::IsBubble();
    const auto& names = isBubble ? GameDefine::BubbleMissionJudgeString : GameDefine::ClassicMissionJudgeString;
    glm::vec2 scale = isBubble ? inBubble : inClassic;
    // A judge beyond the table takes its last name.
    sprite.SetSpriteName(names[std::min<size_t>(judge, std::size(names) - 1)]);
    sprite.MakePixelPerfect();
    // Scales from the size just reset, so repeated calls do not add up.
    sprite.SetSize(int(float(sprite.Width()) * scale.x), int(float(sprite.Height()) * scale.y));
    sprite.SetAlpha(1);
}
