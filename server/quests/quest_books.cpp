/*
 * Keeps the players' books of quests: counts deeds towards the equipped one, marks it complete and
 * hands out its rewards. A book comes in through Add, advances through CountForBook and leaves
 * through GiveReward or Delete. No timer ends a book; EndTimes brings the states up to date when
 * the books are looked at, which is why the handlers go through Books and CountForBook calls it
 * first.
 */
#include "server/quests/quest_books.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/items/player_data.h"
#include "server/quests/presents.h"
#include "server/world/family.h"

namespace Local {

static const Row& RowOf(const GameWorld& world, const OwnedBook& book) {
    return *world.Tables.Find("tbl_questbook", "questbook_uid", book.id);
}

static std::vector<const Row*> QuestsOf(const GameWorld& world, const OwnedBook& book) {
    std::vector<const Row*> quests;
    for (const Row& row : world.Tables.Rows("tbl_questbook_quest"))
        if (row.Number("questbook_uid") == book.id) quests.push_back(&row);
    return quests;
}

static uint32_t NumberOf(const Row& quest) {
    return uint32_t(quest.Number("quest_uid"));
}

static uint32_t CountOf(const OwnedBook& book, const Row& quest) {
    auto count = book.counts.find(NumberOf(quest));
    return count == book.counts.end() ? 0 : count->second;
}

// A complete book counts as done throughout, even if it was completed for money while its counts
// were short. The points of such a map can thus still be taken.
static bool IsDone(const OwnedBook& book, const Row& quest) {
    return book.state == OwnedBook::COMPLETE || CountOf(book, quest) >= quest.Number("quest_count");
}

// The reference points into the vector, so use it before another book is added or removed. The id
// must have a row in the table.
OwnedBook& QuestBooks::Add(const GameWorld& world, uint32_t id, uint64_t uid) {
    constexpr int SECONDS = 1, DATE = 2;
    OwnedBook& book = books.emplace_back();
    book.id = id, book.uid = uid;
    const Row& row = RowOf(world, book);
    int64_t limit = row.Number("timeattack_opt");
    if (limit == SECONDS)
        book.until = DateText(world.Now() + TimeSpan::FromSeconds(double(row.Number("timeattack_second"))).Ticks);
    // Any other option leaves until empty.
    if (limit == DATE) book.until = row.Text("timeattack_date");
    return book;
}

// The times are compared as texts, so the table's dates must have the form that DateText writes. A
// book ends at the very moment named, and an incomplete one whose until lies ahead is set to open.
void QuestBooks::EndTimes(const GameWorld& world) {
    std::string now = DateText(world.Now());
    for (OwnedBook& book : books)  // the reward of a complete one waits
        if (book.state != OwnedBook::COMPLETE && !book.until.empty())
            book.state = book.until <= now ? OwnedBook::EXPIRED : OwnedBook::OPEN;
}

static BodyWriter Describe(const OwnedBook& book) {
    return BodyWriter().U32(book.id).U64(book.uid).Bool(book.isEquipped).U8(book.state).Text(book.until, 60);
}

void AnnounceBook(GameWorld& world, GameAccount& account, const OwnedBook& book) {
    constexpr uint8_t BOOKS = 26;
    world.Tell(account, 306, BodyWriter().U8(BOOKS).U8(DONE).U8(1).Raw(Describe(book)));
}

void CountForBook(GameWorld& world, GameAccount& account, std::string_view deed, uint32_t times) {
    constexpr uint8_t QUEST_GOT_ON = 4;
    QuestBooks& own = world.Of<QuestBooks>(account);
    own.EndTimes(world);
    auto equipped = std::ranges::find(own.books, true, &OwnedBook::isEquipped);
    // Complete is 3 and expired is 4, so one comparison shuts out both. EndTimes must have run by
    // now, or an ended book would still count.
    if (equipped == own.books.end() || equipped->state >= OwnedBook::COMPLETE) return;
    std::vector<const Row*> quests = QuestsOf(world, *equipped);
    for (const Row* quest : quests) {
        if (times == 0 || quest->Text("Counts") != deed || IsDone(*equipped, *quest)) continue;
        uint32_t& count = equipped->counts[NumberOf(*quest)];
        // 8 of 10 and 5 more make 10, not 13. A full quest is skipped above, so it sends no
        // further message.
        count = std::min(count + times, uint32_t(quest->Number("quest_count")));
        world.Tell(account, 455, BodyWriter().U8(QUEST_GOT_ON).U32(NumberOf(*quest)).U32(count));
    }
    // Looked at even if nothing was counted this time. For a book without quests all_of is true.
    if (std::ranges::all_of(quests, [&](const Row* quest) { return IsDone(*equipped, *quest); }))
        equipped->state = OwnedBook::COMPLETE;
}

class QuestBookKeeper : public Family {
public:
    explicit QuestBookKeeper(GameWorld& world) : Family(world) {
        On(305, 26, ListBooks);
        On(305, 27, [](Request& request) { ListCounts(request, false); });
        On(305, 28, [](Request& request) { ListCounts(request, true); });
        On(454, 1, Equip);
        On(454, 2, Delete);
        On(454, 3, GiveReward);
        On(454, 5, CompleteForMoney);
        On(454, 8, GiveQuestReward);
        OnOtherKinds(454, [](Request& request) { request.DoneIf(Find(request, request.U64())); });
        MayRefuse(454);
    }

private:
    static std::vector<OwnedBook>& Books(Request& request) {
        request.Own<QuestBooks>().EndTimes(request.world);
        return request.Own<QuestBooks>().books;
    }

