/*
 * Answers a client's requests about what its player owns, from state kept in memory. The
 * constructor reads the starting parts and registers one handler per request type. On wraps each
 * handler: it finds the account, checks the key and fetches the player's Belongings, which are
 * made at the first request. The handler then reads the remaining fields in order, changes the
 * Belongings and replies under the request's type plus one, so 305 is answered with 306. A handler
 * has to read its body to the end, even fields it ignores, because On throws when bytes are left.
 */
#include "support/item_server.h"

#include <pugixml.hpp>

namespace {

constexpr uint8_t kPart = 1, kAccessory = 7, kGeneral = 8, kSet = 9, kMaterial = 51, kBlueprint = 52;
constexpr uint32_t kMaleBody = 301, kFemaleBody = 302, kNameChange = 8;
constexpr uint8_t kMale = 2;
constexpr uint8_t kDone = 1, kRefused = 2;

// Starts above the 32-bit range, whose end is 4,294,967,295, so a uid cut to 32 bits anywhere no
// longer matches. The counter is shared by all item servers of the process.
uint64_t NewUid() {
    static uint64_t last = 5'000'000'000;
    return ++last;
}

// Fewer than the count byte could say, so that no message outgrows the client's buffer.
constexpr size_t kEntriesPerMessage = 100;

// Sends the entries in portions and then a message with count 0, also when there are none. 250
// entries make messages of 100, 100, 50 and 0.
void SendList(ServerSession& session, uint8_t type, const std::vector<BodyWriter>& entries) {
    for (size_t first = 0; first < entries.size(); first += kEntriesPerMessage) {
        size_t count = std::min(kEntriesPerMessage, entries.size() - first);
        BodyWriter message;
        message.U8(type).U8(kDone).U8(uint8_t(count));
        for (size_t i = first; i < first + count; ++i) message.Raw(entries[i]);
        session.Send(306, message);
    }
    session.Send(306, BodyWriter().U8(type).U8(kDone).U8(0));
}

// The kind that each request for an inventory is about.
uint8_t InventoryKind(uint8_t type) {
    static const std::map<uint8_t, uint8_t> kinds = {{3, kPart},    {4, kAccessory}, {5, kSet},
                                                     {6, kGeneral}, {8, kMaterial},  {9, kBlueprint}};
    auto kind = kinds.find(type);
    // Zero is no kind, so PlayerData can test the result as a condition and go on to its other
    // types.
    return kind == kinds.end() ? 0 : kind->second;
}

// The head is the same for all kinds, while the order and number of the fields after it depend on
// the kind. A changed field here shifts everything the client reads after it.
BodyWriter DescribeThing(const OwnedThing& thing) {
    BodyWriter entry;
    entry.U32(thing.slot).U32(thing.id).U64(thing.uid).Bool(thing.isUsed).U8(thing.period);
    switch (thing.kind) {
        case kPart:
        case kSet:
            entry.U32(0).Text(thing.until, 60);
            break;
        case kAccessory:
            entry.Text(thing.until, 60).U32(0).U32(0).U32(0).U32(0).U32(0).U32(0);
            break;
        case kGeneral:
            entry.U32(thing.count).Text(thing.until, 60).U8(thing.count > 1);
            break;
        case kMaterial:
            entry.U32(thing.count).Text(thing.until, 60);
            break;
        default:
            entry.Text(thing.until, 60).Text("", 60);
            break;
    }
    return entry;
}

}  // namespace

// Takes the lowest slot not used by the same kind: with 0, 1 and 3 taken it is 2. Different kinds
// may use the same slot number. The returned reference holds only until things next grows or
// shrinks.
OwnedThing& Belongings::Add(uint8_t kind, uint32_t id, uint32_t count) {
    uint32_t slot = 0;
    while (std::ranges::any_of(things, [&](const OwnedThing& t) { return t.kind == kind && t.slot == slot; })) ++slot;
    OwnedThing thing{kind, slot, id, NewUid()};
    thing.count = count;
    return things.emplace_back(thing);
}

