#pragma once
#include "core/screens/ui_manager.h"
#include "games/lab/lab_game.h"
#include "platform/ui/sprite.h"
#include "server/items/belongings.h"
#include "support/lobby_world.h"

// A game that is nothing but its exit button.
class SmallGame : public LabGame {
    COMPONENT(SmallGame)
public:
    Routine Prepare() override;
    bool IsReady() const override { return m_isReady && IsGood; }
    void Show() override { ++Shown; }

    static inline bool IsGood = true;
    static inline int Shown = 0;

private:
    bool m_isReady = false;
};

// A player in the lobby whose content servers offer small games in place of the real ones.
class LabWorld : public LobbyWorld {
public:
    struct Luck {
        uint32_t coins = 3, cash = 0;
    };
    LabWorld() : LabWorld(Luck()) {}
    explicit LabWorld(Luck luck);

    void OpenLab();
    std::string Mark(const std::string& game) {  // "Cat" or "Runner"
        return bench.Get<Sprite>("Cards/" + game + "/Mark").SpriteName();
    }
    bool CanPlay(const std::string& game);
    void Download(const std::string& game);
    void Play(const std::string& game);
    size_t Requests(const std::string& screen);
    bool IsLobbyAsBefore();  // it is heard, seen and held sideways
};
