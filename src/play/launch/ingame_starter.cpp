/*
 * Launches a game from the row of its mode. A HandOver collects what the next scene needs, the
 * row's hooks and Prepare add to it, the mode's object is created and filled, and the row's scene
 * is loaded last. An Attempt lives in the coroutine for as long as the launch runs. Its destructor
 * undoes the launch, so each early co_return in Launch needs no cleanup of its own.
 */
#include "play/launch/ingame_starter.h"

#include "app/scene_manager.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/sound/juke_box.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "play/cast/game_cast.h"
#include "play/net/net_scenario_ingame.h"
#include "play/row/mode_row.h"

REFLECT(IngameStarter, Component)

// Holds spinner and touches, and takes the launch back however its routine ends, unless it has succeeded.
class IngameStarter::Attempt {
public:
    // Shares the HandOver with Launch, because the object to destroy after a failure is put into
    // it only later.
    Attempt(IngameStarter& starter, std::shared_ptr<HandOver> handOver) : m_starter(starter), m_handOver(handOver) {
        m_starter.m_isLaunching = true;
        TouchCtrl::setTouchUI(true);
        m_busy = Busy::SpinnerAndNoTouch();  // the game would run without who opens the shop now
        UIManager::IngamePlaying = true;
        EventHub::HideShoutPopup();
    }
    ~Attempt() {
        if (m_hasSucceeded) return;
        m_starter.m_isLaunching = false;
        UIManager::IngamePlaying = false;
        Scene::Destroy(m_handOver->object);
        EventHub::ShowShoutPopup();
        // OnDestroy sets m_isEnding, so a launch cut off by the end of its own scene shows no
        // message.
        if (!m_starter.m_isEnding) m_starter.TakenBack();
    }
    void Succeed() {
        // m_isLaunching and IngamePlaying stay true after a success. Only the spinner and the
        // touch lock end here.
        m_hasSucceeded = true;
        m_busy.End();
    }

private:
    IngameStarter& m_starter;
    std::shared_ptr<HandOver> m_handOver;
    Busy m_busy;
    bool m_hasSucceeded = false;
};

void IngameStarter::Init(Users userInfoList, bool isMaster) {
    m_userInfoList = std::move(userInfoList);
    m_isMaster = isMaster;
}

void IngameStarter::GameStart(GAMEMODE mode) {
    // The routine isn't awaited, so this can return while the launch still runs. The users are
    // passed by value, and a later Init doesn't change them.
    Launch(mode, false, m_userInfoList, m_isMaster);
}

Routine IngameStarter::Launch(GAMEMODE mode, bool isFromRoom, Users users, bool isMaster) {
    auto handOver = std::make_shared<HandOver>(HandOver{.users = std::move(users), .isMaster = isMaster});
    // Stands before the checks, so that a mode without a row, or one meant for the other kind of
    // start, is taken back with the message too.
    Attempt attempt(*this, handOver);
    const ModeRow* row = ModeRow::Find(mode);
    if (!row || row->launch.startsFromRoom != isFromRoom) co_return;
    const ModeLaunch& launch = row->launch;

    co_await Prepare(mode, handOver);
    if (launch.beforeObject) co_await launch.beforeObject(handOver);
    handOver->object = Scene::Create(launch.object);
    if (launch.registersObject) SceneManager::Inst()->AddObject(handOver->object);
    if (launch.withObject) co_await launch.withObject(handOver);
    Fill(*handOver, launch);

    // Asked after the last co_await: nothing suspends between here and LoadScene. A return at this
    // point still destroys the object through the Attempt.
    if (SceneManager::IsHeld()) co_return;
    if (launch.stopsMusic) StopMusic();
    attempt.Succeed();
    UIManager::Inst()->SetLoadingBg(launch.background);
    SceneManager::Inst()->LoadScene(launch.scene, true, false);
}

void IngameStarter::Fill(const HandOver& handOver, const ModeLaunch& launch) {
    if (launch.avatars) AddNamed<GameCast>(*handOver.object, launch.avatars).SetInfo(handOver.users);
    if (launch.hasRequests) handOver.object->Add<NetScenario_Ingame>().Master(handOver.isMaster);
}

void IngameStarter::TakenBack() {
    UIManager::Inst()->Popup_Message(TextEnum::CannotUserableFuntion);
}

void IngameStarter::StopMusic() {
    SoundManager::JukeBox()->TurnOff();
}
