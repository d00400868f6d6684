#pragma once
#include "net/request/event_component.h"
#include "social/pet_types.h"
#include "social/pets/pet_records.h"

// All that a player asks and hears about pets. Answers and news come as EventHub::PetResult, PetInfo and PetAlret,
// which everything that shows pets listens to. A request that stays unanswered is a failure too; whoever sent it tells
// the player. One request at a time is the rule of everybody who cares for a pet: they look at Send first.
class NetComponent_Pet : public EventComponent {
public:
    static constexpr double NET_WAIT = 5;  // seconds

    NetComponent_Pet();
    static Ref<NetComponent_Pet> OfPlayer();  // made at its first use; null without a player

    bool Send() const;  // a request is out

    // Slots are the accessory's in the inventory.
    Reply ReqNameSetting(int accSlot, const std::string& name);
    Reply ReqNameChange(int accSlot, const std::string& name);
    Reply ReqInfo(uint64_t petUID);  // 0: all of the player's. Equal ones share one answer
    Reply ReqPlay();
    Reply ReqFeedAndBathe(PetPacketType type, uint64_t petUID, uint32_t ownerUID, int itemID);
    Reply ReqLoveReword(uint64_t petUID);
    Reply ReqBoost(PetPacketType type, uint64_t petUID);
    Reply ReqEvolution(uint64_t petUID, uint32_t accSlot);
    Reply ReqStyling(uint64_t petUID, int accSlot, uint16_t styleLevel);
    Reply ReqMessageChange(uint64_t petUID, int step, const std::string& message);  // steps as PetLine counts
    Reply ReqPetster(uint64_t petUID, int kind);  // 1 feeding, 2 patting, 3 praise, 4 playing
    // To one in the room, or to everybody for 0; it comes back to the sender too then. It has no answer.
    void ReqAlert(uint32_t targetUID, ePet_ALRAM_PLUG kind, uint32_t senderUID, uint64_t data, uint64_t data2,
                  const std::string& message);

    // Wishes that the server has told of, oldest first. The pet in the room takes them out.
    std::vector<Pet_AlramData> listPetster;

private:
    template <class... Fields>
    Reply Request(PetPacketType type, const Fields&... fields);
    void Tell(PetPacketType type, Outcome& outcome);

    void Recv(Packet& packet);
    void RecvAlert(Packet& packet);
    void RecvMaxLevel(Packet& packet);
    void RecvPetster(Packet& packet);
    void CatchUp(PetPacketType type);

    std::vector<Reply> m_requests;
    std::map<uint64_t, Reply> m_listings;
};
