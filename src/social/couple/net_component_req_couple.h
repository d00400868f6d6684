#pragma once
#include "net/request/event_component.h"

struct CoupleData;

// All that a player asks and hears about couples. CoupleManager owns it. What has no Reply is answered by an event, or
// by a message to the player.
class NetComponent_ReqCouple : public EventComponent {
public:
    NetComponent_ReqCouple();

    // ---- Coming together, and parting
    void ReqCouple(uint32_t uid);
    void AnsCouple(bool isAccept);
    void InitAns() { m_senderUID = 0; }
    uint32_t Suitor() const { return m_senderUID; }  // who waits for the player's answer; 0 for nobody
    static bool IsBarredBySeat(uint32_t uid);  // a premium spectator's; the player is told then
    void ReqBreakupNow();
    void ReqBreakup();
    void AnsBreakup(bool isAccept);
    void CheckBreakupLimit();

    // ---- The record and its items
    Reply ReqCoupleData(uint32_t uid, Callback<void(std::shared_ptr<CoupleData>)> receive);  // none for a single
    Reply ChangeCoupleData(const CoupleData& couple);  // its introduction and items
    void RefreshCoupleData();
    void ReqIsCouple(uint32_t uid);
    Reply ReqCoupleInventory();
    bool IsWaitingForInventory() const { return m_inventory.IsWaiting(); }

    // ---- Talk. Reading begins below the oldest note that is held, or with the newest for 0.
    void SendCoupleChat(const std::string& context);
    Reply WriteLoveTalk(uint32_t coupleUID, const std::string& context);
    Reply DeleteLoveTalk(uint64_t contextUID);
    void ReadLoveTalk(uint32_t coupleUID, uint64_t lastContextUID);
    Reply WriteGuestBook(uint32_t coupleUID, const std::string& context);
    Reply DeleteGuestBook(uint64_t guestBookUID);
    void ReadGuestBook(uint32_t coupleUID, uint64_t lastContextUID);

private:
    void RecvCoupleData(Packet& packet);
    void RecvProposal(Packet& packet);
    void RecvProposalOutcome(Packet& packet);
    void RecvChat(Packet& packet);
    Reply WriteNote(int kind, uint32_t coupleUID, const std::string& text);

    uint32_t m_senderUID = 0;
    uint32_t m_receiverUID = 0;  // whom the player has proposed to last
    Reply m_inventory;
};
