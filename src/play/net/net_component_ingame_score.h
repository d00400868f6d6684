#pragma once
#include "net/request/event_component.h"
#include "play/loop/play_records.h"

class ModeChannel;

// The channel of the running mode. What the messages hold is the mode's own matter: see ModeChannel.
class NetComponent_IngameScore : public EventComponent_OneWay {
public:
    NetComponent_IngameScore();
    ~NetComponent_IngameScore() override;

    void SendScore(const MissionReport& report);
    ModeChannel& Channel() const { return *m_channel; }

private:
    bool IsForThisMode(Packet& packet) const;
    void RecvScore(Packet& packet);
    void RecvResult(Packet& packet);

    std::unique_ptr<ModeChannel> m_channel;
};
