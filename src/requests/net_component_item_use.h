#pragma once
#include "data/tables/ordered_map.h"
#include "net/request/event_component.h"
#include "requests/user_info_types.h"

struct ItemTableClass;
enum class TABLE_TYPE : int;

// Uses items, and hears of others who do: boasts, wins of the magic closet, new nicknames. The item service has the
// only one; windows ask that service, and learn the outcome from the event of their kind of use.
class NetComponent_ItemUse : public EventComponent_SuccessOrFailure {
public:
    using ItemsByType = OrderedMap<TABLE_TYPE, OrderedMap<int, std::shared_ptr<ItemTableClass>>>;  // and slot

    NetComponent_ItemUse();

    void ChangeNickName(const std::string& newNick);
    void ItemUse(int id);
    void ItemUse(int id, int useType, int slot);
    void ItemUse(int id, int useType, TABLE_TYPE itemType, int slot);
    void ItemUse(int id, int slot);
    void ItemUse(int id, ItemUseType type);
    // A first request draws, with the number 0. The answer's number then takes the prize, or draws again.
    void ItemUse_RandomBox(int id, uint32_t number, bool isReceive);
    void ItemUse_TreasureOpen(int id, uint32_t number, bool isReceive) { ItemUse_RandomBox(id, number, isReceive); }
    void ItemUse_SelectBox(int id, int slot);
    void ItemDeggebi(int id) { ItemUse(id, ItemUseType::Doggebi); }
    void ItemMagicCloset(const ItemsByType& items, uint32_t luckyPoint);

private:
    template <class... Fields>
    void Send(ItemUseType type, int id, Fields... fields);
    void Send(ItemUseType type, int id, const Packet& packet);

    void RecvItemUse(Packet& packet);
    void RecvAnswer(Outcome& outcome, ItemUseType type);
    void GiveUp(ItemUseType type, int id);
    void RecvNotice(Packet& packet);
    void RecvNickNameChange(Packet& packet, int result);
    void RecvSuccess(Packet& packet, ItemUseType type, int id);
    void RecvFailure(Packet& packet, ItemUseType type);
    void TellOutcome(ItemUseType type, int id, bool isSuccess);
    void RecvNotifyChangeNick(Packet& packet);
    void RecvBoast(Packet& packet, int id);
    void RecvBroochBroadcast(Packet& packet);
    void RecvDyeingBroadcast(Packet& packet);
};
