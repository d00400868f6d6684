#pragma once
#include "data/tables/ordered_map.h"
#include "platform/scene/scene_object.h"

class BeadWindow;
class CharManager_Ingame;
class Label;
class SetTitlePrint;
class SpinTitle;
class TitleMatch_Vote;
enum class MISSION_JUDGE : int;
struct TitleInfo;

// A title match around its song: the wheel, the beads, the vote and the winner's ceremony. The server decides all of
// it.
class Ingame_TitleModeManager : public Component {
    COMPONENT(Ingame_TitleModeManager)
public:
    static Ref<Ingame_TitleModeManager> Find();
    void OnCreate() override;
    void OnDisable() override;

    // ---- Before the song
    void SetTitleID(int id) { m_TitleID = m_TitleID ? m_TitleID : id; }  // it is drawn once
    bool m_isGetTitle() const { return m_TitleID != 0; }
    std::shared_ptr<TitleInfo> m_Title() const;
    Routine SpinStart();
    void StartGame();  // the song begins, wherever the wheel is

    // ---- After it
    Routine StartVote();  // and the ceremony
    void Vote(uint32_t uid);

    // ---- What the server tells
    void RecvVote(uint32_t voter, uint32_t target);
    void RecvWinner(uint32_t uid);

private:
    void Inst_OnRecvScore_Bead(uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge, int feverCount,
                               uint32_t combo, uint32_t beadCount);
    void OnRemoveUser(uint32_t uid);
    void SetStage();
    Routine AwaitWinner();
    Routine Congratulate();
    void Honour(uint32_t winner);
    void LightWinner(glm::vec3 place);
    void DarkChangeStage(bool isDark);

    Ref<SpinTitle> m_Spin;
    Ref<SceneObject> m_BeadGauge, m_Congratulation;
    Ref<Label> m_CongratulationLabel, m_CongratulationLabel2;
    Ref<SetTitlePrint> m_TitlePrint;
    Ref<TitleMatch_Vote> m_VoteScript;

    int m_TitleID = 0;  // until the server has drawn it
    bool m_hasBegun = false;
    bool m_isIngamePlaying = false;        // from then until the vote
    uint32_t m_touchBeadCount = 0;         // that the player may still give
    uint32_t m_HadBeadCount = 0;           // that the server hasn't taken yet
    std::map<uint32_t, uint32_t> m_votes;  // by who gets them
    std::optional<uint32_t> m_Winner;
};
