#pragma once
#include "platform/device/chance.h"
#include "platform/scene/component.h"

class Camera;
class CharCtrl;
class CharInfo;
class NetComponent_QuizSurvival;
class NetScenario_QuizSurvival;
class QuizImages;
class QuizSurvival_UI;
class Texture;
struct QUIZDATA;
struct QuizEventInfo;
struct QuizFinalResult;
struct QuizStatistics;
struct QuizTurnResult;

// Leads a player through the survival quiz. The server says which question runs, who is still in and what there is to
// win; the manager shows it, and keeps what the player has achieved.
class IngameManager_QuizSurvival : public Component {
    COMPONENT(IngameManager_QuizSurvival)
public:
    static Ref<IngameManager_QuizSurvival> Inst() { return m_instance; }
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;
    void OnPause(bool isPaused) override;

    // ---- For the screen
    void EndTimer();  // the question is due
    void QuizResult(const std::string& answer);
    void SelectLuckyNum(int number);
    std::shared_ptr<Texture> PictureOf(const QUIZDATA& question) const;  // none for none
    uint32_t Prize() const { return m_isPrize; }
    // Everybody's client draws the same from it, so that all see the choices in the same order.
    SubtractiveRandom QuizRandom;

    // ---- The player's avatar, which stands alone before the camera (quiz_survival_avatar.cpp)
    SceneObject& AddChar();
    bool CharRndering() const;  // it is still loading
    void ShoesHeight();
    void SetCamera(SceneObject& camera);
    void Select();                    // the gesture for an answer
    void MoveChar(float x, float y);  // by a finger: turns it, or moves the camera up and down
    void CamZoom(float delta);        // by two, towards each other

private:
    static constexpr int QUESTIONS = 12;
    struct Turn;

    NetComponent_QuizSurvival& Quiz() const;
    void Listen();
    void GameStart();
    void StartIfMissed();
    Routine GameReady();
    Routine LeaveWhenSilent();
    void EventInfo(const std::shared_ptr<QuizEventInfo>& info);
    void QuizInit(const std::vector<uint32_t>& ids);
    void QuizStart();
    void NowQuizIndex(uint8_t nowIndex);
    void NextQuiz();
    void EndGame();
    void Decision(bool isSurvival, bool isSuccess, uint32_t coupon);
    void FetchWonCoupon() const;
    void StatisticsResult(const QuizStatistics& statistics);
    void TurnResult(const QuizTurnResult& result);
    Routine ShowAfterStatistics(Turn turn);
    void Show(const Turn& turn);
    void DropOut();
    void LuckyNumResult(bool isSuccess, uint8_t number);
    void FinalResult(const QuizFinalResult& result);
    std::shared_ptr<QUIZDATA> QuestionAt(size_t number) const;

    void PlayWorryStand();
    void ResultEmotion(bool isSuccess);
    void TrapEmotion();
    void PlayEmotion(const std::string& name);
    void CheckLimit();
    float FaceY() const;
    float MaxY() const;

    static inline Ref<IngameManager_QuizSurvival> m_instance;

    Ref<NetScenario_QuizSurvival> m_Net;
    Ref<QuizSurvival_UI> m_UI;
    Ref<QuizImages> m_images;
    std::vector<uint32_t> QuizUID;  // in the order of the questions
    int QuizIndex = 1;
    size_t m_drawn = 0;  // questions whose choices have been drawn
    std::array<bool, QUESTIONS> m_Result{}, m_hasEnded{};
    bool m_isSurvival = true;
    bool m_NowSurvival = true, m_NowSuccess = false;  // of the latest decision
    uint32_t m_firstCoupon = 0, m_NowCoupon = 0, m_isPrize = 0;
    bool m_hasBegun = false, m_startedQuizSurvival = false, m_isOver = false;
    int m_newsCount = 0;
    double m_PauseTime = 0;

    Ref<CharInfo> m_CharInfo;
    Ref<CharCtrl> m_CharCtrl;
    Ref<SceneObject> m_Cam;
    Ref<Camera> m_CamScript;
};
