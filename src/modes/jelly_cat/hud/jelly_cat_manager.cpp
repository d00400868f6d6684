/*
 * Runs the screen of a jelly cat game from the server's first record to the winner's banner.
 * Records come in through the event hub: the first init record is handed to both panels, and later
 * ones are passed on as shots or judgements until a tower is down. The state event tells
 * separately whether the song has started, so the panels appear once both have happened, in either
 * order. ShowWinner then takes the result from the board and the latest standing.
 */
#include "modes/jelly_cat/hud/jelly_cat_manager.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "modes/jelly_cat/field/jell_cat_play_panel.h"
#include "modes/jelly_cat/hud/jelly_cat_info_panel.h"
#include "modes/jelly_cat/hud/jelly_cat_notice.h"
#include "modes/jelly_cat/jelly_cat_loop.h"
#include "modes/jelly_cat/jelly_cat_records.h"
#include "modes/jelly_cat_types.h"
#include "modes/team/board/score_manager_classic_ts.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"

REFLECT(JellyCatManager, Component, FIELDS(info, play, quit, sprite_quit_Winteam, label_quit))

Ref<JellyCatManager> JellyCatManager::Find() {
    return Scene::FindFirst<JellyCatManager>();
}

void JellyCatManager::OnCreate() {
    EventHub::OnRecvJellyCat.Add(this, &JellyCatManager::RecvNetData);
    EventHub::OnRecvJellyCatEvent.Add(this, &JellyCatManager::RecvEventFunc);
    // Called directly to hide the field, the gauges and the banner, since neither the song nor the
    // towers are there yet.
    RecvEventFunc(JELLYCAT_MODESTATE::STARTLOAD);
}

Routine JellyCatManager::AskForTowers(Ref<PlayLoop> loop, Ref<NetScenario_Ingame> net) {
    net->ReqModeInitialize();
    // A loop that has ended or vanished settles the wait too, so GiveUp is left for one that still
    // runs and has got no towers.
    bool isSettled = co_await Within(LONGEST_WAIT, [=, this] { return initData || !loop || loop->HasEnded(); });
    if (!isSettled) loop->GiveUp(TextEnum::Network_Slowness);
}

void JellyCatManager::RecvEventFunc(JELLYCAT_MODESTATE state) {
    m_isShown = state == JELLYCAT_MODESTATE::STARTGAME;
    quit->SetActive(state == JELLYCAT_MODESTATE::ENDGAME);
    ShowGame();
}

void JellyCatManager::ShowGame() {
    play->Object().SetActive(m_isShown && initData);
    info->Object().SetActive(m_isShown && initData);
}

// ---- The server's records

void JellyCatManager::RecvNetData(const std::shared_ptr<JellyCatNetData>& data) {
    if (auto init = std::dynamic_pointer_cast<JellyCatNetDataInit>(data); init && !initData) {
        m_standing = initData = init;
        info->SetData(init);
        play->SetData(*init);
        // If the song started before the towers came, this call is what brings up the panels.
        ShowGame();
    }
    // Judge dereferences m_standing, which is first set together with initData. After a fall the
    // outcome stands, so later records are ignored.
    if (!initData || m_hasFallen) return;
    if (auto fire = std::dynamic_pointer_cast<JellyCatNetDataFire>(data)) play->SetData(*fire);
    if (auto judge = std::dynamic_pointer_cast<JellyCatNetDatajudge>(data)) Judge(judge);
}

void JellyCatManager::Judge(std::shared_ptr<JellyCatNetDatajudge> judge) {
    Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>();
    Ref<JellyCatSong> song = loop.As<JellyCatSong>();
    info->SetData(judge);
    // The field gets the old and the new standing, so m_standing may only be replaced after this
    // call.
    play->SetData(*m_standing, *judge, song ? song->GetNextMissionTime() : 0);
    m_standing = judge;
    m_hasFallen = judge->towers[0].hp <= 0 || judge->towers[1].hp <= 0;
    if (m_hasFallen && loop) loop->EndEarly();
}

// ---- The end

// A team that nobody is left of has lost, whatever its tower.
TEAM JellyCatManager::GetWinTeam() const {
    auto board = Scene::FindFirst<ScoreManager_Classic_TS>();
    if (board->m_TeamAResult.empty()) return TEAM::TEAM_B;
    if (board->m_TeamBResult.empty()) return TEAM::TEAM_A;
    // Equal towers are a draw, and so is a game without any standing.
    if (!m_standing || m_standing->towers[0].hp == m_standing->towers[1].hp) return TEAM::NONE;
    return m_standing->towers[0].hp > m_standing->towers[1].hp ? TEAM::TEAM_A : TEAM::TEAM_B;
}

Routine JellyCatManager::ShowWinner() {
    // Stored on the board before the waits below, so that whatever reads m_WinnerTeam meanwhile
    // finds it set.
    TEAM winner = Scene::FindFirst<ScoreManager_Classic_TS>()->m_WinnerTeam = GetWinTeam();
    co_await Seconds(JellyCatINI::QUIT_DELAY);
    sprite_quit_Winteam->SetSpriteName(winner == TEAM::TEAM_A   ? "Jelly_result_red"
                                       : winner == TEAM::TEAM_B ? "Jelly_result_blue"
                                                                : "Jelly_result_draw");
    for (size_t team = 0; team < label_quit.size(); ++team)
        label_quit[team]->SetText(std::to_string(m_standing ? std::max(m_standing->towers[team].hp, 0) : 0));
    if (Ref<SceneObject> keys = UIManager::Inst()->UIObj(UITYPE::CLASSIC_INPUT)) keys->SetActive(false);
    RecvEventFunc(JELLYCAT_MODESTATE::ENDGAME);
    // Stops the warning panel, whose flash for a tower below 30 percent would otherwise go on
    // under the banner.
    JellyCatNotice{JELLY_PARAM::ENDPLAY}.Raise();
    // Holds the caller while the banner stands: Ceremony stops the music only after this returns.
    co_await Seconds(JellyCatINI::QUIT_TIME);
}
