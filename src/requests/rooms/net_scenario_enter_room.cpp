/*
 * Runs one entry at a time: it leaves the present room if ordered, enters the wanted one, and
 * falls back to the lobby when that fails. SetRoom and EnterRoom only fill an Order for Go, and a
 * call during a running entry is ignored. The outcome is reported after the busy state has ended.
 */
#include "requests/rooms/net_scenario_enter_room.h"

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/texts/text_enum.h"
#include "platform/scene/scene.h"
#include "requests/feedback.h"
#include "requests/rooms/net_component_enter_room.h"

REFLECT(NetScenario_EnterRoom, RoomJourney)

void NetScenario_EnterRoom::SetRoom(int room, const std::string& password, ENTER_TYPE type, bool sceneChange,
                                    bool loading, GAMEMODE specialMode) {
    if (IsUnderWay()) return;
    m_going = Go({room, password, type, true, sceneChange, loading, specialMode == GAMEMODE::QUIZ_SURVIVAL});
}

void NetScenario_EnterRoom::EnterRoom(int room, const std::string& password, ENTER_TYPE type, bool sceneChange,
                                      bool loading) {
    if (!IsUnderWay()) m_going = Go({room, password, type, false, sceneChange, loading, false});
}

Routine NetScenario_EnterRoom::Go(Order order) {
    Busy busy = order.loading ? Busy::SpinnerAndNoTouch() : Busy();
    if (order.leavesFirst && !co_await LeaveRoom()) {
        busy.End();
        co_return CallFailure(NOT_LEFT);
    }
    bool isIn = co_await Enter(order.room, order.password, order.type);
    // Taken before EnterLobby, after which EntryResult may speak of the lobby.
    if (!isIn) m_refusal = NetComponent_EnterRoom::RefusalText(EntryResult());  // the player has been told
    bool isBack = !isIn && EntryResult() != Outcome::LINK_LOST && co_await EnterLobby();
    busy.End();
    // If the lobby itself was wanted and the first try failed, reaching it at the second counts as
    // success.
    if (isIn || (isBack && order.room == NetComponent_EnterRoom::LOBBY)) {
        PlayerInfo::Inst()->m_isEnterRoom = true;
        CallSuccess();
        if (order.sceneChange) OpenRoomScene(order.isQuizSurvival);
        co_return Scene::Destroy(Ref<Component>(this));
    }
    // Asked again, because the link can also be lost on the way back to the lobby.
    bool isLinkLost = EntryResult() == Outcome::LINK_LOST;
    CallFailure(NOT_ENTERED);
    if (isBack && !m_refusal)
        Feedback::Message(TextEnum::Popup_Room_Error_EnterRoom);
    else if (!isBack && !isLinkLost)
        TellAndRestart(TextEnum::EnterRoom_Error_ToLobby);
}
