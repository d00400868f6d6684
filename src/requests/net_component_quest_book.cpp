#include "requests/net_component_quest_book.h"

#include "avatar/model/player_info.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"

NetComponent_QuestBook::NetComponent_QuestBook() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_QUESTBOOK, this, &NetComponent_QuestBook::RecvQuestBook);
}

Ref<NetComponent_QuestBook> NetComponent_QuestBook::OfPlayer() {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    if (!player) return nullptr;
    if (!player->m_NetQuestBook) player->m_NetQuestBook = MakeRequest<NetComponent_QuestBook>();
    return player->m_NetQuestBook.get();
}

void NetComponent_QuestBook::ReqQuestBook(uint8_t type, uint64_t idNumber) {
    Packet packet(PacketType::CS_REQ_QUESTBOOK, true);
    packet.Write(type);
    packet.Write(idNumber);
    packet.Send();
}

void NetComponent_QuestBook::ReqQuestRewardRecive(uint32_t questOrder) {
    Packet packet(PacketType::CS_REQ_QUESTBOOK, true);
    packet.Write<uint8_t>(8);
    packet.Write(questOrder);
    packet.Send();
}

void NetComponent_QuestBook::RecvQuestBook(Packet& packet) {
    Ref<ItemManager> books = ItemManager::Func();
    uint8_t type = packet.ReadAsByte();
    switch (type) {
        case 1:
        case 2:
        case 3:
        case 5: {
            bool isSuccess = packet.ReadAsByte() == 1;
            if (books) books->RecvQuestBookState(isSuccess);
            break;
        }
        case 4: {  // a quest of the equipped book got on
            if (!books) return;
            uint32_t quest = packet.ReadAsUInt32();
            books->RecvQuestBookCounting(quest, packet.ReadAsUInt32());
            break;
        }
        case 8:
            EventHub::QuestRewardRecive(packet.ReadAsByte() == 1);
            break;
        default:
            break;
    }
    EventHub::CheckEquipQuestMap();
}
