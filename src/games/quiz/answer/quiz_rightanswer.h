#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;
enum class EQuizType : int;

// The bubble that shows what a player has answered, and whether that was right. It hides itself.
class QuizRightanswer : public Component {
    COMPONENT(QuizRightanswer)
public:
    void OnCreate() override;
    void Show(EQuizType type, const std::string& rightanswer, bool isSuccess);
    void Hide();
    void StartBulb();  // flashes once: the player has answered

private:
    Routine HideLater();
    Routine FlashBulb();

    std::string strSuccess = "balloon_success", strFaild = "balloon_fail", strOXSuccess = "balloon_success_o",
                strOXFaild = "balloon_fail_x";
    Ref<SceneObject> goQuizRightanswer;
    Ref<Sprite> spBack, spOX, spBulb;
    Ref<Label> lbText;
    Routine m_hiding, m_flash;
};

// The same for a table of two, side by side.
class QuizRightanswerTeam : public Component {
    COMPONENT(QuizRightanswerTeam)
public:
    void OnCreate() override;
    void AddCharacter(uint32_t uid);  // the first one stands left
    void Show(uint32_t uid, EQuizType type, const std::string& rightanswer, bool isSuccess);
    void Hide();

private:
    Routine HideLater();

    std::string strSuccess = "balloon_success_team", strFaild = "balloon_fail_team", strOXSuccess = "balloon_success_o",
                strOXFaild = "balloon_fail_x";
    Ref<SceneObject> goQuizRightanswer;
    Ref<Sprite> spBack, spLeftOX, spRightOX;
    Ref<Label> lbLeftText, lbRightText;
    std::map<uint32_t, int> index;  // by player: 0 is the left side
    Routine m_hiding;
};
