#pragma once
#include "games/common/quiz_ui_base.h"
#include "games/quiz/question/question_sheet.h"

class Button;
class DigitCountdown;
class IQTowerManager;
class IQTowerResurrection;
class TweenAlpha;
enum class EIQTowerResult : int;

// The question's panel, which looks different on a floor of chance.
class IQTowerQuestion : public QuestionSheet {
    COMPONENT(IQTowerQuestion)
public:
    void Print(const QUIZDATA& question, std::shared_ptr<Texture> picture);

protected:
    std::string LevelSprite(const QUIZDATA& question) const override;

private:
    Ref<Sprite> spQuizBackground;
};

// The screen of the tower: how high the player stands and what the next question costs, and then the question with O, X
// and ten seconds for it.
class IQTowerUI : public QuizUIBase {
    COMPONENT(IQTowerUI)
public:
    void OnCreate() override;
    void Initialize(Ref<IQTowerManager> mgr);

    void SetLobby();
    void SetChallenge();
    void Hide();
    void OnClickChallenge();
    void OnClick_Yes() { Choose(true); }
    void OnClick_No() { Choose(false); }
    void OnClickExit();

    // ---- The ride
    void BulbStart() { Flash(spBulb, 0.6, 0.5); }
    void ShowVerdict(EIQTowerResult result);
    void StartBlind();
    void StopBlind();
    void TurnClock(float velocity);
    void ShowResurrection(bool isShow, float duration);
    float HeavenAlpha() const;

private:
    static int Floors();
    void ShowPrice();
    void PlaceBulb();

    void Choose(bool isYes);
    Routine Challenge();
    Routine ChallengeProcess(int quizID);
    Routine Flash(Ref<Sprite> sign, double after, double seconds);
    Routine Leave();

    Ref<SceneObject> goMainLobby, goChallenge, tfFloor, tfFloorStart, tfFloorEnd;
    Ref<Sprite> spBulb, m_verdict;
    Ref<Label> lbChallengeGold, lbCurrntFloor, m_bestFloor;
    Ref<Button> btChallenge;
    Ref<IQTowerQuestion> m_sheet;
    Ref<DigitCountdown> m_countdown;
    Ref<TweenAlpha> m_blind;
    Ref<IQTowerResurrection> resurrection;

    std::shared_ptr<QUIZDATA> m_question;
    std::shared_ptr<Texture> quizImage;
    Ref<IQTowerManager> manager;
    Routine m_challenge, m_leaving;
};
