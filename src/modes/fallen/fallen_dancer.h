#pragma once
#include "play/stage/dancers/char_ctrl_ingame.h"

// A dancer who may fall out of the dance for good, or the villain, who was never in it.
class FallenDancer : public CharCtrl_Ingame {
    COMPONENT(FallenDancer)
public:
    virtual void Fall() {}
    void Recover();  // for the ending of a game that is won
    void Win();
    void Pose(const std::string& state);  // one of the mode's own
};
