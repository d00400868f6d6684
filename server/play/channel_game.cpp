#include "server/play/channel_game.h"

#include "platform/device/date_time.h"
#include "server/link/server_loop.h"
#include "server/rooms/rooms.h"

namespace Local {

namespace {
// A client reports no sooner, unless it is alone: spectators report nothing, and have this long to load.
constexpr double LOADING_GRACE = 10;
constexpr double LONGEST_LOADING = 45;
constexpr double START_AHEAD = 2.5;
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

void ChannelGame::After(double seconds, std::function<void()> task) {
    ServerLoop::After(seconds, m_life, [this, task] {
        if (m_phase != Phase::Over && room.game.get() == this) task();
    });
}

void ChannelGame::OnLoaded(const Member& member) {
    m_loaded.insert(member.Uid());
    StartIfAllAreLoaded();
}

void ChannelGame::StartIfAllAreLoaded() {
    bool isWatched = room.Count(Role::Player) < int(room.members.size());
    if (std::ranges::includes(m_loaded, m_people) && (m_isGraceOver || !isWatched)) NameStart();
}

void ChannelGame::NameStart() {
    if (m_phase != Phase::Loading) return;
    m_phase = Phase::Running;
    DateTime start = DateTime::FromTicks(room.world.Now()) + TimeSpan::FromSeconds(START_AHEAD);
    room.TellAll(356, BodyWriter().Text(start.ToString("yyyy/MM/dd-HH:mm:ss:fff"), 60));
    OnStartNamed(START_AHEAD);
}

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
    TellResult();
    room.TellAll(325);
    room.EndGame();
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
               if (member.role == Role::Player)
                   game.OnMessage(member, subType, request);
               else
                   game.OnSpectatorMessage(member, subType);
           }));
        On(357, InRoom(&GameChannels::ShareSeed));
    }

private:
    // What comes after the game, or from one who doesn't play it, is dropped.
    using Handle = void (*)(ChannelGame&, Member&, Request&);
    Handler FromMember(Handle handle, bool mustPlay = false) {
        return [=, this](Request& request) {
            Room* room = world.Get<Rooms>().RoomOf(request.account);
            auto game = room ? std::dynamic_pointer_cast<ChannelGame>(room->game) : nullptr;
            Member* member = game ? room->Find(request.account.uid) : nullptr;
            if (member && (!mustPlay || member->role == Role::Player)) handle(*game, *member, request);
            request.SkipRest();
        };
    }
    Handler FromPlayer(Handle handle) { return FromMember(handle, true); }

    void ShareSeed(Request& request, Room& room, Member& member) {
        uint32_t seed = request.U32();
        if (room.IsMaster(member)) room.TellAll(358, BodyWriter().U32(seed));
    }
};
FAMILY(GameChannels)

}  // namespace Local
