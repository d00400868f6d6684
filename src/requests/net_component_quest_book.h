#pragma once
#include "net/request/event_component.h"

// Asks for changes to the player's quest books, and hears how their quests get on. The player's record holds the one in
// use; the item service keeps the books.
class NetComponent_QuestBook : public EventComponent_Result {
public:
    NetComponent_QuestBook();
    // Made at its first use; null without a player.
    static Ref<NetComponent_QuestBook> OfPlayer();

    void ReqQuestBook(uint8_t type, uint64_t idNumber);
    void ReqQuestRewardRecive(uint32_t questOrder);  // of one quest of the equipped map book

private:
    void RecvQuestBook(Packet& packet);
};
