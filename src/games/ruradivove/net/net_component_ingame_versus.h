#pragma once
#include "net/request/event_component.h"

// One player's side of a judged note, as the server rates it.
struct VersusJudgement {
    uint32_t uid = 0;
    uint8_t judge = 0;  // the higher one wins the note
    int damage = 0;     // 0 or below
    uint16_t hp = 0;    // after the note
    uint8_t feverGauge = 0;
    std::string feverTime;  // when a full gauge's fever ends, as the server writes dates
};

// What two runners tell each other during a duel.
class NetComponent_IngameVersus : public EventComponent_OneWay {
public:
    NetComponent_IngameVersus();

    // The count is a long note's length, or 1.
    void ReqGameMode(uint16_t keynoteNumber, uint8_t judge, uint16_t count);
    void ReqMotion(uint8_t motion);

    Callback<void(uint16_t keynoteNumber, std::vector<VersusJudgement> sides)> GameMode;
    Callback<void(uint8_t slot, uint8_t motion)> Motion;

private:
    void RecvGameMode(Packet& packet);
};
