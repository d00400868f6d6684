/*
 * Serves the page a couple shares: its data, its decorations, the private talk, the public guest
 * book and the live chat between the two. Requests under one number are split by kind. Some
 * handlers find the couple by a player's UID, others by the couple's own UID, and the two must not
 * be mixed up. Talk and guest book share their templates, in which IS_PUBLIC decides who may read,
 * write and delete. When one partner changes the page, the other is told.
 */
#include "server/social/couples.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/rooms/room_messages.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"
#include "server/world/family.h"

namespace Local {

// Counts the levels whose threshold has been reached, so the order of the rows doesn't matter.
// With thresholds of 0, 100 and 300, a couple with 150 points is at level 2.
uint32_t Couple::Level(const Tables& tables) const {
    const std::vector<Row>& levels = tables.Rows("tbl_couple_level");
    return uint32_t(std::ranges::count_if(
        levels, [this](const Row& level) { return uint32_t(level.Number("Couple_Point")) <= Points(); }));
}

bool Couple::IsPartingAsked(int64_t now) const {
    // The question lapses with the letter that carries it: once exactly DAYS_KEPT days have
    // passed, it no longer counts.
    bool isKept = now - partingSince < TimeSpan::FromDays(Mailbox::DAYS_KEPT).Ticks;
    return partingUid != 0 && !isPartingRefused && isKept;
}

static constexpr uint8_t CHANGED = 10;

// Used both for the answer to who made the change and for the news to the partner. TellChange puts
// the kind in front of it.
static BodyWriter ChangeResult(int16_t result) {
    return BodyWriter().I16(result).U16(0).U32(0);
}

void CoupleNews::TellChange(GameWorld& world, uint32_t uid) {
    // The UID must belong to an account, as the result of the search is used directly.
    world.Tell(*world.FindByUid(uid), TOLD, BodyWriter().U8(CHANGED).Raw(ChangeResult(DONE)));
}

// A couple's page, with all that is written on it.
class CouplePages : public Family {
public:
    explicit CouplePages(GameWorld& world) : Family(world) {
        On(CoupleNews::ASKED, 9, Tell);
        On(CoupleNews::ASKED, CHANGED, Change);
        On(CoupleNews::ASKED, 16, TellItems);
        // Turns a player's UID into their couple's, or 0 for a single. The requests about notes
        // name the couple by that UID.
        On(CoupleNews::ASKED, 19, [](Request& request) {
            uint32_t uid = request.U32();
            const Couple* couple = request.world.Shared<Couples>().Of(uid);
            request.Answer(BodyWriter().U32(uid).U32(couple ? couple->uid : 0));
        });
        On(CoupleNews::ASKED, 11, WriteNote<CoupleTalks>);
        On(CoupleNews::ASKED, 12, DeleteNote<CoupleTalks>);
        On(CoupleNews::ASKED, 13, ReadNotes<CoupleTalks>);
        On(CoupleNews::ASKED, CHAT, Call(&CouplePages::PassOnLine));
        On(CoupleNews::ASKED, 20, WriteNote<CoupleGuestBooks>);
        On(CoupleNews::ASKED, 21, DeleteNote<CoupleGuestBooks>);
        On(CoupleNews::ASKED, 22, ReadNotes<CoupleGuestBooks>);
        OnOtherKinds(CoupleNews::ASKED, [](Request& request) { request.SkipRest(); });  // they have no answer
        MayRefuse(CoupleNews::ASKED);
    }

private:
    static constexpr uint8_t CHAT = 15;

    // Takes the couple's own UID, whereas Couples::Of takes that of either partner. The pointer
    // leads into the shared vector, so don't keep it beyond the request.
    static Couple* FindCouple(GameWorld& world, uint32_t uid) {
        std::vector<Couple>& all = world.Shared<Couples>().all;
        auto couple = std::ranges::find(all, uid, &Couple::uid);
        return couple == all.end() ? nullptr : &*couple;
    }

