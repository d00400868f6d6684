#include "server/quests/quests.h"

#include "server/world/family.h"

namespace Local {

class QuestKeeper : public Family {
public:
    explicit QuestKeeper(GameWorld& world) : Family(world) {
        On(305, 7, List);
        On(372, 1, Count);
        OnOtherKinds(372, Complete);
        MayRefuse(372);
    }

private:
    static void List(Request& request) {
        std::vector<BodyWriter> entries;
        for (const auto& [slot, quest] : request.Own<Quests>().bySlot) {
            BodyWriter& entry = entries.emplace_back();
            entry.U32(slot)
                .U32(quest.id)
                .U64(0)
                .Bool(quest.isComplete)
                .U8(0)
                .U32(quest.count)
                .Text("", 60)
                .Text("", 60);
        }
        request.DoneWithList(entries);
    }

    static void Count(Request& request) {
        OwnedQuest& quest = request.Own<Quests>().bySlot[request.U32()];
        quest.id = request.U32();
        quest.count += request.U32();
        request.Done();
    }

    static void Complete(Request& request) {
        auto& quests = request.Own<Quests>().bySlot;
        auto quest = quests.find(request.U32());
        if (quest == quests.end()) return request.Refuse();
        quest->second.isComplete = true;
        request.Done();
    }
};
FAMILY(QuestKeeper)

}  // namespace Local
