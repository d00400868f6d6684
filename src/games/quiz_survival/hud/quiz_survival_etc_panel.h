#pragma once
#include "platform/device/date_time.h"
#include "platform/scene/component.h"

class Label;
class ProgressBar;
class Sprite;
class TextureWidget;
enum class eItemType : int;
enum class TextEnum : int;
struct QuizEventInfo;

// An amount on its plate: all that is to win, or what the player has won.
class QuizSurvival_PanelReward : public Component {
    COMPONENT(QuizSurvival_PanelReward)
public:
    void SetTotal(bool isTotal);
    void SetType(eItemType currency);
    void SetValue(uint32_t amount);

private:
    Ref<Sprite> m_Base, m_Type;
    Ref<Label> m_Label;
};

// How the player has answered, question by question.
class QuizSurvival_ResultAnswer : public Component {
    COMPONENT(QuizSurvival_ResultAnswer)
public:
    void SetResult(std::span<const bool> results);

private:
    std::vector<Ref<Sprite>> m_sprite;
};

// What the player has won, with a picture of its currency. It is filled when it is first shown.
class QuizSurvival_PrizeLabel : public Component {
    COMPONENT(QuizSurvival_PrizeLabel)
public:
    void OnStart() override;

private:
    Ref<Label> m_Label;
    Ref<Sprite> m_Tex;
    std::vector<std::string> m_TexList;  // of beat, cash, gold and bonus cash
};

// What the screen shows before and after the quiz, with a bar that fills until it goes on.
class QuizSurvival_EtcPanel : public Component {
    COMPONENT(QuizSurvival_EtcPanel)
public:
    void SetWaiting(const QuizEventInfo& info);
    void UpdateReward(const QuizEventInfo& info);
    void SetReady();
    void SetResult(std::span<const bool> results, uint32_t prize);
    // At its end the event begins, if `isReady`; else the player leaves the room.
    void SetTime(DateTime target, float maxSecond, bool isReady);

private:
    void ChangeProgress();
    Routine Progress();

    Ref<QuizSurvival_PanelReward> m_Reward;
    Ref<QuizSurvival_ResultAnswer> m_Result;
    Ref<SceneObject> m_Loading, m_QuitButton, m_prize;
    Ref<ProgressBar> m_ProgressBar;
    Ref<Label> m_ProgressLabel, m_Text, m_Text2;
    TextEnum m_ProgressSample{};
    DateTime m_TagetTime;
    float m_MaxSecond = 0, m_NowSecond = 0;
    bool m_isReady = false;
    Routine m_progress;
};