// Gives the first match, or null when the player has none. The pointer goes into the vector, so
// adding or erasing things can invalidate it.
OwnedThing* Belongings::Find(uint8_t kind, uint32_t id) {
    auto thing = std::ranges::find_if(things, [&](const OwnedThing& t) { return t.kind == kind && t.id == id; });
    return thing == things.end() ? nullptr : &*thing;
}

ItemServer::ItemServer(GameWorld& world, const std::string& tables) : m_world(world) {
    // Comes before the handlers are registered, because the first request of a player copies
    // m_start into the new Belongings.
    LoadStartingParts(tables);
    On(305, &ItemServer::PlayerData);
    On(385, &ItemServer::UseItem);
    On(454, &ItemServer::QuestBook);
    On(446, &ItemServer::Warehouse);
    On(372, &ItemServer::Quest);
    On(444, &ItemServer::Notify);
    On(452, &ItemServer::Invite);
}

// The world may go on without it.
ItemServer::~ItemServer() {
    ServerThread::Run([this] {
        // The registered handlers captured this, so empty ones are registered for the same types.
        // The list has to name every type from the constructor.
        for (uint16_t type : {305, 385, 454, 446, 372, 444, 452})
            m_world.Game.On(type, [](ServerSession&, BodyReader) {});
    });
}

void ItemServer::On(uint16_t type, Answer answer) {
    m_world.Game.On(type, [this, answer](ServerSession& session, BodyReader body) {
        GameAccount& account = m_world.AccountOf(session);
        uint64_t key = body.U64();
        // The key comes first in every body, and either the account's current key or its lastKey
        // is accepted.
        if (key != account.key && key != account.lastKey) throw std::runtime_error("another session's key");
        (this->*answer)(session, account, Of(account), body);
        // Checked after the handler has run, so the reply is already sent and the change made when
        // this throws.
        if (body.Left() != 0) throw std::runtime_error("the request is too long");
    });
}

void ItemServer::LoadStartingParts(const std::string& tables) {
    for (const char* sheet : {"face", "hair", "tunic", "pants", "shoes"}) {
        pugi::xml_document document;
        // A sheet that can't be loaded is skipped. Without any of them a new player still gets a
        // body, but no parts.
        if (!document.load_file((tables + "/parts/" + sheet + ".xml").c_str())) continue;
        for (pugi::xml_node item : document.document_element().children("Item"))
            if (std::string_view(item.child_value("byCondition")) == "BASIC")
                m_start.push_back({item.child("iItemSN").text().as_uint(), item.child_value("byClass")});
    }
}

Belongings ItemServer::MakeStart(const GameAccount& account) const {
    Belongings own;
    bool isMale = account.gender == kMale;
    // Any gender other than kMale gets the female body.
    own.Add(kGeneral, isMale ? kMaleBody : kFemaleBody).isUsed = true;
    for (const StartingPart& part : m_start) {
        OwnedThing& thing = own.Add(kPart, part.id);
        thing.period = 0;
        // Everyone is given the starting parts of both figures, but only those of the player's own
        // figure are worn. A part of class M1 is in use for a male player and merely owned by a
        // female one.
        thing.isUsed = part.figure == (isMale ? "M1" : "F2");
    }
    return own;
}

Belongings& ItemServer::Of(const GameAccount& account) {
    auto own = m_belongings.find(account.uid);
    // Looks first, so that the start is built only for a uid not seen before. References into a
    // std::map stay valid when other players are added.
    if (own == m_belongings.end()) own = m_belongings.emplace(account.uid, MakeStart(account)).first;
    return own->second;
}

// ---- Player data

