/*
 * Asks for quest book changes and claims rewards, and listens to the same answer packets for
 * progress. One component serves the player and is reached through OfPlayer. Each request handles
 * its own outcome, while RecvQuestBook deals with what concerns the equipped map book.
 */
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

static Exchange BookExchange(uint8_t type) {
    return {PacketType::CS_REQ_QUESTBOOK, PacketType::SC_ANS_QUESTBOOK, type};
}

void NetComponent_QuestBook::ReqQuestBook(uint8_t type, uint64_t idNumber) {
    // The item service is looked up when the answer comes, and may be gone by then.
    Ask(BookExchange(type), idNumber).Costs().Then([](Outcome& outcome) {
        if (Ref<ItemManager> books = ItemManager::Func()) books->RecvQuestBookState(outcome.IsSuccess);
    });
}

void NetComponent_QuestBook::ReqQuestRewardRecive(uint32_t questOrder) {
    constexpr uint8_t QUEST_REWARD = 8;
    Ask(BookExchange(QUEST_REWARD), questOrder).Costs().Then([](Outcome& outcome) {
        EventHub::QuestRewardRecive(outcome.IsSuccess);
    });
}

// Hears the answers too, after their replies.
void NetComponent_QuestBook::RecvQuestBook(Packet& packet) {
    constexpr uint8_t QUEST_GOT_ON = 4;
    // Only this kind has numbers that are read here. Any other kind goes straight to the event
    // below.
    if (packet.ReadAsByte() == QUEST_GOT_ON) {
        if (!ItemManager::Func()) return;
        // Read before the call, since the order of reads within its arguments isn't fixed.
        uint32_t quest = packet.ReadAsUInt32();
        ItemManager::Func()->RecvQuestBookCounting(quest, packet.ReadAsUInt32());
    }
    EventHub::CheckEquipQuestMap();
}
