/*
 * Runs the guessing at rooms that hold a prize. Stake takes the price from the host and puts the
 * prize on the room; guesses by people and by computer players feed the pot until one hits, and
 * Award hands over the prize and opens the room. Prize and pot live in the Room, which also ends
 * the event when its mode changes or the host leaves. The code is compared with the room's
 * password, while Stake only measures its length.
 */
#include "server/rooms/punching.h"

#include "server/items/belongings.h"
#include "server/rooms/computer_players.h"

namespace Local {

FAMILY(Punching)

static constexpr size_t CODE_LENGTH = 4;
static constexpr uint8_t WRONG_CODE = 2, NO_BEAT = 3, EVENT_IS_OVER = 4;

Punching::Punching(GameWorld& world) : Family(world) {
    On(436, 3, Call(&Punching::TellPrize));
    On(436, 4, Call(&Punching::Guess));
    MayRefuse(436, [](Request& request) { request.Refuse(EVENT_IS_OVER); });
}

// Null for what is no item.
static const Row* RowOfPrize(const Tables& tables, Prize prize) {
    static const std::map<uint8_t, std::string> sheets = {{ThingKind::PART, "parts"},
                                                          {ThingKind::ACCESSORY, "accessories"},
                                                          {ThingKind::GENERAL, "qva_generalitemtable"},
                                                          {ThingKind::SET, "qva_itemtable_set"}};
    return sheets.contains(prize.kind) ? tables.Find(sheets.at(prize.kind), "iItemSN", prize.id) : nullptr;
}

bool Punching::Stake(Room& room, GameAccount& host, Prize prize, const std::string& code) {
    constexpr size_t FOR_GOOD = 3;  // among an item's prices
    const Row* item = RowOfPrize(world.Tables, prize);
    // All checks come before Pay, so a refusal costs the host nothing. Index 3 is read next, hence
    // at least four prices.
    if (!item || code.size() != CODE_LENGTH || item->Numbers("iPrices").size() <= FOR_GOOD) return false;
    auto price = uint32_t(item->Numbers("iPrices")[FOR_GOOD]);
    if (!world.Of<Belongings>(host).Pay(PriceType::Of(*item), price)) return false;
    room.prize = prize;
    return true;
}

// Reads the room number from the request, so it must run before the fields behind that are read,
// as Guess does with the code.
Room* Punching::FindEvent(Request& request) {
    Rooms& rooms = world.Get<Rooms>();
    Room* room = rooms.Find(rooms.ServerOf(request.session), request.U32());
    return room && room->prize && !room->members.empty() ? room : nullptr;
}

void Punching::TellPrize(Request& request) {
    constexpr uint8_t PRICE_FOR_GOOD = 4;
    Room* room = FindEvent(request);
    if (!room) return request.Refuse(EVENT_IS_OVER);
    BodyWriter event;
    event.U32(room->masterUid).Text(room->Find(room->masterUid)->account.name, 60);
    request.Done(event.U8(room->prize->kind).U32(room->prize->id).U8(PRICE_FOR_GOOD).U32(PRICE_OF_A_GUESS));
}

// How many of the guess's digits the code has, and how many of them in their places.
static BodyWriter HintFor(const std::string& guess, const std::string& code) {
    uint8_t present = 0, placed = 0;
    // A repeated digit counts as often as both have it: guess 2212 against code 1223 gives 2 for
    // the twos and 1 for the one, so 3 present, and 1 placed.
    for (char digit = '0'; digit <= '9'; ++digit)
        present += std::min(std::ranges::count(guess, digit), std::ranges::count(code, digit));
    for (size_t i = 0; i < std::min(guess.size(), code.size()); ++i) placed += guess[i] == code[i];
    return BodyWriter().U8(WRONG_CODE).U8(present).U8(placed);
}

void Punching::Guess(Request& request) {
    Room* room = FindEvent(request);
    std::string guess = request.Text(20);
    // Members of the room, the host among them, can't guess.
    if (!room || room->Find(request.account.uid)) return request.Refuse(EVENT_IS_OVER);
    uint32_t& beat = request.Own<Belongings>().beat;
    if (beat < PRICE_OF_A_GUESS) return request.Refuse(NO_BEAT);
    // Paid before the comparison, so the winning guess costs beat too and is in the pot.
    beat -= PRICE_OF_A_GUESS;
    room->FillPot(PRICE_OF_A_GUESS);
    if (guess != room->options.password) return request.Answer(HintFor(guess, room->options.password));
    request.Done();
    Award(*room, request.account);
}

// The more have tried, the likelier is the next one to hit it.
void Punching::LetComputerGuess(Room& room) {
    ComputerPlayers& computers = world.Get<ComputerPlayers>();
    uint8_t gender = world.Dice() % 2 ? GameAccount::MALE : GameAccount::FEMALE;
    GameAccount& passerBy = computers.IdleAccount(gender, &room);
    GameAccount& host = *world.FindByUid(room.masterUid);
    room.FillPot(PRICE_OF_A_GUESS);
    // The passer-by pays nothing, though the pot has grown as for a person. A pot of 700 puts 7
    // into the draw.
    if (!Happens(world, int(room.pot / PRICE_OF_A_GUESS))) return;
    Award(room, passerBy);
    computers.Invite(passerBy, host);
}

// The room stands open then, for the winner and for company.
void Punching::Award(Room& room, GameAccount& winner) {
    constexpr uint8_t ROOM_WAS_OPENED = 1;
    // Must come before SetOptions: leaving the punching mode runs EndEvent, which clears the prize
    // and gives the host the pot.
    world.Of<Belongings>(winner).Stow(room.prize->kind, room.prize->id);
    RoomOptions afterwards = room.options;
    afterwards.mode = Mode::TALK;
    afterwards.isSecret = false;
    afterwards.password.clear();
    room.SetOptions(afterwards);
    BodyWriter news;
    news.U8(ROOM_WAS_OPENED).U32(room.server).U32(room.number).U32(winner.uid).Text(winner.name, 60);
    for (const auto& account : world.Accounts) world.Tell(*account, 437, news);
}

}  // namespace Local