void ItemServer::PlayerData(ServerSession& session, GameAccount& account, Belongings& own, BodyReader& body) {
    uint8_t type = body.U8();
    // These types carry extra fields, which are read here so that On finds the body empty, even if
    // the request is refused below.
    if (type == 1 || type == 19) body.U32();
    if (type == 21 && body.U32() != 21) throw std::runtime_error("not a request for coins");
    if (type == 30) body.Raw(13);
    // Counts down per request of whatever type: with 2, the next two fail and the third is
    // answered.
    if (Refusals > 0) {
        --Refusals;
        return session.Send(306, BodyWriter().U8(type).U8(kRefused));
    }

    std::vector<BodyWriter> entries;
    BodyWriter answer;
    answer.U8(type).U8(kDone);
    // Has to come before the switch, whose default would answer an inventory request with an empty
    // list.
    if (uint8_t kind = InventoryKind(type)) {
        for (const OwnedThing& thing : own.things)
            if (thing.kind == kind) entries.push_back(DescribeThing(thing));
        return SendList(session, type, entries);
    }
    switch (type) {
        case 1:
            answer.Text(account.name, 60).U8(account.gender).U32(account.level);
            for (uint32_t value : {0, 0, 1, 1, 10, 10, 0, 0, 0, 0}) answer.U32(value);
            return session.Send(306, answer);
        case 2:
            answer.U32(own.cash).U32(own.beat).U32(own.gold).U32(own.luckyCoins).U32(0).U32(0).U32(0);
            return session.Send(306, answer);
        case 7:
            for (const auto& [slot, quest] : own.quests)
                entries.push_back(BodyWriter()
                                      .U32(slot)
                                      .U32(quest.id)
                                      .U64(0)
                                      .Bool(quest.isComplete)
                                      .U8(0)
                                      .U32(quest.count)
                                      .Text("", 60)
                                      .Text("", 60));
            return SendList(session, type, entries);
        case 12:
            return session.Send(306, answer.U32(1).U32(0).U32(1));
        case 13:
            return session.Send(306, answer.U32(0).U8(1));
        case 15:
            return session.Send(306, answer.U8(0).U32(0).U32(0).U32(0));
        case 18:
            return session.Send(306, answer.U32(100).U32(0).U32(0));
        case 19:
            return session.Send(306, answer.U32(0).U32(0).U32(0).U32(0).U32(0).U32(0));
        case 26:
            for (const OwnedBook& book : own.books)
                entries.push_back(
                    BodyWriter().U32(book.id).U64(book.uid).Bool(book.isEquipped).U8(book.state).Text("", 60));
            return SendList(session, type, entries);
        case 27:
        case 28:
            for (const OwnedBook& book : own.books)
                for (const auto& [quest, count] : book.counts)
                    if (type == 27 || book.isEquipped)
                        entries.push_back(BodyWriter().U64(book.uid).U32(quest).U32(count).U8(0));
            return SendList(session, type, entries);
        case 29:
            return session.Send(306, answer.Raw(std::vector<uint8_t>(13)));
        case 30:
            return session.Send(306, answer);
        default:  // lists without entries so far
            return SendList(session, type, entries);
    }
}

// ---- Using items

void ItemServer::UseItem(ServerSession& session, GameAccount& account, Belongings& own, BodyReader& body) {
    uint32_t id = body.U32();
    OwnedThing* thing = own.Find(kGeneral, id);
    // Takes one off the count and removes the thing at zero: 3 becomes 2 and stays, 1 becomes 0
    // and goes. The pointer is turned into an index for erase and must not be used afterwards.
    auto useUp = [&] {
        if (--thing->count == 0) own.things.erase(own.things.begin() + (thing - own.things.data()));
    };
    if (id == kNameChange) {
        std::string name = body.Text(60);
        bool isTaken = std::ranges::any_of(m_world.Accounts, [&](auto& other) { return other->name == name; });
        // A missing item is reported before a taken name. The search does not leave out the asking
        // player, so the present name counts as taken too.
        uint8_t result = !thing ? 7 : isTaken ? 4 : kDone;
        if (result != kDone) return session.Send(386, BodyWriter().U8(result));
        useUp();
        account.name = name;
        return session.Send(386, BodyWriter().U8(kDone).U32(id).Text(name, 60));
    }
    // With isTaken false the reply only names the prize, and nothing is used up or added. With
    // true the box is spent and the prize is given.
    if (auto box = Boxes.find(id); box != Boxes.end()) {
        uint32_t draw = body.U32();
        bool isTaken = body.Bool();
        if (!thing) return session.Send(386, BodyWriter().U8(kRefused).U32(id));
        auto [kind, prize] = box->second;
        if (isTaken) {
            // Must come before Add, which may move the vector that thing points into.
            useUp();
            own.Add(kind, prize);
        }
        return session.Send(
            386, BodyWriter().U8(kDone).U32(id).U32(draw ? draw : 77).Bool(isTaken).U8(kind).U32(prize).U8(4));
    }
    body.Raw(body.Left());  // on what it is used
    if (!thing) return session.Send(386, BodyWriter().U8(kRefused).U32(id));
    useUp();
    session.Send(386, BodyWriter().U8(kDone).U32(id));
}

