#pragma once
#include "platform/scene/component.h"

class Label;
class NetScenario_Ingame;
class PlayLoop;
class ScoreManager_Classic_TS;
class Sprite;
class TweenAlpha;
class Widget;
enum class TEAM : int;
enum class TextEnum : int;
struct BombTeamInfo;

// The screen of a bomb game: both teams' lives, over whom the bomb hangs, where it flies, and a siren for the player
// who gets it. A team without life ends the game.
class BombManager : public Component {
    COMPONENT(BombManager)
public:
    static Ref<BombManager> Find();
    void OnCreate() override;

    // Who awaits it goes on once the server has said who has the bomb, or the game is over by then.
    Routine AskForBomb(Ref<PlayLoop> loop, Ref<NetScenario_Ingame> net);
    bool EndIntro();                        // play begins; false when it has before
    void PlayNext();                        // a mission begins
    void PauseDangerEffect(bool isPaused);  // in a dance time
    TEAM GetWinner() const;                 // until the result comes, who leads
    void StartOutro();

private:
    struct Life {
        uint32_t full = 0, now = 0;
        Routine draining;
    };

    void Init_Bomb(TEAM bombTeam, const std::vector<BombTeamInfo>& teams);
    void Refuse(TextEnum why);
    void WinTeam(TEAM winner);
    void SetJudge(uint8_t result, uint32_t nowUser, TEAM nowTeam, uint8_t nowLevel, uint32_t nextUser, TEAM nextTeam,
                  uint8_t nextLevel, uint32_t redLife, uint32_t blueLife);

    void ShowGame(bool isShown);
    void HangBomb(TEAM team, uint8_t level);
    void ThrowBomb(uint32_t nextUser, TEAM nextTeam, uint8_t level);
    void SetLife(size_t team, uint32_t life);
    Routine Drain(size_t team, float target);
    Routine Burst(Ref<Sprite> sprite);
    void Warn();
    void Calm();

    // By team: red, blue
    std::vector<Ref<Label>> m_TeamLabel;
    std::vector<Ref<Sprite>> m_HpGage, m_BackGage, m_Heart;
    std::vector<Ref<SceneObject>> m_Board;

    Ref<SceneObject> Ingame, Outro;
    Ref<Sprite> Bomb, BombArrow, TeamSave, BombTeam, BombResult;
    Ref<Label> ToSomeoneLabel, WinTeamLabel;
    Ref<Widget> DangerEffect;
    Ref<TweenAlpha> DangerEffectTweenAlpha;

    std::array<Life, 2> m_life;
    Routine m_flight, m_shield;
    uint32_t m_nextBombUserUID = 0;
    uint8_t m_preJudge = 0;
    bool m_loadedIntro = false;  // the teams are known
    bool m_isRefused = false;
    bool m_endIntro = false;
    bool m_endBombLife = false;
    bool m_nowDanceTime = false;
    bool m_playedNext = false;  // the siren, at a dance time's end
};
