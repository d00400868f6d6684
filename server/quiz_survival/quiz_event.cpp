/*
 * Carries one quiz after another through its states by timers. Plan announces it and sets the
 * timers for Open and Start; Open makes the rooms and lets Gather grow the imagined crowd until
 * Start begins the games. WaitForEnd then looks in until no game is left, and End gives up the
 * rooms and may plan the next round. Each change of state goes through SetState, which sends the
 * news to the accounts.
 */
#include "server/quiz_survival/quiz_event.h"

#include "platform/device/date_time.h"
#include "server/rooms/computer_players.h"

namespace Local {

FAMILY(QuizEvent)

namespace {
constexpr uint8_t STATE_NEWS = 3, LUCKY_NUMBER = 13;
constexpr uint32_t BEAT = 0, GOLD = 109;
constexpr QuizEvent::Pot POTS[] = {{GOLD, 3000}, {BEAT, 250'000}};
constexpr int LUCKY_NUMBERS = 9;
constexpr uint32_t OLD_THEATRE = 4;
}  // namespace

QuizEvent::QuizEvent(GameWorld& world) : Family(world) {
    On(438, LUCKY_NUMBER, Call(&QuizEvent::NoteLuckyNumber));
}

void QuizEvent::OnStart() {
    world.Get<Rooms>().OnListing.push_back([this](GameAccount& account) {
        if (m_state != State::None) world.Tell(account, 439, News());
    });
}

// ---- Its course

void QuizEvent::Plan(double opensIn, double startsIn) {
    // The start and the pot are set before SetState, because the news that it sends contains both.
    m_start = world.Now() + TimeSpan::FromSeconds(startsIn).Ticks;
    m_pot = AnyOf(world, POTS);
    m_crowd = 0;
    SetState(State::Announced);
    After(opensIn, [this] { Open(); });
    After(startsIn, [this] { Start(); });
}

// Its tile names the minute, so it begins with one.
void QuizEvent::KeepComing() {
    constexpr double OPEN_FOR = 120, PAUSE = 60;
    m_keepsComing = true;
    DateTime earliest = DateTime::FromTicks(world.Now()) + TimeSpan::FromSeconds(OPEN_FOR + PAUSE);
    // At 12:00:20 the earliest start is 12:03:20, so 40 seconds are added: it opens at 12:02:00
    // and starts at 12:04:00. An earliest start in second 0 gets a full 60 more.
    double toTheMinute = 60 - earliest.Second();
    Plan(PAUSE + toTheMinute, OPEN_FOR + PAUSE + toTheMinute);
}

void QuizEvent::Open() {
    for (const GameServerInfo& server : world.Servers)
        world.Get<Rooms>()
            .OpenAt(server.number, ROOM, {.name = "The big quiz", .mode = MODE, .stage = OLD_THEATRE})
            .isKeptOpen = true;
    SetState(State::Open);
    Gather();
}

void QuizEvent::Gather() {
    constexpr double ROUND = 4;
    // Ends the chain of timers: the round that is still pending when Start changes the state stops
    // here.
    if (m_state != State::Open) return;
    m_crowd += 3 + int(world.Dice() % 9);
    TellAll();
    After(ROUND, [this] { Gather(); });
}

void QuizEvent::Start() {
    SetState(State::Playing);
    for (Room* room : OwnRooms())
        if (room->HasPeople()) room->Start(0);  // who still loads asks for the questions later
    WaitForEnd();
}

void QuizEvent::WaitForEnd() {
    constexpr double LOOK_AGAIN = 2;
    // Also true where there are no rooms at all, so the event can't hang in Playing.
    if (std::ranges::none_of(OwnRooms(), [](const Room* room) { return room->game != nullptr; })) return End();
    After(LOOK_AGAIN, [this] { WaitForEnd(); });
}

// Its rooms close as the last players leave them.
void QuizEvent::End() {
    // OwnRooms returns a list of its own, so closing a room doesn't disturb this loop.
    for (Room* room : OwnRooms()) {
        room->isKeptOpen = false;
        if (!room->HasPeople()) world.Get<Rooms>().Close(*room);
    }
    SetState(State::Over);
    if (m_keepsComing) After(10, [this] { KeepComing(); });
}

std::vector<Room*> QuizEvent::OwnRooms() const {
    std::vector<Room*> own;
    for (const GameServerInfo& server : world.Servers)
        if (Room* room = world.Get<Rooms>().Find(server.number, ROOM)) own.push_back(room);
    return own;
}

// ---- Telling

BodyWriter QuizEvent::News() const {
    int users = m_crowd;
    for (const Room* room : OwnRooms()) users += int(room->members.size());
    std::string start = DateTime::FromTicks(m_start).ToString("yyyy/MM/dd-HH:mm:ss.fff");
    BodyWriter news = BodyWriter().U8(STATE_NEWS).U8(uint8_t(m_state)).Text(start, 60);
    // The last number is the share if all of them won: 3000 for 60 users is 50. With nobody there
    // it divides by 1.
    return news.U32(users).U32(m_pot.currency).U32(m_pot.amount).U32(m_pot.amount / std::max(users, 1));
}

void QuizEvent::SetState(State state) {
    m_state = state;
    TellAll();
}

void QuizEvent::TellAll() const {
    BodyWriter news = News();
    for (const auto& account : world.Accounts) world.Tell(*account, 439, news);
}

void QuizEvent::NoteLuckyNumber(Request& request) {
    uint8_t number = request.U8();
    Room* room = world.Get<Rooms>().RoomOf(request.account);
    bool isTaken = room && room->number == ROOM && number >= 1 && number <= LUCKY_NUMBERS;
    request.Answer(BodyWriter().U8(isTaken ? DONE : REFUSED).U8(number));
}

}  // namespace Local