    static OwnedBook* Find(Request& request, uint64_t uid) {
        // The iterators of the two calls to Books match, as EndTimes changes states but neither
        // adds nor removes books.
        auto book = std::ranges::find(Books(request), uid, &OwnedBook::uid);
        return book == Books(request).end() ? nullptr : &*book;
    }

    static void ListBooks(Request& request) {
        std::vector<BodyWriter> entries;
        for (const OwnedBook& book : Books(request)) entries.push_back(Describe(book));
        request.DoneWithList(entries);
    }

    // Also those that nothing is counted for yet: a client counts on only for what it was told.
    static void ListCounts(Request& request, bool onlyEquipped) {
        std::vector<BodyWriter> entries;
        for (const OwnedBook& book : Books(request)) {
            if (onlyEquipped && !book.isEquipped) continue;
            for (const Row* quest : QuestsOf(request.world, book)) {
                uint32_t number = NumberOf(*quest);
                // The reference is good until the next emplace_back, so the entry is finished
                // before the loop goes on.
                BodyWriter& entry = entries.emplace_back().U64(book.uid).U32(number).U32(CountOf(book, *quest));
                entry.U8(book.IsRewarded(number));
            }
        }
        request.DoneWithList(entries);
    }

    // 0 puts the equipped one away.
    static void Equip(Request& request) {
        uint64_t uid = request.U64();
        // Checked before the loop, as an unknown uid would otherwise put the equipped book away.
        if (uid != 0 && !Find(request, uid)) return request.Refuse();
        for (OwnedBook& book : Books(request)) book.isEquipped = book.uid == uid;
        request.Done();
    }

    static void Delete(Request& request) {
        uint64_t uid = request.U64();
        request.DoneIf(std::erase_if(Books(request), [&](const OwnedBook& book) { return book.uid == uid; }) > 0);
    }

    // That of a map lies at its last point, so all others have to be taken before.
    static void GiveReward(Request& request) {
        OwnedBook* book = Find(request, request.U64());
        if (!book || book->state != OwnedBook::COMPLETE) return request.Refuse();
        const Row& row = RowOf(request.world, *book);
        // A map of 5 quests needs 4 of them taken: 3 + 1 is less than 5 and is refused, 4 + 1 is
        // not.
        if (row.Text("questbook_type") == "Map" && book->rewarded.size() + 1 < QuestsOf(request.world, *book).size())
            return request.Refuse();
        // The book goes before the presents, since one of them may be a book and add to the same
        // vector. From here on the pointer must not be used, while row belongs to the table. The
        // uid is copied because erase_if moves elements while it compares.
        std::erase_if(Books(request), [uid = book->uid](const OwnedBook& one) { return one.uid == uid; });
        std::string prefix = request.account.gender == GameAccount::MALE ? "man_item" : "woman_item";
        // The cells are numbered from 1, as in man_itemtype_1.
        for (int64_t i = 1; i <= row.Number("reward_count"); ++i)
            GivePresent(request.world, request.account, uint8_t(row.Number(fmt::format("{}type_{}", prefix, i))),
                        uint32_t(row.Number(fmt::format("{}seq_{}", prefix, i))));
        request.Done();
    }

    static void CompleteForMoney(Request& request) {
        OwnedBook* book = Find(request, request.U64());
        if (!book || book->state == OwnedBook::COMPLETE) return request.Refuse();
        const Row& row = RowOf(request.world, *book);
        // Pay is not reached unless the row allows skipping. An expired book can be completed too,
        // and EndTimes then leaves it so.
        bool isPaid =
            row.Text("skip_opt") == "yes" && request.Own<Belongings>().Pay(uint32_t(row.Number("skip_point_type")),
                                                                           uint32_t(row.Number("skip_point_price")));
        if (isPaid) book->state = OwnedBook::COMPLETE;
        request.DoneIf(isPaid);
    }

    // Of a point of the equipped map, named by its place.
    static void GiveQuestReward(Request& request) {
        uint32_t order = request.U32();
        auto book = std::ranges::find(Books(request), true, &OwnedBook::isEquipped);
        if (book == Books(request).end() || book->state == OwnedBook::EXPIRED) return request.Refuse();
        for (const Row* quest : QuestsOf(request.world, *book)) {
            uint32_t number = NumberOf(*quest);
            // Should quests share an order, a request gives the first that is done and not yet
            // taken.
            if (quest->Number("quest_order") != order || !IsDone(*book, *quest) || book->IsRewarded(number)) continue;
            // Noted before the present is given: that may be a book, and adding it can move the
            // vector and leave this iterator invalid. For the same reason nothing reads the book
            // afterwards.
            book->rewarded.push_back(number);
            std::string prefix = request.account.gender == GameAccount::MALE ? "man_item" : "woman_item";
            GivePresent(request.world, request.account, uint8_t(quest->Number(prefix + "type")),
                        uint32_t(quest->Number(prefix + "seq")));
            return request.Done();
        }
        request.Refuse();
    }
};
FAMILY(QuestBookKeeper)

}  // namespace Local
