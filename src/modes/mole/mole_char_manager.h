#pragma once
#include "play/cast/game_cast.h"

// Who plays the mole game. Nobody has an avatar in it.
class Mole_CharManager : public GameCast {
    COMPONENT(Mole_CharManager)
protected:
    void OnCastChanged() override;
};