// ---- Quest books and quests

void ItemServer::QuestBook(ServerSession& session, GameAccount&, Belongings& own, BodyReader& body) {
    uint8_t type = body.U8();
    if (type == 8) {
        body.U32();
        return session.Send(455, BodyWriter().U8(type).U8(kDone));
    }
    uint64_t uid = body.U64();
    auto book = std::ranges::find(own.books, uid, &OwnedBook::uid);
    // Equipping uid 0 succeeds without a matching book: the loop below then finds no book with
    // that uid and takes all of them off. For the other types success means that book points to a
    // real entry, which erase and the state change rely on.
    bool isDone = book != own.books.end() || (type == 1 && uid == 0);
    // isDone is tested first, so the end iterator is never dereferenced. Type 3 needs a book in
    // state 3, while type 2 removes it in any state.
    if (type == 3) isDone = isDone && book->state == 3;
    if (isDone && type == 1)
        for (OwnedBook& other : own.books) other.isEquipped = other.uid == uid;
    if (isDone && (type == 2 || type == 3)) own.books.erase(book);
    if (isDone && type == 5) book->state = 3;
    session.Send(455, BodyWriter().U8(type).U8(isDone ? kDone : kRefused));
}

void ItemServer::Quest(ServerSession& session, GameAccount&, Belongings& own, BodyReader& body) {
    uint8_t type = body.U8();
    uint32_t slot = body.U32();
    if (type == 1) {
        // Creates the quest if the slot is new. The count is added to, not replaced: reports of 2
        // and then 3 give 5.
        OwnedQuest& quest = own.quests[slot];
        quest.id = body.U32();
        quest.count += body.U32();
        return session.Send(373, BodyWriter().U8(type).U8(kDone));
    }
    // Every type but 1 completes the quest. It uses find, so an unknown slot is refused rather
    // than filled.
    auto quest = own.quests.find(slot);
    if (quest != own.quests.end()) quest->second.isComplete = true;
    session.Send(373, BodyWriter().U8(type).U8(quest == own.quests.end() ? kRefused : kDone));
}

// ---- Warehouses

