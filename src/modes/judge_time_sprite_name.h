#pragma once
#include "platform/scene/component.h"

// The pictures that say how many seconds a judgement brings or costs while a bomb ticks.
class ExplorerZodaRazo_JudgeTimeSpriteName : public Component {
    COMPONENT(ExplorerZodaRazo_JudgeTimeSpriteName)
public:
    void OnStart() override;

    std::vector<std::string> spriteNames;  // by judgement
    std::string cool2Sec, cool1Sec, normalM1Sec, badM2Sec;
    std::string defaultBadSec;
};
