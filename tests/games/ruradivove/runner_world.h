#pragma once
#include "games/ruradivove/ingame/ingame_scene_controller.h"
#include "games/ruradivove/menu/menu_scene_controller.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "server/items/belongings.h"
#include "server/rooms/rooms.h"
#include "support/lobby_world.h"

// A game that is nothing but its buttons.
class SmallRun : public IngameSceneController {
    COMPONENT(SmallRun)
public:
    void GotoNextScene() override;
    void PlayAgain();
};

// A player in the lobby who runs. The menu is the real one; small games follow it unless a walk wants more.
class RunnerWorld : public LobbyWorld {
public:
    struct Luck {
        uint32_t coins = 5;
        bool hasSmallGames = true;  // else those that players get
    };
    RunnerWorld() : RunnerWorld(Luck()) {}
    explicit RunnerWorld(Luck luck);

    void OpenMenu();  // by way of the lab
    MenuSceneController& Menu();
    std::vector<std::string> Titles();  // of the songs in view
    void ChooseSong(int place);         // 1 is the first below the random entry
    bool IsPlaying();                   // a small game is on the screen
    bool Play();                        // touches the start button, and waits for the game
    void Leave();                       // to the lobby
    std::string WhatIsLeft();           // of the game, in the lobby
    Local::Room* Room() { return servers.Get<Local::Rooms>().RoomOf(Account()); }
    uint32_t& Coins() { return Own<Local::Belongings>().coins[15]; }
};
