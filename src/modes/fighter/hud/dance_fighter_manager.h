#pragma once
#include "modes/fighter/fighter_records.h"
#include "platform/scene/scene_object.h"

class CameraCtrl_Base;
class Dancefighter_AddScore;
class Label;
class NetScenario_Ingame;
class Panel;
class PlayLoop;
class Sprite;
class Tween;
enum class TextEnum : int;
struct UserInfo;

// The screen of a duel, which also directs it: who dances for each team and who is next, how a round has ended, and
// the opening and the ending around the song.
class DanceFighterManager : public Component {
    COMPONENT(DanceFighterManager)
public:
    static Ref<DanceFighterManager> Find();
    void OnCreate() override;

    // Who awaits it goes on once the server has named the teams, or the game is over by then.
    Routine AskForTeams(Ref<PlayLoop> loop, Ref<NetScenario_Ingame> net, float bpm);
    void Opening();
    void MissinStart();
    Routine Ending(Ref<CameraCtrl_Base> camera);  // until the winners have been seen; a draw has none

    uint32_t GetCurTeamUID(TEAM team) const { return m_teamCurUID[team != TEAM::TEAM_A]; }  // who dances for it
    // Where the user stands: 0 for who dances, then those who wait. -1 while the team's dancer is missing.
    int TurnNumber(const UserInfo& user) const;
    const DanceFighter_RecvScore& GetRecvScore() const { return *m_RecvScore; }  // the last round
    TEAM GetWideWinner() const { return m_wideWinner; }                          // who has won it by two or more
    TEAM GameWinnerTeam() const;                                                 // by rounds, then by key points
    // Of the effects between two missions: the faster the song, the shorter they are.
    float GetJudgeSpeed() const;

private:
    using Users = std::vector<std::shared_ptr<DanceFighter_RecvUser>>;

    void RecvInit(const Users& users);
    void Refuse(TextEnum why);
    bool IsOnTurn() const;  // the local player
    Routine Punch();
    void EndIntro();
    Routine Co_MissionStart(float delay);

    void OnRecvScore(const std::shared_ptr<DanceFighter_RecvScore>& score);
    void EndRound(TEAM winner, int margin);
    std::vector<uint32_t> ChangeDancers();  // those who are new
    void PlayJudgeUI() const;
    void TellBoard() const;
    void UpdateDisPlay(const DanceFighter_RecvScore& before);

    void DressDouble();
    Routine TagIn();

    Ref<SceneObject> m_Intro, m_InGame;
    Ref<Panel> m_BlackScreen;
    std::vector<Ref<Tween>> m_Punch;  // the gloves, and what they strike out
    Ref<Sprite> m_Outro;
    // By team: red, blue
    std::vector<Ref<Dancefighter_AddScore>> m_RoundScore;
    std::vector<Ref<Label>> m_KeyNoteScore;
    std::vector<Ref<SceneObject>> m_Trophy, m_CharChange;

    float m_bpm = 0;
    std::array<std::vector<int>, 2> m_order;  // each team's slots, as they dance in turn
    std::array<uint32_t, 2> m_teamCurUID{};
    std::shared_ptr<DanceFighter_RecvScore> m_RecvScore;
    TEAM m_wideWinner = TEAM::NONE;
    bool m_isRecvInit = false;
    bool m_isRefused = false;
    bool m_endIntro = false;
    bool m_isEnding = false;
    bool m_isTaggedIn = false;  // the local player's turn begins with the next mission
    Routine m_missionStart, m_tagIn;
};
