#pragma once
#include "platform/scene/component.h"

class Label;
class Packet;

// In a punching room, in the song's place: the pot, which grows with every wrong guess.
class EventBar : public Component {
    COMPONENT(EventBar)
public:
    void OnCreate() override;
    void OnEnable() override { ShowPot(); }
    void OnDisable() override { m_currentBeat = m_targetBeat; }

    void RoomPunchingEventResult(uint8_t type, Packet& packet);
    void EndEvent();

private:
    void ChangePot(uint32_t pot);
    void Finish(uint32_t pot);
    Routine CountUp();
    void ShowPot();
    void Reset();

    Ref<Label> BeatLabel;
    uint32_t m_targetBeat = 0, m_currentBeat = 0;  // as reported, and as shown
    Routine m_counting;
};
