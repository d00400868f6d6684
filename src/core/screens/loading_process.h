#pragma once
#include "core/waiting/busy.h"
#include "platform/scene/scene_object.h"

class Label;
class Panel;
class ProgressBar;
class Sprite;
class Texture;
class TextureWidget;

// What the loading screen tells about. None and RankingRoom have the plain face, all others show tips of their game.
// clang-format off
#define ELOADINGSCENETYPE_LIST(X)                                                                                \
    X(None, 0) X(General, 1) X(Challenge, 2) X(Ranking, 3) X(Team_Bubble, 4) X(Team_Classic, 5) X(Title, 6)      \
    X(SMTB_Classic, 7) X(SMTB_Bubble, 8) X(Bomb_Classic, 9) X(Bomb_Bubble, 10)                 \
    X(FamBomb_Classic, 11) X(FamBomb_Bubble, 12) X(Meeting_Classic, 13) X(Meeting_Bubble, 14)                    \
    X(Zombie_Classic, 15) X(Zombie_Bubble, 16) X(DefeatMonster, 18) X(Explorer, 19) X(Explorer_Ruzizoz, 20)      \
    X(Explorer_Zodarazo, 21) X(FrozenWorld, 22) X(Figure, 23) X(Mole, 24) X(DanceFigter_Classic, 25)             \
    X(DanceFigter_Bubble, 26) X(PoolParty_Classic, 27) X(PoolParty_Bubble, 28) X(LiarGame, 29)                   \
    X(WinterSurvival_Classic, 30) X(WinterSurvival_Bubble, 31) X(Team_NPC_Classic, 32) X(Team_NPC_Bubble, 33)    \
    X(Team_JellyCat_Classic, 34) X(Team_JellyCat_Bubble, 35) X(RankingRoom, 100000) X(Quiz, 100001)              \
    X(Quiz_RudevaBridge, 100002) X(Quiz_Dice, 100003) X(Quiz_Yut, 100004) X(Quiz_Zoo, 100005)                    \
    X(Quiz_Suika, 100006)
// clang-format on
ENUM(eLoadingSceneType, ELOADINGSCENETYPE_LIST)

// The screen between two scenes. Before a game it shows a tip and a bar; otherwise a dancing mascot and a percentage,
// over a picture of the news that is another one each time.
class LoadingProcess : public Component {
    COMPONENT(LoadingProcess)
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    void InitScene(eLoadingSceneType type);
    void StartLoading();
    void ResetScene() { StartLoading(); }

    // Steps of the scene that is being built.
    void InitProgress(int maxValue);
    void IncreaseProgress(int value = 1);
    int GetProgressCount() const { return m_currentValue; }
    void UpdateProgress();
    void SetStateLabel(const std::string& text);

    // The first picture has come, or can't be had for now: the screen may be used.
    bool CompleteNoticeTexture() const { return m_completeNoticeTexture; }
    void SetBackground(std::shared_ptr<Texture> picture);

    bool IsWall = false;  // keeps its background

private:
    using Picture = std::shared_ptr<Texture>;
    void FetchNotice(void (LoadingProcess::*arrived)(Picture));
    void FirstNoticeArrived(Picture picture);
    Routine GoOnWithoutNotice();
    void NextNoticeArrived(Picture picture);
    bool IsPlain() const { return m_type == eLoadingSceneType::None || m_type == eLoadingSceneType::RankingRoom; }
    void SetNumberSprite(Sprite& sprite, int num);
    void ShowPlainFace(float alpha);
    Routine Dance();

    Ref<Panel> MainPanel;
    Ref<TextureWidget> Background;
    Ref<Label> TipLabel, StateLabel;
    Ref<::ProgressBar> ProgressBar;
    Ref<Sprite> RarabitSprite, NowLoadingSprite, UnitSprite, TenSprite, HundredSprite;

    std::string m_tip;
    int m_maxValue = 0;
    int m_currentValue = 0;
    eLoadingSceneType m_type = eLoadingSceneType::None;
    Picture m_notice, m_nextNotice;
    bool m_isNextOnItsWay = false;
    bool m_completeNoticeTexture = false;
    Routine m_animation;
    Busy m_noTouch;  // until the first picture of the news is there
};
