/*
 * Turns the server's broadcast of an item take into one line of text. The constructor registers
 * the handler, which reads a nickname, a table and an id, looks up the item's name and hands the
 * text to the event hub. The UI manager gets the same text first, but only while the scene manager
 * has IsEndIngame set.
 */
#include "requests/net_component_unique_item_take.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"

NetComponent_UniqueItemTake::NetComponent_UniqueItemTake() {
    m_PacketListner.AddPacketProc(PacketType::SC_BROADCAST_ITEMTAKE, this,
                                  &NetComponent_UniqueItemTake::RecvUniqueItemTake);
}

static bool HasRareItems(TABLE_TYPE type) {
    return type == TABLE_TYPE::PARTS || type == TABLE_TYPE::ACCESSORY || type == TABLE_TYPE::GENERAL ||
           type == TABLE_TYPE::SET || type == TABLE_TYPE::MATERIAL || type == TABLE_TYPE::BLUEPRINT;
}

void NetComponent_UniqueItemTake::RecvUniqueItemTake(Packet& packet) {
    std::string nickname = packet.ReadAsString(60);
    TABLE_TYPE type = TABLE_TYPE(packet.ReadAsByte());
    int id = packet.ReadAsInt32();
    // An unlisted table, no item manager or an unknown id leaves this null; the notice then goes
    // out with an empty item name.
    ItemInfo* info = HasRareItems(type) && ItemManager::Item() ? ItemManager::Item()->GetItemInfo(type, id) : nullptr;
    std::string text = TextManager::GetText(TextEnum::Notice_ItemTake, nickname, info ? info->ItemName.str() : "");
    if (SceneManager::Inst() && SceneManager::Inst()->IsEndIngame && UIManager::Inst())
        UIManager::Inst()->ItemNotice(text);
    EventHub::ItemNotice(text);
}
