/*
 * Connects the room's shared state to its server requests and to the events that change it, and
 * carries the start of a game from the event to the launch. OnCreate makes the requests and
 * subscribes while the scene is still being built, so a start may arrive too early. GameStart then
 * only notes it, and SetSceneLoadingComplete launches it later.
 */
#include "room/state/waitingroom_state.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/net_component_change_team.h"
#include "requests/rooms/net_component_game_room_option_change.h"
#include "requests/rooms/net_component_music_download.h"
#include "requests/shop/net_component_item_deal.h"
#include "room/start/ingame_starter_waiting_room.h"
#include "room/vip/waiting_room_observer_char.h"
#include "shop/trading/trade_buy_window.h"

REFLECT(Waitingroom_State, Component)

void Waitingroom_State::OnCreate() {
    m_Instance = this;
    m_NetChangeTeam = MakeRequest<NetComponent_ChangeTeam>();
    m_NetRoomOption = MakeRequest<NetComponent_GameRoomOptionChange>();
    m_Download = MakeRequest<NetComponent_MusicDownload>();
    m_NetItemDeal = MakeRequest<NetComponent_ItemDeal>();
    m_NetItemDeal->SetGlobalReciver(true);

    EventHub::OnGameStart.Add(this, &Waitingroom_State::GameStart);
    EventHub::OnGo.Add(this, &Waitingroom_State::OnGo);
    EventHub::OnChangeGameRoomOption.Add(this, &Waitingroom_State::RecvOption);
    EventHub::OnItemDeal.Add(this, &Waitingroom_State::ItemDeal);
    EventHub::OnDownloadAsset.Add(this, &Waitingroom_State::DownloadAsset);
    EventHub::OnDownloadMusic_Apply.Add(this, &Waitingroom_State::DownloadMusic_Apply);
    EventHub::OnChangeSlot.Add(this, &Waitingroom_State::ChangeSlot);
    EventHub::OnRoomMinLevel.Add(this, &Waitingroom_State::OnRoomMinLevel);
    EventHub::OnRoomMaxLevel.Add(this, &Waitingroom_State::OnRoomMaxLevel);
    EventHub::OnRoomAverageLevel.Add(this, &Waitingroom_State::OnRoomAverageLevel);
    EventHub::OnSlotClear.Add(this, &Waitingroom_State::OnSlotClear);
    EventHub::OnChangeTitle.Add(this, &Waitingroom_State::ChangeTitle);
    EventHub::OnRefreshFuntion_UserNotify.Add(this, &Waitingroom_State::OnRefreshFuntion_UserNotify);

    // The random choice avoids these two songs; in a new room any may come.
    for (const char* lastSong : {"MusicID", "MusicID_Bubble"})
        if (Settings::Has(lastSong)) Settings::SetInt(lastSong, 0);
}

void Waitingroom_State::OnDestroy() {
    // The room's song plays on in the shop.
    if (SceneManager::Inst() && SceneManager::NowScene() != SCENE::SHOP && SoundManager::Inst())
        SoundManager::Inst()->SetLoop(false);
    m_NetChangeTeam.reset();
    m_NetRoomOption.reset();
    m_NetItemDeal.reset();
    m_Download.reset();
    // Another state may have registered itself since, and its entry must stay.
    if (m_Instance == this) m_Instance = nullptr;
    WaitingRoom_ObserverChar::Cleanup();
}

void Waitingroom_State::SetSceneLoadingComplete() {
    // Has to be set before a kept start is launched, or GameStart would only keep it again.
    sceneLoadingComplete = true;
    DownloadMusic(m_SelectMusic(), m_isRandomMusic());
    if (m_isStartKept) LaunchKeptStart();
}

// Nobody waits for this routine. Should another start arrive during the pause, that one launches
// directly, and the kept one then stops at IsLaunching.
Routine Waitingroom_State::LaunchKeptStart() {
    co_await NextFrame();  // the build-up has its last steps to do
    m_isStartKept = false;
    GameStart();
}

void Waitingroom_State::GameStart() {
    if (!sceneLoadingComplete) {
        m_isStartKept = true;
        return;
    }
    auto& starter = Object().GetOrAdd<IngameStarter_WaitingRoom>();
    // GetOrAdd returns the same starter each time, so a repeated start ends here while the first
    // is under way.
    if (starter.IsLaunching()) return;
    // Spectators are not in UserCount. With one player and the local user watching, the count is 1
    // but the dancer is somebody else, so it is no single game.
    bool dancesAlone = UserCount() == 1 && !IsPlayerObserver();
    Settings::SetInt("SingleGame", dancesAlone);
    // It may be left over from a game that ended with the program, and nobody but a lone dancer has a place for one.
    if (!dancesAlone) Settings::SetInt("ShadowPlayer", 0);
    SceneManager::Inst()->IsEndIngame = false;
    starter.GameStart(m_SelectMode());
}

// Only a failure lifts m_isNetgo; after a success the teams stay fixed.
void Waitingroom_State::OnGo(bool isSuccess) {
    if (!isSuccess) m_isNetgo = false;
}

void Waitingroom_State::ItemDeal(const TradeInfo& info) {
    TradeBuyWindow::Receive(info, *m_NetItemDeal);
}
