#pragma once
#include "play/launch/ingame_starter.h"

// Launches the game of the waiting room, for its players, its master and its spectators alike.
class IngameStarter_WaitingRoom : public IngameStarter {
    COMPONENT(IngameStarter_WaitingRoom)
public:
    void GameStart(GAMEMODE mode) override;

protected:
    Routine Prepare(GAMEMODE mode, std::shared_ptr<HandOver> handOver) override;
    void StopMusic() override;
    void TakenBack() override;

private:
    Routine LoadRecords(GAMEMODE mode, int song);
    void LoadShadowPlayer(HandOver& handOver);
};
