// What players hear when one of them shows off an item.
#include "app/game_define.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/boast_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "requests/net_component_item_use.h"

namespace {

// Members are set in the order of their declaration, which is the order in the packet. Moving one
// would mix up the numbers.
struct Bonuses {
    uint32_t exp, beat, couple, fam, coin;
    explicit Bonuses(Packet& packet)
        : exp(packet.ReadAsUInt32()),
          beat(packet.ReadAsUInt32()),
          couple(packet.ReadAsUInt32()),
          fam(packet.ReadAsUInt32()),
          coin(packet.ReadAsUInt32()) {}
};

// Empty when the item table is not there or does not know the id; the notice then goes out without
// a name.
std::string BoastedName(TABLE_TYPE type, int id) {
    ItemInfo* info = ItemManager::Item() ? ItemManager::Item()->GetItemInfo(type, id) : nullptr;
    return info ? info->ItemName.str() : std::string();
}

bool IsOwnBoast(const std::string& nickname) {
    return PlayerInfo::Inst() && PlayerInfo::Inst()->m_Nickname == nickname;
}

}  // namespace

// Only a broadcast has a kind byte, and it comes before the rest. An unknown id or kind is
// ignored.
void NetComponent_ItemUse::RecvBoast(Packet& packet, int id) {
    if (id == GameDefine::BoastBroochBroadCast) {
        int kind = packet.ReadAsByte();
        if (kind == 1) RecvBroochBroadcast(packet);
        if (kind == 2) RecvDyeingBroadcast(packet);
    } else if (id == GameDefine::BoastBrooch) {
        std::string nickname = packet.ReadAsString(60);
        std::string name = BoastedName(TABLE_TYPE::ACCESSORY, packet.ReadAsInt32());
        Bonuses bonus(packet);
        // The text takes the bonuses in another order than the packet: beat, exp, fam, couple,
        // coin.
        EventHub::ItemNotice(TextManager::GetText(TextEnum::BoastBrooch, nickname, name, bonus.beat, bonus.exp,
                                                  bonus.fam, bonus.couple, bonus.coin));
        EventHub::PublicEmotion(50, nickname);
    } else if (id == GameDefine::BoastCollection) {
        std::string nickname = packet.ReadAsString(60);
        Bonuses bonus(packet);
        EventHub::ItemNotice(TextManager::GetText(TextEnum::BoastCollection, nickname, bonus.beat, bonus.exp, bonus.fam,
                                                  bonus.couple, bonus.coin));
        EventHub::PublicEmotion(51, nickname);
    }
}

void NetComponent_ItemUse::RecvBroochBroadcast(Packet& packet) {
    std::string nickname = packet.ReadAsString(60);
    // Read in a statement of its own, because the bonuses follow it in the packet and C++ does not
    // fix the order in which a call's arguments are evaluated.
    int id = packet.ReadAsInt32();
    Bonuses bonus(packet);
    EventHub::ItemNotice(TextManager::GetText(TextEnum::BoastBroochBroadCast, nickname,
                                              BoastedName(TABLE_TYPE::ACCESSORY, id), bonus.beat, bonus.exp, bonus.fam,
                                              bonus.couple, bonus.coin));
    // During a game only the notice is shown; the popup's event and the renewal of the inventory
    // are left out.
    if (SceneManager::InGameMode()) return;
    EventHub::BoastBroochBroadCast(BoastPopup_Type::Orignal, nickname, uint32_t(id), bonus.exp, bonus.beat,
                                   bonus.couple, bonus.fam, bonus.coin);
    if (IsOwnBoast(nickname)) ItemManager::UpdateUserInfo(USERINFO_TYPE::GENERAL_INVEN, true);
}

void NetComponent_ItemUse::RecvDyeingBroadcast(Packet& packet) {
    std::string nickname = packet.ReadAsString(60);
    TABLE_TYPE type = TABLE_TYPE(packet.ReadAsByte());
    int id = packet.ReadAsInt32();
    EventHub::ItemNotice(TextManager::GetText(TextEnum::BoastDyeingBroadCast, nickname, BoastedName(type, id)));
    if (SceneManager::InGameMode()) return;
    // The place that holds the exp bonus for a brooch carries the item's table type here; the
    // other four bonuses are 0.
    EventHub::BoastBroochBroadCast(BoastPopup_Type::Dyeing, nickname, uint32_t(id), uint32_t(type), 0, 0, 0, 0);
    // The general inventory is renewed whatever was dyed, and with it the one of the item's type.
    // A set asks for GENERAL_INVEN and SET_INVEN; a type outside the three below asks for the
    // first alone.
    if (!IsOwnBoast(nickname)) return;
    ItemManager::UpdateUserInfo(USERINFO_TYPE::GENERAL_INVEN, true);
    if (type == TABLE_TYPE::SET) ItemManager::UpdateUserInfo(USERINFO_TYPE::SET_INVEN, true);
    if (type == TABLE_TYPE::ACCESSORY) ItemManager::UpdateUserInfo(USERINFO_TYPE::ACC_INVEN, true);
    if (type == TABLE_TYPE::PARTS) ItemManager::UpdateUserInfo(USERINFO_TYPE::PARTS_INVEN, true);
}
