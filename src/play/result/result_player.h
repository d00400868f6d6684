/*
 * Gathers the labels, sprites and gauges of one panel behind a few calls and keeps no row or tally
 * itself; what it is given goes straight on to the widgets.
 */
#pragma once
#include "platform/scene/component.h"
#include "play/loop/play_records.h"
#include "play/result/result_slot.h"

class Label;
class ProgressBar;
class RecordGauge;
class Result_ExpBar;
class Result_JudgeGauge;
class Result_Player_Score;
class Sprite;
enum class GAMEMODE : int;

// The left half of the result: how the local player did.
class Result_Player : public Component {
    COMPONENT(Result_Player)
public:
    void SetGameMode(GAMEMODE mode);
    // With the default winner, the winner picture keeps the sprite it has.
    void SetInfo(const ResultSlot& row, const PlayTally& tally, TEAM winner = TEAM::NONE);
    void SetInfo_Observer(const PlayTally& tally);
    void NewRecord(const ResultSlot& row);
    void DisableRankSprite();
    void DisbleRecordStarSprite();
    // True while the judge bars still fill. The experience bar, which runs on its own, is not
    // counted.
    bool m_Wait() const;

private:
    void ShowRank(int rank);
    void ShowMagic(uint32_t gauge);
    void ShowTags(const ResultSlot& row);

    Ref<Sprite> m_RankSprite, m_WinnerTeam, m_RecordSprite;
    Ref<Result_ExpBar> m_ExpBar;
    Ref<Label> m_NowMaigic, m_NextMaigic;
    Ref<ProgressBar> m_MaigicProgressBar;
    Ref<Result_Player_Score> m_PlayerScore;
    Ref<Result_JudgeGauge> m_JudgeGauge;
    Ref<RecordGauge> m_RecordGauge;
    Ref<Sprite> m_ExpBonus, m_BeatBonus, m_MagicBonus, m_CoupleBonus, m_FamBonus, m_PremiumBonus;
};