    // Anybody's page can be asked for, not just one's own; a single has none and is refused with a
    // reason.
    static void Tell(Request& request) {
        constexpr uint8_t SINGLE = 8;
        GameWorld& world = request.world;
        const Couple* couple = world.Shared<Couples>().Of(request.U32());
        if (!couple) return request.Refuse(SINGLE);

        GameAccount &sender = *world.FindByUid(couple->senderUid), &receiver = *world.FindByUid(couple->receiverUid);
        // A request to part that was refused or has lapsed is sent as 0, and its date is then left
        // empty too.
        uint32_t parting = couple->IsPartingAsked(world.Now()) ? couple->partingUid : 0;
        BodyWriter record;
        record.U32(couple->uid).U32(sender.uid).U32(receiver.uid).Text(sender.name, 60).Text(receiver.name, 60);
        record.U8(sender.gender).U8(receiver.gender).U32(couple->senderPoints).U32(couple->receiverPoints);
        record.U8(0).Text(DateText(couple->since), 60).Text("", 60);
        record.U32(parting).Text(parting ? DateText(couple->partingSince) : "", 60).CountedText(couple->about);
        int days = (DateTime::FromTicks(world.Now()) - DateTime::FromTicks(couple->since)).Days();
        // The first day counts as day 1, so a couple formed a moment ago has been together for 0 +
        // 1 days.
        record.U32(uint32_t(days) + 1).U32(couple->Level(world.Tables)).U32(couple->Points());
        record.U32(couple->pose).U32(couple->background).U32(couple->skin).U32(couple->flower);
        // The looks follow in the same order as the names above, the sender's first.
        for (GameAccount* one : {&sender, &receiver}) record.CountedText(LookText(world, *one));
        request.Done(record);
    }

    // ---- What decorates it. Both use what either has bought.

    static std::map<uint32_t, OwnedThing> ItemsOf(GameWorld& world, const GameAccount& account) {
        // These IDs are put in first for everyone. As emplace never replaces an entry, a bought
        // thing with one of these IDs doesn't displace it, and where both partners own the same
        // thing, the player's own is the one listed.
        constexpr uint32_t EVERYBODYS = 4;
        std::map<uint32_t, OwnedThing> items;
        for (uint32_t id = 1; id <= EVERYBODYS; ++id) items[id] = {.kind = ThingKind::COUPLE, .id = id};
        const Couple* couple = world.Shared<Couples>().Of(account.uid);
        // A single goes through their own things twice, and the second round adds nothing.
        for (uint32_t uid : {account.uid, couple ? couple->PartnerOf(account.uid) : account.uid})
            for (const OwnedThing& thing : world.Of<Belongings>(*world.FindByUid(uid)).things)
                if (thing.kind == ThingKind::COUPLE) items.emplace(thing.id, thing);
        return items;
    }

    static void TellItems(Request& request) {
        std::vector<BodyWriter> entries;
        for (const auto& [id, thing] : ItemsOf(request.world, request.account))
            entries.push_back(
                BodyWriter().U32(id).U64(thing.uid).Bool(false).U8(thing.period).U32(1).Text(thing.until, 60));
        request.DoneWithList(entries);
    }

    // The change is made as a whole or not at all: one bad item leaves the text and all four items
    // as they were. Every field is read even when the outcome is already clear.
    static void Change(Request& request) {
        std::string about = request.CountedText();
        Couple* couple = request.world.Shared<Couples>().Of(request.account.uid);
        std::map<uint32_t, OwnedThing> items = ItemsOf(request.world, request.account);
        bool isAllowed = couple != nullptr;
        std::array<uint32_t, 4> ids{};
        // The order of the kinds is the order of the fields in the request and of the IDs stored
        // below; "Item" is the flower.
        for (size_t i = 0; const char* kind : {"Pose", "Background", "Skin", "Item"}) {
            uint32_t id = ids[i++] = request.U32();
            const Row* row = request.world.Tables.Find("qva_itemtable_couple", "iItemSN", id);
            // An ID of 0 takes an item off and needs no proof. Any other must be in the table, be
            // of the kind its place asks for and belong to one of the two: a background sent as
            // the pose is refused even if they own it.
            if (id != 0 && !(row && row->Text("eRelativeType") == kind && items.contains(id))) isAllowed = false;
        }
        if (isAllowed) {
            couple->about = about;
            couple->pose = ids[0], couple->background = ids[1], couple->skin = ids[2], couple->flower = ids[3];
        }
        request.Answer(ChangeResult(isAllowed ? DONE : REFUSED));
        // Only a couple that was found can be allowed, so the pointer holds here.
        if (isAllowed) CoupleNews::TellChange(request.world, couple->PartnerOf(request.account.uid));
    }