void ItemServer::Warehouse(ServerSession& session, GameAccount&, Belongings& own, BodyReader& body) {
    uint8_t type = body.U8();
    BodyWriter answer;
    answer.U8(type);
    // Answered before an index is read, since this request is about all warehouses.
    if (type == 1) {
        answer.U8(kDone).U32(uint32_t(own.warehouses.size()));
        for (const auto& [index, warehouse] : own.warehouses) answer.U32(index).Text(warehouse.first, 60);
        return session.Send(447, answer);
    }
    uint32_t index = body.U32();
    auto found = own.warehouses.find(index);
    // The fields of each type are read before the index is judged, so that a refused request also
    // leaves no bytes over.
    std::string name = type == 2 ? body.Text(60) : "";
    uint8_t kind = type == 4 ? body.U8() : 0;
    uint32_t slot = type == 4 ? body.U32() : 0;
    uint64_t uid = type == 5 ? body.U64() : 0;
    if (found == own.warehouses.end()) return session.Send(447, answer.U8(kRefused));
    auto& [oldName, stored] = found->second;

    // Takes the first match out of the list and returns it, or returns nothing and leaves the list
    // as it was. The copy has to be made before erase invalidates the iterator.
    auto move = [&](std::vector<OwnedThing>& from, auto isIt) {
        auto thing = std::ranges::find_if(from, isIt);
        std::optional<OwnedThing> moved;
        if (thing != from.end()) {
            moved = *thing;
            from.erase(thing);
        }
        return moved;
    };
    uint8_t result = kDone;
    if (type == 2) oldName = name;
    if (type == 4) {
        auto moved = move(own.things, [&](const OwnedThing& t) { return t.kind == kind && t.slot == slot; });
        if (moved) stored.push_back(*moved);
        if (!moved) result = kRefused;
    }
    if (type == 5) {
        // Stored things are found by uid, because two of them may have had the same kind and slot
        // when they were put in.
        auto moved = move(stored, [&](const OwnedThing& t) { return t.uid == uid; });
        // Add picks a slot that is free now, as the old one may have been filled meanwhile. The
        // new uid it draws is replaced by the old one, so the thing keeps its identity.
        if (moved) own.Add(moved->kind, moved->id, moved->count).uid = uid;
        if (!moved) result = kRefused;
    }
    answer.U8(result);
    if (type == 3) {
        answer.U32(index).U32(uint32_t(stored.size()));
        for (const OwnedThing& thing : stored) answer.U64(thing.uid).U8(thing.kind).U32(thing.id);
    }
    session.Send(447, answer);
}

// ---- What all players share

void ItemServer::Notify(ServerSession& session, GameAccount&, Belongings&, BodyReader& body) {
    uint8_t type = body.U8();
    BodyWriter answer;
    answer.U8(type);
    switch (type) {
        case 5:
            return session.Send(445, answer.U8(1).U32(0).U8(2).U32(0));
        case 7:
            return session.Send(445, answer.U8(kPart).U32(0).U8(kAccessory).U32(0).U8(kSet).U32(0));
        case 8:
            answer.U8(0).Text("", 200).Text("2024-01-01 00:00:00", 60).Text("2024-01-01 00:00:00", 60);
            return session.Send(445, answer.U8(0).U8(0).U8(0).U8(0).U32(0));
        case 21:
            return session.Send(445, answer.U8(0));
        default:
            // Read to the end only to satisfy the length check in On; no reply is sent.
            body.Raw(body.Left());  // a report
            return;
    }
}

void ItemServer::Invite(ServerSession& session, GameAccount& account, Belongings&, BodyReader& body) {
    uint8_t type = body.U8();
    if (type == 4) {
        BodyWriter list;
        list.U8(4).U32(uint32_t(m_world.Accounts.size()));
        // Lists every account of the world, the asking player's included, without regard to who
        // has a session.
        for (const auto& other : m_world.Accounts) list.U32(other->uid).Text(other->name, 60).U8(0);
        return session.Send(453, list);
    }
    std::string invited = body.Text(60);
    // Declarators are evaluated from left to right, so server is read before room. As arguments of
    // one call their order would not be fixed.
    uint32_t server = body.U32(), room = body.U32();
    std::string password = body.Text(20), message = body.CountedText();
    // Passes the invitation to each session whose player has that name, with the sender's name
    // added at the end. If nobody matches, nothing is sent, and the sender gets no reply either
    // way.
    m_world.Game.ForEach([&](ServerSession& other) {
        GameAccount* player = nullptr;
        try {
            player = &m_world.AccountOf(other);
        } catch (const std::runtime_error&) {
            // Leaves only this callback, so the search goes on with the next session.
            return;  // still logging in
        }
        if (player->name != invited) return;
        other.Send(453, BodyWriter()
                            .U8(1)
                            .Text(invited, 60)
                            .U32(server)
                            .U32(room)
                            .Text(password, 20)
                            .CountedText(message)
                            .Text(account.name, 60));
    });
}
