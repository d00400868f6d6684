#pragma once
#include "net/request/event_component.h"

// Finds a player's UID by the nickname. It is 0 for a player that the server doesn't know.
class NetComponent_ReqUID : public EventComponent_SuccessOrFailure {
public:
    void ReqUID(std::string name) { m_Name = std::move(name); }
    uint32_t UID = 0;
    bool IsAnswered = false;  // else the player has been told

private:
    void OnComponent() override;

    std::string m_Name;
};

// Fetches which fam the player belongs to, into the player's record.
class NetComponent_ReqUserFamInfo : public EventComponent_SuccessOrFailure {
public:
    int Result = 0;

private:
    void OnComponent() override;
    void RecvFamInfo(Outcome& outcome);
};