    // ---- What is written

    template <class Boards>
    static constexpr bool IS_PUBLIC = std::is_same_v<Boards, CoupleGuestBooks>;

    // Anyone may write in a guest book unless chat is banned. The talk is open to the two partners
    // alone, and the ban isn't asked about there. An empty text is refused in both.
    template <class Boards>
    static void WriteNote(Request& request) {
        GameWorld& world = request.world;
        const Couple* couple = FindCouple(world, request.U32());
        request.U16();  // the length of the text, which fills its field with zeros
        std::string text = request.Text(2 * NoteBoards::LONGEST);
        bool isAllowed = couple && !text.empty() &&
                         (IS_PUBLIC<Boards> ? !world.Rules.IsChatBanned() : couple->Has(request.account.uid));
        if (isAllowed) world.Shared<Boards>().Write(world, couple->uid, request.account.uid, text);
        request.DoneIf(isAllowed);
    }

    // Writers may delete their own notes. In a guest book, either partner may also delete what
    // others wrote on their page.
    template <class Boards>
    static void DeleteNote(Request& request) {
        Boards& boards = request.world.Shared<Boards>();
        auto [uid, note] = boards.Find(request.U64());
        const Couple* couple = FindCouple(request.world, uid);
        uint32_t asker = request.account.uid;
        bool isAllowed = note && (note->writer == asker || (IS_PUBLIC<Boards> && couple && couple->Has(asker)));
        // Delete runs only when the asker is allowed to, and what it returns decides the answer.
        request.DoneIf(isAllowed && boards.Delete(note->uid));
    }

    template <class Boards>
    static void ReadNotes(Request& request) {
        const Couple* couple = FindCouple(request.world, request.U32());
        uint64_t below = request.U64();
        // Who may not read the talk gets no answer, the same as for an unknown couple.
        if (!couple || !(IS_PUBLIC<Boards> || couple->Has(request.account.uid))) return;
        for (const Note* note : request.world.Shared<Boards>().PageBelow(couple->uid, below))
            request.Answer(NoteBoards::Describe(request.world, couple->uid, *note));
    }

    void PassOnLine(Request& request) {
        std::string text = request.CountedText();
        const Couple* couple = world.Shared<Couples>().Of(request.account.uid);
        if (!couple) return;
        Say(*couple, request.account, text);
        GameAccount& partner = *world.FindByUid(couple->PartnerOf(request.account.uid));
        // The couple isn't captured, only the partner: the two may have parted by then, or the
        // couple may have moved in its list. Reply looks it up again.
        if (IsComputer(partner)) After(3, [this, &partner] { Reply(partner); });
    }

    void Reply(const GameAccount& partner) {
        const Couple* couple = world.Shared<Couples>().Of(partner.uid);
        if (!couple) return;
        std::string text = FriendlyWords(world);
        // The computer partner's words are kept as a note as well as said. PassOnLine only sends
        // the player's line on and writes no note.
        world.Shared<CoupleTalks>().Write(world, couple->uid, partner.uid, text);
        Say(*couple, partner, text);
    }

    void Say(const Couple& couple, const GameAccount& speaker, const std::string& text) {
        // Both get the line, the speaker too.
        BodyWriter line = BodyWriter().U8(CHAT).Text(speaker.name, 60).CountedText(text);
        for (uint32_t uid : {couple.senderUid, couple.receiverUid})
            world.Tell(*world.FindByUid(uid), CoupleNews::TOLD, line);
    }
};
FAMILY(CouplePages)

}  // namespace Local
