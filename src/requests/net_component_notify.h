#pragma once
#include "net/request/event_component.h"

// What the servers share with everyone, asked for or not: rankings, the sale, rooms' levels, level-ups. The connection
// manager has the only one, and forwards the requests of others.
class NetComponent_Notify : public EventComponent_OneWay {
public:
    NetComponent_Notify();

    void ReqNotify(uint8_t type);
    void ReqPolymorph(uint32_t eventUID);
    void ReqUseResearch();
    void ReqRedizUridePunchChangeLevel(const std::string& catName, int catType, int catLevel);
    void ReqRedizUridePunchChangeState(const std::string& catName, int catType, int catLevel, int state);

private:
    void RecvNotify(Packet& packet);
    void LevelUpCharacter(Packet& packet);
    void LevelUpFam(Packet& packet);
    void LevelUpCouple(Packet& packet);
    void HotMusic(Packet& packet);
    void HotItem(Packet& packet);
    void SaleItem(Packet& packet);
    void PurchaseFamAttendance(Packet& packet);
};
