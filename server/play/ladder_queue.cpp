#include "server/play/song_sheet.h"
#include "server/rooms/badges.h"
#include "server/rooms/computer_players.h"

namespace Local {

// Pairs those who want a ranking match in the same style. For who stays alone, a computer player opens a room.
class LadderQueue : public Family {
public:
    explicit LadderQueue(GameWorld& world) : Family(world) {
        On(402, REGISTER, Call(&LadderQueue::Register));
        On(402, INVITE, Call(&LadderQueue::Invite));
        On(402, CANCEL, Call(&LadderQueue::Cancel));
        On(402, HOURS, [](Request& request) {
            constexpr uint8_t EITHER_STYLE = 3;
            constexpr uint32_t HIGHEST_RANK = 10;
            request.Answer(BodyWriter().U8(EITHER_STYLE).U32(0).U32(24).U32(HIGHEST_RANK));
        });
    }

    void OnLeave(GameAccount& account) override {
        m_waiting.erase(account.uid);
        m_guests.erase(account.uid);
    }

private:
    static constexpr uint8_t REGISTER = 1, MATCHED = 2, INVITE = 3, CANCEL = 5, HOURS = 8;
    static constexpr uint32_t BUBBLE_DUEL = 5, CLASSIC_DUEL = 13;
    static constexpr double SEARCH_SECONDS = 5, WAIT_FOR_GUEST = 30;

    struct Wish {
        uint32_t mode;
        int ticket;
    };

    void Register(Request& request) {
        uint32_t mode = request.U32(), uid = request.account.uid;
        if (mode != BUBBLE_DUEL && mode != CLASSIC_DUEL) return request.Refuse();
        m_waiting[uid] = {mode, ++m_tickets};
        request.Done();
        After(SEARCH_SECONDS, [this, uid, ticket = m_tickets] {
            if (m_waiting.contains(uid) && m_waiting.at(uid).ticket == ticket) FindOpponent(*world.FindByUid(uid));
        });
    }

    void Cancel(Request& request) {
        OnLeave(request.account);
        request.Done();
    }

    void FindOpponent(GameAccount& player) {
        uint32_t mode = m_waiting.extract(player.uid).mapped().mode;
        if (!world.SessionOf(player) || world.Get<Rooms>().RoomOf(player)) return;
        auto other = std::ranges::find(m_waiting, mode, [](const auto& entry) { return entry.second.mode; });
        if (other == m_waiting.end()) return OpenComputersRoom(player, mode);
        uint32_t guest = m_guests[player.uid] = m_waiting.extract(other).key();
        TellPair(player, *world.FindByUid(guest), DrawSong(mode));
    }

    void OpenComputersRoom(GameAccount& guest, uint32_t mode) {
        uint32_t server = world.Get<Rooms>().ServerOf(*world.SessionOf(guest));
        RoomOptions options{.isSecret = true, .password = std::to_string(1111 + world.Dice() % 8889), .mode = mode};
        options.song = DrawSong(mode);
        Room& room = world.Get<ComputerPlayers>().OpenRoom(server, options, 1);
        room.isComputersOwn = false;
        GameAccount& master = room.members.front().account;
        TellPair(master, guest, options.song);
        TellInvitation(room, guest);
        After(WAIT_FOR_GUEST, [this, &master, mode] {
            Room* room = world.Get<Rooms>().RoomOf(master);
            if (room && room->options.mode == mode && !room->HasPeople()) world.Get<Rooms>().Close(*room);
        });
    }

    uint32_t DrawSong(uint32_t mode) {
        Style style = mode == CLASSIC_DUEL ? Style::Classic : Style::Bubble;
        uint32_t last = 1;
        while (!SongSheet(world.Tables, style, last + 1).judgeTimes.empty()) ++last;
        return 1 + world.Dice() % last;
    }

    void TellPair(GameAccount& master, GameAccount& guest, uint32_t song) {
        BodyWriter notice = BodyWriter().U8(MATCHED).U32(master.uid).U32(0).U32(song).U8(2);
        for (GameAccount* player : {&master, &guest}) {
            notice.U32(player->uid).U32(world.Of<Badges>(*player).ladderGrade);
            notice.U32(world.Of<Career>(*player).ladderPoints).U8(player->gender).Text(player->name, 60);
        }
        for (GameAccount* player : {&master, &guest}) world.Tell(*player, 403, notice);
    }

    // Whatever the request says, it invites the master's own guest into the master's own room.
    void Invite(Request& request) {
        request.SkipRest();
        auto guest = m_guests.extract(request.account.uid);
        Room* room = world.Get<Rooms>().RoomOf(request.account);
        if (guest && room) TellInvitation(*room, *world.FindByUid(guest.mapped()));
    }

    void TellInvitation(const Room& room, const GameAccount& guest) {
        BodyWriter notice = BodyWriter().U8(INVITE).U32(room.masterUid).U32(guest.uid);
        world.Tell(guest, 403, notice.U32(room.server).U32(room.number).Text(room.options.password, 20));
    }

    std::map<uint32_t, Wish> m_waiting;
    std::map<uint32_t, uint32_t> m_guests;  // by their masters, until they are invited
    int m_tickets = 0;
};
FAMILY(LadderQueue)

}  // namespace Local
