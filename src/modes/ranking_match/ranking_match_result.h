#pragma once
#include "platform/scene/scene_object.h"

class CameraCtrl_Base;
class CharManager_Ingame;
class Label;
class ScoreManager_Classic;
class Sprite;
enum class GENDER : int;
struct RankingMatchResultInfo;
struct UserInfo;

// The two ends of a duel: the versus intro before the song, and after it who has won. The play loop leads it through
// Init, Match, EndVersus and Result.
class RankingMatchResult : public Component {
    COMPONENT(RankingMatchResult)
public:
    static constexpr int WIN = 1, DRAW = 2, LOSS = 3;
    static constexpr float SECONDS_OF_INTRO = 6.7f;      // of a ranking match
    static constexpr float SECONDS_OF_CHALLENGE = 6;

    static Ref<RankingMatchResult> Find();  // the scene's
    void OnCreate() override;
    void OnDestroy() override;

    void Init(Ref<CharManager_Ingame> charManager, Ref<ScoreManager_Classic> scoreManager,
              Ref<CameraCtrl_Base> cameraCtrl);
    void SetDisplayTime(float time) { m_displayTime = time; }
    void Match(Callback<void()> startIngame);  // which follows after the display time
    void EndVersus(bool turnOnSubIngameUI);

    Routine Result();  // and from there to the lobby
    virtual Routine Result_Challenge(int result);

protected:
    virtual void StartIngame();
    virtual void SetMatchingResult(bool isRight, const std::string& name, GENDER gender, int rank, int score, int add);
    virtual void SetMatchingResult();  // empties both sides
    virtual void DarkChangeStage(bool isDark);
    void ShowPlayer(bool isRight, const std::string& name, GENDER gender);
    void VisibleUI_Challenge() { EndVersus(true); }
    void HideStage();
    void ShowStage();
    void ShowGameScreens(bool isShown);
    // Either may be none. In a draw both cheer.
    void ShowOutcome(int result, std::shared_ptr<UserInfo> winner, std::shared_ptr<UserInfo> other);

    Ref<CharManager_Ingame> m_charManager;
    Ref<ScoreManager_Classic> m_scoreManager;
    Ref<CameraCtrl_Base> m_cameraCtrl;
    bool m_RankingMode = false;  // or a challenge

private:
    void SetLadderInfo(const std::vector<std::shared_ptr<RankingMatchResultInfo>>& infoList);
    Routine Intro();
    void PlayVersus();
    void NextStep();
    void NormalFacial();
    void BeginResult();
    void SetResult(int result);
    void LightWinner(int slotNumber);
    void PlayWinParticle();
    void EnterLobby();
    void GoToLobby();

    Ref<SceneObject> m_left, m_right;  // each with Rank, Medal, Gender, Name and Score; the master's is the left
    Ref<Sprite> VShadowSprite, VSprite, SShadowSprite, SSprite, ResultSprite, GainBackSprite;
    Ref<Label> GainTextLabel, GainExpBeatLabel;
    Ref<SceneObject> m_backendUI;
    std::map<uint32_t, std::shared_ptr<RankingMatchResultInfo>> m_infoList;
    Callback<void()> m_startIngameDelegate;
    float m_displayTime = SECONDS_OF_CHALLENGE;
    Routine m_intro;
};
