#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;

// A run's end: how each note was struck, the rank, and the score, which is counted up and may be the player's best.
class IngameResultUI : public Component {
    COMPONENT(IngameResultUI)
public:
    void OnCreate() override;

    struct Result {
        int crazy = 0, wow = 0, cool = 0, bad = 0, miss = 0;
        int gainScore = 0, maxScore = 0;
        std::string firstScoreUser, bestScoreUser;  // who has cleared the song first, and best
    };
    void SetResultInfo(const Result& result);

    static const char* RankOf(int score, int maxScore);  // "SSS" to "F"

private:
    Routine PopIn();
    Routine CountScore(int score, int best, std::string rank);
    Routine PulseScore();

    Ref<Label> CrazyCountText, WowCountText, CoolCountText, BadCountText, MissCountText, GainScoreText;
    Ref<Label> FirstScoreUserText, BestScoreUserText;
    Ref<Sprite> RankImage, RankEffectImage;  // the second one is an echo that grows and fades
    Ref<Sprite> RankTextImage;
    bool m_endCalculateScore = false;  // the panel stands
    glm::vec3 m_rankTextImageDefaultPosition{0};
};

// The song's title, level and tempo, and the time that is left.
class IngameMusicInfoText : public Component {
    COMPONENT(IngameMusicInfoText)
public:
    void OnFrame() override;

private:
    Ref<Label> MusicTitleText, MusicLevelText, MusicBpmText, MusicTimeText;
    int m_shownSeconds = -1;
};
