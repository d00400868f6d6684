#pragma once
#include "games/ruradivove/kit/scoring.h"
#include "platform/scene/component.h"

class Label;
class Sprite;
class VersusHealthBarUI;
class VersusIngameSceneController;
struct LaneNote;

// What is shown during a duel: both players with their bars, the score, the combo and a judgement for each lane. From
// here each judged note goes to the scene, which reports it.
class VersusUIController : public Component {
    COMPONENT(VersusUIController)
public:
    void OnCreate() override;
    void OnStart() override;
    void Initialize();
    void InitCombo();

    // `elapseHP` are the beats held, or 1, and `score` what they are worth.
    void SetScore(JudgeType judge, int elapseHP, int score, size_t index, const LaneNote& note);
    static uint8_t CodeOf(JudgeType judge);  // as the server and the computer read it

    Ref<VersusHealthBarUI> UserHp, EnumyHp;
    int Score() const { return m_score; }
    const JudgeCounts& Counts() const { return m_counts; }

private:
    struct Sign {
        float restHeight = 0;
        Routine move;
    };

    std::vector<std::string> JudgeSprites;  // from the miss on
    std::vector<Ref<Sprite>> JudgeImage;    // left, right, long
    Ref<Label> ComboText, ScoreText, UserNameText, EnumyNameText;
    Ref<VersusIngameSceneController> IngameCon;

    int m_score = 0, m_combo = 0;
    JudgeCounts m_counts;
    std::array<Sign, 3> m_signs;
    Routine m_comboMove;
};
