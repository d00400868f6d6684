#pragma once
#include "platform/scene/scene_object.h"

// What comes after a stage of the daily challenge: the next one, another try, or the lobby. It has an object of its own
// in the game's scene, and goes with that.
class DailyChallenge_End : public Component {
    COMPONENT(DailyChallenge_End)
public:
    static constexpr int LOST = 3;

    static void Begin(int result);
    static void BeginTimeOver();  // the day has ended: a word, and the lobby
    void OnCreate() override;

private:
    static DailyChallenge_End& Create();
    Routine Progress(int result);
    void TimeOver();
    Routine TellTimeOver();

    Routine m_progress;
};
