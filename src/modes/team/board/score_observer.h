/*
 * Declares a row with the local player's name and score: an event feeds it, and its owner moves
 * it.
 */
#pragma once
#include "platform/scene/component.h"

class Label;
class ScoreSlot;
class Sprite;
enum class MISSION_JUDGE : int;

// A spectator's own row on a board of teams.
class Score_Observer : public Component {
    COMPONENT(Score_Observer)
public:
    void OnCreate() override;
    void SetPos(float y);

private:
    // Uses `score` alone.
    void SendScore_Observer(uint32_t mission, uint32_t score, MISSION_JUDGE judge, int feverCount, uint32_t comboCount);

    Ref<Label> m_NameLabel;
    Ref<Sprite> m_baseSprite;
    Ref<ScoreSlot> m_ScoreSlot;
};
