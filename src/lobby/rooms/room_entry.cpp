/*
 * Takes the client into a room, on this server or another, and reports the outcome to a callback.
 * Begin makes a scene object that holds a RoomEntry beside the request flow that does the work.
 * The flow's callbacks lead to End, which removes the object and passes the result on. The static
 * s_present marks the entry in progress, and both ways in turn a second request away by it.
 */
#include "lobby/rooms/room_entry.h"

#include "app/scene_manager.h"
#include "core/popups/popup_types.h"
#include "core/texts/text_enum.h"
#include "platform/scene/scene.h"
#include "requests/rooms/net_scenario_enter_another_server_room.h"
#include "requests/rooms/net_scenario_enter_room.h"

REFLECT(RoomEntry, Component)

RoomEntry& RoomEntry::Begin(Ending then) {
    SceneObject& object = Scene::Create("Enter Room");
    SceneManager::Inst()->GameObject_AddScene(object);
    s_present = object.Add<RoomEntry>();
    s_present->m_then = std::move(then);
    return *s_present;
}

void RoomEntry::Enter(const Order& order) {
    if (IsUnderWay()) return order.then(false);
    RoomEntry& entry = Begin(order.then);
    auto& flow = entry.Object().Add<NetScenario_EnterRoom>();
    flow.SuccessCallback.Add(&entry, &RoomEntry::Succeeded);
    flow.FailureCallback.Add(&entry, &RoomEntry::Failed);
    // specialMode goes along only when leavesFirst is set, since EnterRoom doesn't take it.
    if (order.leavesFirst)
        flow.SetRoom(order.room, order.password, order.type, order.changesScene, order.showsSpinner, order.specialMode);
    else
        flow.EnterRoom(order.room, order.password, order.type, order.changesScene, order.showsSpinner);
}

void RoomEntry::EnterElsewhere(const RoomInfo& room, const std::string& password, bool changesScene, Ending then,
                               Callback<void()> inItsLobby) {
    if (IsUnderWay()) return then(false);
    RoomEntry& entry = Begin(std::move(then));
    entry.m_inItsLobby = std::move(inItsLobby);
    auto& flow = entry.Object().Add<NetScenario_EnterAnotherServerRoom>();
    flow.SuccessCallbackResult.Add(&entry, &RoomEntry::ReachedElsewhere);
    flow.FailureCallbackResult.Add(&entry, &RoomEntry::FailedElsewhere);
    flow.FailureCallback.Add(&entry, &RoomEntry::Failed);
    // A flow that didn't start is ended here, or s_present would go on turning later entries away.
    if (!flow.SetConnect(room, password, changesScene)) entry.Failed();
}

void RoomEntry::ReachedElsewhere(int step) {
    // Any step but ROOM leaves the entry under way, with m_then still to be called.
    step == NetScenario_EnterAnotherServerRoom::ROOM ? Succeeded() : m_inItsLobby();
}

// After an earlier failure the game starts again. A message that is already open goes with the scene.
void RoomEntry::FailedElsewhere(int step) {
    if (step != NetScenario_EnterAnotherServerRoom::ROOM) return;
    std::optional<TextEnum> refusal = Object().Get<NetScenario_EnterAnotherServerRoom>()->Refusal();
    SceneManager::Inst()->SetPopup(POPUPTYPE::MESSAGE, refusal.value_or(TextEnum::Popup_Room_Error_EnterRoom));
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
}

void RoomEntry::End(bool isIn) {
    // Cleared before m_then runs, so that the callback can start another entry.
    s_present = nullptr;
    SceneManager::Inst()->GameObject_RemoveScene(Object());
    Scene::Destroy(&Object());
    m_then(isIn);
}
