#pragma once
#include "modes/bomb/dancers/bomb_dancers.h"
#include "modes/bomb/dancers/char_ctrl_bomb.h"
#include "play/classic/char_manager_classic.h"

// The dancers around a bomb in the Classic style.
class CharManager_Bomb_Classic : public BombDancers<CharManager_Classic, CharCtrl_Classic_Bomb> {
    COMPONENT(CharManager_Bomb_Classic)
protected:
    BombStage::Moves Moves() const override { return BombStage::Moves::Glide; }
    void InitController(CharCtrl_Ingame& controller) override;
};
