/*
 * Carries trades between two players over a single pair of packets, in which a kind byte tells the
 * messages apart. The player's own offers and replies go out through Ask and come back as a Reply.
 * What the other side does arrives unasked at Answer_ItemDeal, which handles it only in the
 * component marked as global. There an offer is raised as an event, or refused at once if its item
 * is unknown, and a reply becomes a message.
 */
#include "requests/shop/net_component_item_deal.h"

#include "core/texts/text_enum.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/log.h"
#include "requests/feedback.h"

namespace {

// The kinds share one numbering: 1 and 3 belong to the player's own requests, 2 and 4 to the
// notices about the other player.
constexpr Exchange OFFER{PacketType::CS_REQ_ITEMDEAL, PacketType::SC_ANS_ITEMDEAL, 1};
constexpr Exchange REPLY{PacketType::CS_REQ_ITEMDEAL, PacketType::SC_ANS_ITEMDEAL, 3};
constexpr uint8_t OFFER_NOTICE = 2, REPLY_NOTICE = 4;
constexpr int NAME_BYTES = 60;

// Result codes of offers and replies alike. The table is static, so the reference stays valid
// after the return.
const Reply::Texts& Refusals() {
    using enum TextEnum;
    static const Reply::Texts TEXTS = {{2, UnKnown_Error},
                                       {3, Shop_Buy_Error_ItemType},
                                       {4, Trade_Error_ItemCount},
                                       {5, Trade_Error_NoneUser},
                                       {6, Trade_Error_NotEnoughBeat},
                                       {7, Trade_Error_CantTradeOwn},
                                       {8, Trade_Error_TradePrice},
                                       {9, Trade_Error_TradeCount},
                                       {10, Trade_Error_MaxBeat},
                                       {11, Trade_Error_FullInventory},
                                       {13, Trade_Msg_SellLevelLimit2}};
    return TEXTS;
}

}  // namespace

NetComponent_ItemDeal::NetComponent_ItemDeal() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_ITEMDEAL, this, &NetComponent_ItemDeal::Answer_ItemDeal);
}

// ---- What the player asks

Reply NetComponent_ItemDeal::Request_Trade(const TradeInfo& info) {
    // The server is told the slot, not the ID, so the item is looked up in the inventory first.
    // info.ItemInfo must be set. If the item is missing, nothing is sent and the caller gets an
    // empty Reply.
    auto item = ItemManager::Inventory()->GetInvenItem(info.ItemInfo->TableType, info.ItemInfo->ID);
    if (!item) {
        Log::Error("NetComponent_ItemDeal.Request_Trade(TradeInfo _info) item is null, tableType:{}, itemID:{}",
                   int(info.ItemInfo->TableType), info.ItemInfo->ID);
        return {};
    }
    return Ask(OFFER, info.UID, FixedText{info.Name, NAME_BYTES}, uint8_t(item->TableType), uint32_t(item->SlotNum),
               uint32_t(info.ItemCount), uint32_t(info.ItemPrice))
        .Costs()
        .Says(Refusals());
}

Reply NetComponent_ItemDeal::Request_TradeReply(const TradeInfo& info, Answer answer) {
    return SendReply(answer, info, uint8_t(info.ItemInfo->TableType), uint32_t(info.ItemInfo->ID));
}

// An answer that the player hasn't given isn't spoken of either.
Reply NetComponent_ItemDeal::SendReply(Answer answer, const TradeInfo& info, uint8_t tableType, uint32_t id) {
    // Table type and ID come as separate arguments because info.ItemInfo is null when an unknown
    // item is refused. Unlike an offer, a reply names the item by ID and not by slot.
    Reply reply = Ask(REPLY, uint8_t(answer), info.UID, FixedText{info.Name, NAME_BYTES}, tableType, id,
                      uint32_t(info.ItemCount), uint32_t(info.ItemPrice));
    return m_isGlobal ? reply.Quiet() : reply.Costs().Says(Refusals());
}

// ---- What others tell

void NetComponent_ItemDeal::Answer_ItemDeal(Packet& packet) {
    // The packet procedure is registered in the constructor for every instance, so this test keeps
    // the others from handling the same notice again.
    if (!m_isGlobal) return;
    uint8_t kind = packet.ReadAsByte();
    if (kind == OFFER_NOTICE) Answer_TradeNotice(packet);
    if (kind == REPLY_NOTICE) Answer_TradeReplyNotice(packet);
}

void NetComponent_ItemDeal::Answer_TradeNotice(Packet& packet) {
    TradeInfo info;
    // The fields must be read in exactly this order. The name takes up a fixed 60 bytes, as it
    // does in the requests.
    info.UID = packet.ReadAsUInt32();
    info.Name = packet.ReadAsString(NAME_BYTES);
    uint8_t tableType = packet.ReadAsByte();
    uint32_t id = packet.ReadAsUInt32();
    info.ItemCount = packet.ReadAsInt32();
    info.ItemPrice = packet.ReadAsInt32();
    // The numbers are kept as they came, so that a refusal can send them back unchanged even
    // without a catalogue entry.
    info.ItemInfo = ItemManager::Item()->GetItemInfo(TABLE_TYPE(tableType), int(id));
    // Nobody can judge what this client doesn't know, and the seller waits.
    if (!info.ItemInfo) return void(SendReply(REFUSE, info, tableType, id));
    EventHub::ItemDeal(info);
}

void NetComponent_ItemDeal::Answer_TradeReplyNotice(Packet& packet) {
    // Only an accepted trade changes what the player has, so only then are cash, materials and
    // blueprints fetched again. Other values than these three are ignored.
    switch (packet.ReadAsByte()) {
        case ACCEPT:
            Feedback::Message(TextEnum::Trade_Success);
            for (USERINFO_TYPE type :
                 {USERINFO_TYPE::CASH_INFO, USERINFO_TYPE::MATERIAL_INVEN, USERINFO_TYPE::BLUEPRINT_INVEN})
                ItemManager::UpdateUserInfo(type, true);
            return;
        case REFUSE:
            return Feedback::Message(TextEnum::Trade_Failure);
        case BUSY:
            return Feedback::Message(TextEnum::Trade_AlreadyDealing);
    }
}
