#pragma once
#include "platform/scene/component.h"

struct PlayData;

// Carries a record that the player wants to beat into the waiting room, which then takes its song.
class Ranking_SelectMusic : public Component {
    COMPONENT(Ranking_SelectMusic)
public:
    // To be found by the next waiting room that the player opens.
    static void Carry(std::shared_ptr<PlayData> record);

    std::shared_ptr<PlayData> Record;
};
