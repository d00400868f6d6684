/*
 * Gathers the sprite names, colours, offsets and curves that the parts of a note share. The name
 * tables are indexed by an enum's value or by a count, so the order of their entries matters as
 * much as the entries themselves.
 */
#pragma once
#include "platform/scene/shapes.h"

// How the notes look: the names of their sprites, their colours, places and curves.
struct BubbleDefine {
    // By eKeyNoteKind.
    static constexpr const char* HeadSpriteNames[] = {"Key_Single_Base", "Key_Drag_StartEnd", "Key_Double_Base"};
    static constexpr const char* RingSpriteNames[] = {"Key_Single_TimeLine1", "Key_Drag_TimeLine1",
                                                      "Key_Double_TimeLine1"};
    static constexpr const char* LuckySpriteName = "Key_Lucky_Base";
    static constexpr const char* MissHeadSpriteName = "Key_Drag_Miss_StartEnd";
    static constexpr const char* LongTailSpriteName = "Key_Drag_End";
    static constexpr const char* MissTailSpriteName = "Key_Drag_MissEnd";
    // The length of this table sets the highest count that can be shown, here 3.
    static constexpr const char* ChainSpriteNames[] = {"", "chain1", "chain2", "chain3"};  // by the taps left
    // By eInGameJudgeType.
    static constexpr const char* JudgeSpriteNames[] = {"Key_Judge_MISS", "Key_Judge_BAD", "Key_Judge_COOL",
                                                       "Key_Judge_WOW", "Key_Judge_CRAZY"};

    static constexpr Color OriginalColor{1, 1, 1, 1};
    static constexpr Color HalfColor{0.5f, 0.5f, 0.5f, 1};

    // The arrow's parent is turned towards the next note, so this upward offset becomes a distance
    // in that direction.
    static constexpr glm::vec3 OriginalArrowPos{0, 90, 0};
    static constexpr glm::vec3 LongNoteArrowPos{0, 70, 0};
    // Both are added to the place of the word, which therefore rises by 50.
    static constexpr glm::vec3 JudgeDefaultFrom{0, 50, 0};
    static constexpr glm::vec3 JudgeDefaultTo{0, 100, 0};

    static Curve ChainScaleCurve() { return {{{0, 1.5f, 1, 0}, {0.7f, 0.8f, 1, 1}, {1, 1, 1, 0}}}; }
    static Curve JudgeScaleCurve() { return {{{0, 2, 0, 1}, {0.7f, 0.8f, 1, -1}, {0.8f, 1.2f, -1, 1}, {1, 1, 1, 0}}}; }
};
