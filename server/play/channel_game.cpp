#include "server/play/channel_game.h"

#include "platform/device/date_time.h"
#include "server/link/server_loop.h"
#include "server/play/career.h"
#include "server/rooms/rooms.h"

namespace Local {

namespace {
// A client reports no sooner, unless it is alone: spectators report nothing, and have this long to load.
constexpr double LOADING_GRACE = 10;
constexpr double LONGEST_LOADING = 180;
}  // namespace

ChannelGame::ChannelGame(Room& room) : room(room), m_mode(uint16_t(room.options.mode)) {
    for (const Member* player : room.Players())
        if (!player->IsComputer()) m_people.insert(player->Uid());
    After(LOADING_GRACE, [this] {
        m_isGraceOver = true;
        StartIfAllAreLoaded();
    });
    After(LONGEST_LOADING, [this] { NameStart(); });
}

// ---- The start

void ChannelGame::OnLoaded(const Member& member) {
    m_loaded.insert(member.Uid());
    StartIfAllAreLoaded();
}

void ChannelGame::StartIfAllAreLoaded() {
    bool isWatched = room.Count(Role::Player) < int(room.members.size());
    if (std::ranges::includes(m_loaded, m_people) && (m_isGraceOver || !isWatched)) NameStart();
}

bool ChannelGame::IsStillLoading(const Member& player) const {
    return m_people.contains(player.Uid()) && !m_loaded.contains(player.Uid());
}

void ChannelGame::NameStart() {
    if (m_phase != Phase::Loading) return;
    m_phase = Phase::Running;
    DateTime start = DateTime::FromTicks(room.world.Now()) + TimeSpan::FromSeconds(pace.startAhead);
    room.TellAll(356, BodyWriter().Text(start.ToString("yyyy/MM/dd-HH:mm:ss:fff"), 60));
    OnStartNamed();
}

void ChannelGame::DrawSeed() {
    uint32_t seed = room.world.Dice() % 50'000;
    if (!room.world.Habits.tellsSeedOnce) return RepeatSeed(seed);
    // The clients propose one, and a master that has none needs help.
    if (room.Find(room.masterUid)->IsComputer()) After(1, [this, seed] { TellSeedOnce(seed); });
}

void ChannelGame::OnSeed(const Member&, uint32_t seed) {
    if (room.world.Habits.tellsSeedOnce) TellSeedOnce(seed);
}

void ChannelGame::TellSeedOnce(uint32_t seed) {
    if (!std::exchange(m_hasSeed, true)) TellSeed(seed);
}

// A client that is still building its scene hears nothing, and asks for nothing either.
void ChannelGame::RepeatSeed(uint32_t seed) {
    After(1, [this, seed] {
        if (m_phase != Phase::Loading) return;
        TellSeed(seed);
        RepeatSeed(seed);
    });
}

double ChannelGame::PatienceAtEnd() const {
    constexpr double ENDLESS = 180;
    return room.world.Habits.waitsAtTheEnd ? ENDLESS : pace.patienceAtEnd;
}

// ---- Who sleeps

void ChannelGame::OnSignOfLife() {
    m_lastSign = room.world.Now();
    m_areAsleep = false;
}

void ChannelGame::NoticeSleepers(double secondsOfSilence) {
    bool isWatched = std::ranges::any_of(
        room.members, [](const Member& member) { return !member.IsComputer() && member.role != Role::Player; });
    TimeSpan silence = DateTime::FromTicks(room.world.Now()) - DateTime::FromTicks(m_lastSign);
    bool isWaitedFor = room.world.Habits.waitsAtTheEnd;
    m_areAsleep |= isWatched && !isWaitedFor && silence.TotalSeconds() > secondsOfSilence;
}

// ---- The end

void ChannelGame::OnStop(const Member& member) {
    if (m_stopped.insert(member.Uid()).second) room.TellAll(324, BodyWriter().U32(member.Uid()));
    FinishIfAllHaveStopped();
}

// The room is in the middle of letting the member go, so the game looks at it afterwards.
void ChannelGame::OnLeave(Member& member) {
    m_people.erase(member.Uid());
    After(0, [this] {
        StartIfAllAreLoaded();
        FinishIfAllHaveStopped();
    });
}

// Computer players dance on for those who watch.
void ChannelGame::FinishIfAllHaveStopped() {
    bool isAnybodyLeft = room.Count(Role::Player) > 0;
    if (!isAnybodyLeft || (HasPeoplePlaying() && std::ranges::includes(m_stopped, m_people))) Finish();
}

void ChannelGame::Finish() {
    if (std::exchange(m_phase, Phase::Over) == Phase::Over) return;
    for (const Member* player : room.Players())
        if (!player->IsComputer()) room.world.Of<Career>(player->account).CountGame(room.world, Mode());
    TellResult();
    room.TellAll(325);
    room.EndGame();
}

void ChannelGame::FinishWithoutPeople(double secondsOfOutcome) {
    if (!HasPeoplePlaying()) After(secondsOfOutcome, [this] { Finish(); });
}

// ---- Telling

void ChannelGame::Tell(uint8_t subType, const BodyWriter& body) const {
    room.TellAll(346, BodyWriter().U16(Mode()).U8(subType).Raw(body));
}

void ChannelGame::TellOnly(const Member& member, uint8_t subType, const BodyWriter& body) const {
    room.Tell(member, 346, BodyWriter().U16(Mode()).U8(subType).Raw(body));
}

void ChannelGame::TellSeed(uint32_t seed) const {
    room.TellAll(358, BodyWriter().U32(seed));
}

void ChannelGame::SendResult(const std::vector<BodyWriter>& rows, const BodyWriter& head) const {
    BodyWriter notice = BodyWriter().U16(Mode()).Raw(head).U8(uint8_t(rows.size()));
    for (const BodyWriter& row : rows) notice.Raw(row);
    room.TellAll(347, notice);
}

// ---- By the clock

void ChannelGame::After(double seconds, std::function<void()> task) {
    ServerLoop::After(seconds, m_life, [this, task] {
        if (m_phase != Phase::Over && room.game.get() == this) task();
    });
}

void ChannelGame::LetComputersAct(double earliest, double latest, const std::function<void(Member&)>& deed) {
    for (const Member* player : room.Players()) {
        if (!player->IsComputer()) continue;
        double share = double(room.world.Dice() % 1000) / 999;
        After(earliest + share * (latest - earliest), [this, deed, uid = player->Uid()] {
            if (Member* computer = room.Find(uid)) deed(*computer);
        });
    }
}

// Brings the requests of a running game to it.
class GameChannels : public RoomFamily {
public:
    explicit GameChannels(GameWorld& world) : RoomFamily(world) {
        On(355, FromPlayer([](ChannelGame& game, Member& member, Request&) { game.OnLoaded(member); }));
        On(323, FromPlayer([](ChannelGame& game, Member& member, Request&) { game.OnStop(member); }));
        On(396, 3, FromPlayer([](ChannelGame& game, Member& member, Request&) { game.OnLuckyCoin(member); }));
        On(345, FromMember([](ChannelGame& game, Member& member, Request& request) {
               if (request.U16() != game.Mode()) return;
               uint8_t subType = request.U8();
               if (game.Hears(member))
                   game.OnMessage(member, subType, request);
               else
                   game.OnSpectatorMessage(member, subType);
           }));
        On(357,
           FromMember([](ChannelGame& game, Member& member, Request& request) { game.OnSeed(member, request.U32()); }));
    }

private:
    // What comes after the game, or from one who doesn't play it, is dropped.
    using Handle = void (*)(ChannelGame&, Member&, Request&);
    Handler FromMember(Handle handle, bool mustPlay = false) {
        return [=, this](Request& request) {
            Room* room = world.Get<Rooms>().RoomOf(request.account);
            auto game = room ? std::dynamic_pointer_cast<ChannelGame>(room->game) : nullptr;
            Member* member = game ? room->Find(request.account.uid) : nullptr;
            if (member && member->role == Role::Player) game->OnSignOfLife();
            if (member && (!mustPlay || member->role == Role::Player)) handle(*game, *member, request);
            request.SkipRest();
        };
    }
    Handler FromPlayer(Handle handle) { return FromMember(handle, true); }
};
FAMILY(GameChannels)

}  // namespace Local
