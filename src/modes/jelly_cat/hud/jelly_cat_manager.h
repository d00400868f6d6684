#pragma once
#include "platform/scene/component.h"

class JellCat_PlayPanel;
class JellyCat_InfoPanel;
class Label;
class NetScenario_Ingame;
class PlayLoop;
class Sprite;
enum class JELLYCAT_MODESTATE : int;
enum class TEAM : int;
struct JellyCatNetData;
struct JellyCatNetDataInit;
struct JellyCatNetDatajudge;
struct JellyCatStanding;

// The screen of a jelly cat game. It hands the server's records to the field and the gauges, ends the song when a tower
// falls, and names the winner.
class JellyCatManager : public Component {
    COMPONENT(JellyCatManager)
public:
    static Ref<JellyCatManager> Find();
    void OnCreate() override;

    // The song's start doesn't wait for the towers. But without any, there is no game.
    Routine AskForTowers(Ref<PlayLoop> loop, Ref<NetScenario_Ingame> net);
    Routine ShowWinner();

private:
    void RecvNetData(const std::shared_ptr<JellyCatNetData>& data);
    void Judge(std::shared_ptr<JellyCatNetDatajudge> judge);
    void RecvEventFunc(JELLYCAT_MODESTATE state);
    void ShowGame();
    TEAM GetWinTeam() const;

    Ref<JellyCat_InfoPanel> info;
    Ref<JellCat_PlayPanel> play;
    Ref<SceneObject> quit;
    Ref<Sprite> sprite_quit_Winteam;
    std::vector<Ref<Label>> label_quit;  // each tower's hit points: red, blue

    std::shared_ptr<JellyCatNetDataInit> initData;
    std::shared_ptr<JellyCatStanding> m_standing;  // the latest, none before the towers stand
    bool m_isShown = false;                        // from the song's start to its banner
    bool m_hasFallen = false;
};
