#pragma once
#include "platform/scene/component.h"

class J5W_ScaleSprite;
class J5W_SpineJumpSprite;
class Label;
class Result_Player;
class Sprite;
struct ResultSlot;

// The score beside the player's best and the song's top record, the stars that it earns, and the lucky coin.
class RecordGauge : public Component {
    COMPONENT(RecordGauge)
public:
    void SetTotalScore(uint32_t score);
    void NewRecord(const ResultSlot& row);
    void HideStars();  // and their sounds

private:
    void NotePersonalBest(uint32_t score) const;
    Routine Process(std::array<float, 3> left);
    Routine Co_AnimateRecord(int stars, bool isNewRecord, bool hasLuckyCoin, std::string title);

    Ref<Sprite> CurrentGauge, MyBestGauge, TopRecordGauge;
    Ref<Label> CurrentScore, MyBestScore, TopRecordScore;
    Ref<Result_Player> Player;
    std::vector<Ref<Sprite>> StarOuterSprites;
    std::vector<Ref<J5W_ScaleSprite>> ScaleSprites;
    std::vector<Ref<J5W_SpineJumpSprite>> SpineJumpSprites;
    float DelayAnimation = 0;  // before the coin
    bool m_RecordSoundOff = false;
};
