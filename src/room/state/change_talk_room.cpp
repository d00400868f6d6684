/*
 * Turns a room into a talk room once its timer has run for 300 seconds. The timer is a scene
 * object of its own, found again by its name. A game start, the way to the lobby or a lost
 * connection closes it early. It holds on to the room's option, so that it can still ask the
 * server when the player is outside the waiting room.
 */
#include "room/state/change_talk_room.h"

#include "app/scene_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/net_component_game_room_option_change.h"
#include "room/custom_function_rooms.h"
#include "room/state/waitingroom_state.h"

// Close is listed here because CloseIfAny calls it by its name through SendMessage.
REFLECT(Change_TalkRoom, Component, METHODS(Close))

static constexpr const char* TIMER_NAME = "TalkCheck";

void Change_TalkRoom::StartIfDue() {
    if (CustomFunction::CheckTalkRoom()) Scene::Create(TIMER_NAME).Add<Change_TalkRoom>();
}

void Change_TalkRoom::CloseIfAny() {
    if (Ref<SceneObject> timer = Scene::Find(TIMER_NAME)) timer->SendMessage("Close");
}

void Change_TalkRoom::OnCreate() {
    TakeOption();
    EventHub::OnUpdateGameRoomOption.Add(this, &Change_TalkRoom::TakeOption);
    EventHub::OnGameStart.Add(this, &Change_TalkRoom::Close);
    EventHub::OnGotoLobby_Func.Add(this, &Change_TalkRoom::Close);
    EventHub::OnNetConnect.Add(this, &Change_TalkRoom::OnNetConnect);
    SceneManager::Inst()->GameObject_AddScene(Object());
    Run();
}

void Change_TalkRoom::Close() {
    Scene::Destroy(Object());
}

void Change_TalkRoom::TakeOption() {
    // Without a room state the last option stays, and ChangeFromOutside works from it.
    if (Waitingroom_State::Inst()) m_RoomOption = Waitingroom_State::Inst()->m_pRoomOption;
}

void Change_TalkRoom::OnNetConnect(bool isConnected) {
    if (!isConnected) Close();
}

Routine Change_TalkRoom::Run() {
    constexpr double IDLE_SECONDS = 300;
    co_await Seconds(IDLE_SECONDS);
    // AdoptOwnRoom sets an option without sending the update event, so it is fetched once more.
    TakeOption();
    Ref<Waitingroom_State> room = SceneManager::NowScene() == SCENE::WAITINGROOM ? Waitingroom_State::Inst() : nullptr;
    if (m_RoomOption && !room)
        co_await ChangeFromOutside();
    else if (m_RoomOption && room->IsMaster())  // the player may have handed the room over meanwhile
        room->Talkroom();
    Close();
}

Routine Change_TalkRoom::ChangeFromOutside() {
    Busy busy = Busy::LingeringSpinner();
    auto request = MakeRequest<NetComponent_GameRoomOptionChange>();
    // Listening starts before the request goes out, so the answer can't be missed.
    EventHub::OnChangeGameRoomOption.Add(this, &Change_TalkRoom::OnOption);
    Waitingroom_State::AskForTalkRoom(*request, *m_RoomOption);
    co_await Within(Reply::LIMIT, [this] { return m_isAnswered; });
}
