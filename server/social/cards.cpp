/*
 * Serves profile cards under message 352 and guest books under 361. A card is kept with its
 * player, while the books are shared by the whole world and found by the owner's uid. Computer
 * players are made to look lived-in: their cards start with words and decorations, their books get
 * notes at the first visit, and they write back to whoever leaves one.
 */
#include "server/social/cards.h"

#include "server/items/belongings.h"
#include "server/play/career.h"
#include "server/rooms/badges.h"
#include "server/rooms/computer_players.h"
#include "server/rooms/room_messages.h"
#include "server/social/pen_pals.h"

namespace Local {

namespace CardKind {
constexpr uint8_t READ = 1, INTRODUCE = 2, GENDER = 4, DECORATE = 5;
}
namespace BookKind {
constexpr uint8_t WRITE = 1, DELETE = 2, READ = 3, DELETE_ALL = 4;
}

// What a computer player's card wears, where players have bought something.
static uint32_t AnyDecoration(GameWorld& world, std::string_view kind) {
    // Zero, the decoration that everybody has, is in the list from the start, so there is
    // something to pick even when no item fits.
    std::vector<uint32_t> fitting = {0};
    for (const Row& item : world.Tables.Rows("qva_itemtable_profile"))
        if (item.Text("eRelativeType") == kind && item.Text("bSellEnable") == "yes")
            fitting.push_back(uint32_t(item.Number("iItemSN")));
    return AnyOf(world, fitting);
}

void Card::Begin(GameWorld& world, GameAccount& owner) {
    static constexpr const char* WORDS[] = {"Dancing since the first song.",
                                            "Looking for a crew for team songs!",
                                            "Classic is best. Fight me.",
                                            "Bubble, bubble, bubble.",
                                            "I collect hats.",
                                            "New songs every evening, come along!"};
    made = world.Now();
    // A real player's card starts with its date alone; the rest keeps its defaults until the
    // player changes it.
    if (!IsComputer(owner)) return;
    introduction = AnyOf(world, WORDS);
    skin = AnyDecoration(world, "Skin");
    pose = AnyDecoration(world, "Pose");
    background = AnyDecoration(world, "Background");
}

Cards::Cards(GameWorld& world) : Family(world) {
    On(352, CardKind::READ, Call(&Cards::TellCard));
    On(352, CardKind::INTRODUCE, [](Request& request) {
        request.Own<Card>().introduction = request.Text(200);
        request.Done();
    });
    On(352, CardKind::GENDER, [](Request& request) {
        const GameAccount* named = request.world.FindByName(request.Text(60));
        named ? request.Done(BodyWriter().U8(named->gender)) : request.Refuse();
    });
    On(352, CardKind::DECORATE, Call(&Cards::ChangeDecorations));
    On(361, BookKind::WRITE, Call(&Cards::WriteNote));
    On(361, BookKind::READ, Call(&Cards::ReadNotes));
    On(361, BookKind::DELETE, [](Request& request) {
        GuestBooks& books = request.world.Shared<GuestBooks>();
        auto [owner, note] = books.Find(request.U64());
        // The note is tested first because it may be null. Both the owner of the book and the
        // writer of the note may delete it.
        bool isAllowed = note && (owner == request.account.uid || note->writer == request.account.uid);
        // Delete runs just when it is allowed, and its own result then decides between done and
        // refused.
        request.DoneIf(isAllowed && books.Delete(note->uid));
    });
    On(361, BookKind::DELETE_ALL, [](Request& request) {
        // The key is the sender's own uid, so nobody can clear another's book. Clearing one that
        // doesn't exist is done as well.
        request.world.Shared<GuestBooks>().boards.erase(request.account.uid);
        request.Done();
    });
    for (uint16_t type : {352, 361}) MayRefuse(type);
}

// ---- Cards

void Cards::TellCard(Request& request) {
    GameAccount* owner = world.FindByUid(request.U32());
    // An account that has no name yet is treated like one that doesn't exist.
    if (!owner || owner->name.empty()) return request.Refuse();
    const Card& card = world.Of<Card>(*owner);
    const Badges& badges = world.Of<Badges>(*owner);
    BodyWriter body;
    body.Text(owner->name, 60).U32(owner->level).U32(Career::ExpOf(world, *owner)).Text(card.introduction, 200);
    body.U32(badges.famUid).Text(badges.famName, 60).U32(badges.ladderGrade).CountedText(LookText(world, *owner));
    body.Text(DateText(card.made), 60).U32(badges.iq).U32(badges.iq);
    request.Done(body.U32(card.skin).U32(card.pose).U32(card.background));
}

void Cards::ChangeDecorations(Request& request) {
    // An id passes if it is 0, or if the item has the right type and the player owns it. The type
    // test keeps a pose from being worn as a skin.
    auto owns = [&](uint32_t id, std::string_view kind) {
        const Row* item = world.Tables.Find("qva_itemtable_profile", "iItemSN", id);
        return id == 0 ||
               (item && item->Text("eRelativeType") == kind && request.Own<Belongings>().Find(ThingKind::PROFILE, id));
    };
    uint32_t skin = request.U32(), pose = request.U32(), background = request.U32();
    // The three are checked together before one is stored, so a refusal leaves the card as it was.
    if (!owns(skin, "Skin") || !owns(pose, "Pose") || !owns(background, "Background")) return request.Refuse();
    Card& card = request.Own<Card>();
    card.skin = skin, card.pose = pose, card.background = background;
    request.Done();
}

// ---- Guest books

// A computer player has had visitors before, and answers a new one in the visitor's own book.
void Cards::Furnish(const GameAccount& owner) {
    static constexpr const char* WORDS[] = {"What a song last night!", "Love your style.", "Dance with me again soon?",
                                            "I was here."};
    GuestBooks& books = world.Shared<GuestBooks>();
    if (!IsComputer(owner) || books.boards.contains(owner.uid)) return;
    // The empty book is made before the notes, so this owner counts as furnished even if no
    // visitor writes.
    books.boards[owner.uid];
    // Up to two pals write; one who is the owner is passed over, so nobody visits their own book.
    for (size_t visitor : {0, 1})
        if (GameAccount& pal = PenPal(world, visitor); pal.uid != owner.uid)
            books.Write(world, owner.uid, pal.uid, AnyOf(world, WORDS));
}

void Cards::WriteNote(Request& request) {
    GameAccount* owner = world.FindByUid(request.U32());
    std::string text = request.CountedText();
    if (!owner || text.empty()) return request.Refuse();
    GuestBooks& books = world.Shared<GuestBooks>();
    // This must come before the new note is written: once the book exists, Furnish does nothing,
    // and the earlier visitors would be missing.
    Furnish(*owner);
    books.Write(world, owner->uid, request.account.uid, text);
    request.Done();
    // The reply goes straight to the shared books and not through WriteNote, so it can't set off
    // another reply. The visitor's uid is copied because the request is over when the timer runs.
    if (IsComputer(*owner))
        After(2, [this, owner, visitor = request.account.uid] {
            world.Shared<GuestBooks>().Write(world, visitor, owner->uid, FriendlyWords(world));
        });
}

void Cards::ReadNotes(Request& request) {
    GameAccount* owner = world.FindByUid(request.U32());
    uint64_t below = request.U64();
    // An unknown owner gets no answer here, not even a refusal.
    if (!owner) return;
    Furnish(*owner);
    // Each note is an answer of its own, so an empty page sends nothing. A computer player's book
    // was furnished just before, so its first reader finds those notes too.
    for (const Note* note : world.Shared<GuestBooks>().PageBelow(owner->uid, below))
        request.Answer(NoteBoards::Describe(world, owner->uid, *note).U8(0));
}

FAMILY(Cards)

}  // namespace Local
