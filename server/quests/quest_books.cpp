#include "server/quests/quest_books.h"

#include "server/world/family.h"

namespace Local {

class QuestBookKeeper : public Family {
public:
    explicit QuestBookKeeper(GameWorld& world) : Family(world) {
        On(305, 26, ListBooks);
        On(305, 27, [](Request& request) { ListCounts(request, false); });
        On(305, 28, [](Request& request) { ListCounts(request, true); });
        On(454, 1, Equip);
        On(454, 2, [](Request& request) { Remove(request, false); });
        On(454, 3, [](Request& request) { Remove(request, true); });
        On(454, 5, Complete);
        On(454, 8, [](Request& request) {
            request.U32();
            request.Done();
        });
        OnOtherKinds(454, [](Request& request) { request.DoneIf(Find(request, request.U64())); });
        MayRefuse(454);
    }

private:
    static std::vector<OwnedBook>& Books(Request& request) { return request.Own<QuestBooks>().books; }

    static OwnedBook* Find(Request& request, uint64_t uid) {
        auto book = std::ranges::find(Books(request), uid, &OwnedBook::uid);
        return book == Books(request).end() ? nullptr : &*book;
    }

    static void ListBooks(Request& request) {
        std::vector<BodyWriter> entries;
        for (const OwnedBook& book : Books(request))
            entries.emplace_back().U32(book.id).U64(book.uid).Bool(book.isEquipped).U8(book.state).Text("", 60);
        request.DoneWithList(entries);
    }

    static void ListCounts(Request& request, bool onlyEquipped) {
        std::vector<BodyWriter> entries;
        for (const OwnedBook& book : Books(request)) {
            if (onlyEquipped && !book.isEquipped) continue;
            for (const auto& [quest, count] : book.counts)
                entries.emplace_back().U64(book.uid).U32(quest).U32(count).U8(0);
        }
        request.DoneWithList(entries);
    }

    // 0 puts the equipped one away.
    static void Equip(Request& request) {
        uint64_t uid = request.U64();
        if (uid != 0 && !Find(request, uid)) return request.Refuse();
        for (OwnedBook& book : Books(request)) book.isEquipped = book.uid == uid;
        request.Done();
    }

    static void Remove(Request& request, bool onlyComplete) {
        uint64_t uid = request.U64();
        auto isIt = [&](const OwnedBook& book) {
            return book.uid == uid && (!onlyComplete || book.state == OwnedBook::COMPLETE);
        };
        request.DoneIf(std::erase_if(Books(request), isIt) > 0);
    }

    static void Complete(Request& request) {
        OwnedBook* book = Find(request, request.U64());
        if (book) book->state = OwnedBook::COMPLETE;
        request.DoneIf(book);
    }
};
FAMILY(QuestBookKeeper)

}  // namespace Local
