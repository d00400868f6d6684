#pragma once
#include "net/request/event_component.h"

// The end of a story: what the player has reached, and what the server says of the song.
class NetComponent_RuraDivove : public EventComponent_OneWay {
public:
    using ScoreEvent = Callback<void(bool success, int score, uint32_t firstUserUID, std::string firstUser,
                                     uint32_t bestUserUID, std::string bestUser)>;

    NetComponent_RuraDivove();
    void ReqGameScore(bool success, int score);

    ScoreEvent GameScore;

private:
    void RecvResult(Packet& packet);
};
