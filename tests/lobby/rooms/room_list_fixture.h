/*
 * Gives the room list tests a lobby they can fill with rooms on the local servers and read back
 * from the screen. Open() creates a room on the server side, while Listed() reads what the
 * client's list shows, so a test compares the two ends. Messages need some steps to travel between
 * them, which is why both step the bench themselves. OnWeekday() is handed over as `prepare` and
 * moves the servers' clock.
 */
#pragma once
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/widgets/list_wraps.h"
#include "lobby/rooms/room_list_ui.h"
#include "server/items/belongings.h"
#include "server/rooms/computer_players.h"
#include "support/lobby_world.h"

// A lobby whose rooms the test opens.
class RoomListWorld : public LobbyWorld {
public:
    using LobbyWorld::LobbyWorld;

    Local::Rooms& Rooms() { return servers.Get<Local::Rooms>(); }
    Local::Room& Open(Local::RoomOptions options, int players = 2, uint32_t server = 1) {
        Local::Room& room = servers.Get<Local::ComputerPlayers>().OpenRoom(server, options, players, {.starts = false});
        bench.Step(3);
        return room;
    }
    Local::Room* OwnRoom() { return Rooms().RoomOf(Account()); }
    // Neither lookup is checked, so call this only while the account is in a room.
    Local::Member& Me() { return *OwnRoom()->Find(Account().uid); }

    // The titles of the listed rooms, without the menus.
    std::vector<std::string> Listed() {
        bench.Step(3);
        std::vector<std::string> titles;
        for (const auto& room : RoomListUI::Inst()->Object().GetInChildren<RoomListWrap>()->RoomInfos())
            if (room->m_RoomID > 0) titles.push_back(room->m_RoomName);
        return titles;
    }
    bool Reaches(SCENE scene) {
        return bench.StepUntil(
            [&] {
                // The scene's name alone is not enough: loading must be over, touches open and the
                // loading screen gone, or the next touch could be lost.
                return SceneManager::NowScene() == scene && !SceneManager::Inst()->Loading() && TouchCtrl::IsOpen() &&
                       !bench.Shows("LoadingScene");
            },
            30);
    }
    bool Says(TextEnum text) { return Shows(TextManager::GetText(text), 40); }
    bool IsInServersLobby() {
        return std::ranges::count(Rooms().InLobby(Server::Inst()->m_NowServer->UID), &Account());
    }
    void Fill(const std::string& field, const std::string& text) {
        Touch(field);
        bench.Type(text);
    }
};

// For a LobbyWorld's `prepare`. Sunday is 0.
inline std::function<void(LobbyWorld&)> OnWeekday(int day) {
    return [day](LobbyWorld& world) {
        // Adding 7 keeps the remainder from going negative, so the clock only moves forward, by 0
        // to 6 days. On a Wednesday (3), asking for Monday (1) gives (1 - 3 + 7) % 7 = 5 days, or
        // 432000 seconds.
        world.servers.Rules.clockAhead = (day - DateTime::Now().DayOfWeek() + 7) % 7 * 86400;
    };
}
