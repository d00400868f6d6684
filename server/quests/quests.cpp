/*
 * Keeps a player's quests in numbered slots, counts them and pays each out once. Quests whose
 * Counts cell is filled are counted by the server in CountForQuests, the rest by the client's
 * Count requests, and both get their entry through SlotOf. Complete looks a quest up by slot,
 * compares its count with Max_Count and gives the present of its row.
 */
#include "server/quests/quests.h"

#include "server/quests/presents.h"
#include "server/world/family.h"

namespace Local {

static constexpr uint8_t QUEST_INVENTORY = 7;

static BodyWriter DescribeQuest(uint32_t slot, const OwnedQuest& quest) {
    BodyWriter entry;
    return entry.U32(slot).U32(quest.id).U64(0).Bool(quest.isComplete).U8(0).U32(quest.count).Text("", 60).Text("", 60);
}

uint32_t Quests::SlotOf(uint32_t id, uint32_t proposed) {
    // A quest that has an entry keeps its slot, whatever is proposed.
    for (const auto& [slot, quest] : bySlot)
        if (quest.id == id) return slot;
    // With 3 and 4 in use, a proposed 3 ends at 5; with no proposal the search begins at 0.
    uint32_t slot = proposed == NO_SLOT ? 0 : proposed;
    while (bySlot.contains(slot)) ++slot;
    bySlot[slot].id = id;
    return slot;
}

void CountForQuests(GameWorld& world, GameAccount& account, std::string_view deed) {
    Quests& quests = world.Of<Quests>(account);
    for (const Row& row : world.Tables.Rows("questtable")) {
        if (row.Text("Counts") != deed) continue;
        uint32_t slot = quests.SlotOf(uint32_t(row.Number("ID")));
        OwnedQuest& quest = quests.bySlot[slot];
        // At Max_Count the count stands still and the client is told nothing more.
        if (quest.count >= row.Number("Max_Count")) continue;
        ++quest.count;
        world.Tell(account, 306, BodyWriter().U8(QUEST_INVENTORY).U8(DONE).U8(1).Raw(DescribeQuest(slot, quest)));
    }
}

class QuestKeeper : public Family {
public:
    explicit QuestKeeper(GameWorld& world) : Family(world) {
        On(305, QUEST_INVENTORY, List);
        On(372, 1, Count);
        On(372, 2, Complete);
        MayRefuse(372);
    }

private:
    static void List(Request& request) {
        std::vector<BodyWriter> entries;
        for (const auto& [slot, quest] : request.Own<Quests>().bySlot) entries.push_back(DescribeQuest(slot, quest));
        request.DoneWithList(entries);
    }

    static void Count(Request& request) {
        uint32_t slot = request.U32(), id = request.U32(), count = request.U32();
        const Row* row = request.world.Tables.Find("questtable", "ID", id);
        // Quests that the server counts are closed to the client's numbers. An unknown id is
        // refused before SlotOf could make an entry for it.
        if (!row || !row->Text("Counts").empty()) return request.Refuse();
        Quests& quests = request.Own<Quests>();
        quests.bySlot[quests.SlotOf(id, slot)].count += count;
        request.Done();
    }

    static void Complete(Request& request) {
        auto& quests = request.Own<Quests>().bySlot;
        auto found = quests.find(request.U32());
        if (found == quests.end()) return request.Refuse();
        OwnedQuest& quest = found->second;
        const Row* row = request.world.Tables.Find("questtable", "ID", quest.id);
        // The entry stays after the reward, and its isComplete refuses a second one.
        if (!row || quest.isComplete || quest.count < row->Number("Max_Count")) return request.Refuse();
        quest.isComplete = true;
        GivePresent(request.world, request.account, *row);
        request.Done();
    }
};
FAMILY(QuestKeeper)

}  // namespace Local
