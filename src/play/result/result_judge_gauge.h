#pragma once
#include "platform/scene/component.h"
#include "play/loop/play_records.h"

class ProgressBar;
class Sprite;
enum class GAMEMODE : int;

// How often the player got each grade, as bars that fill, and then the mark of a faultless song.
class Result_JudgeGauge : public Component {
    COMPONENT(Result_JudgeGauge)
public:
    enum class AllType { NONE, CRAZY, WOW, ALLCOMBO };
    static AllType MarkOf(GAMEMODE mode, const PlayTally& tally);

    void OnFrame() override;
    void SetMode(GAMEMODE mode) { m_Mode = mode; }
    void SetDate(const PlayTally& tally);
    bool m_Wait() const { return m_isPlay; }

private:
    void ShowMark();

    std::vector<Ref<ProgressBar>> m_Sliders;  // the best grade first; each holds its label
    Ref<Sprite> m_All;
    std::array<float, 5> m_shares{};
    bool m_isPlay = false;
    GAMEMODE m_Mode{};
    AllType m_AllType = AllType::NONE;
};
