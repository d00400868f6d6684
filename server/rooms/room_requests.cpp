/*
 * Handles what members ask about readiness, starting, options, slots, teams, roles and seats. A
 * handler reads its fields, checks them against the room's state, the member's role and who is
 * master, and leaves the change and its news to an operation of Room. A wish that fails is
 * answered with a refusal, with the state that holds, or not at all, depending on the request. On
 * the way the handlers note in the member how far its client has come with building the room.
 */
#include "server/items/belongings.h"
#include "server/rooms/punching.h"
#include "server/rooms/room_messages.h"
#include "server/rooms/rooms.h"

namespace Local {

// What members ask of their room, and whether they may.
class RoomRequests : public RoomFamily {
public:
    explicit RoomRequests(GameWorld& world) : RoomFamily(world) {
        On(318, InRoom(&RoomRequests::GetReady));
        On(320, InRoom(&RoomRequests::Start));
        On(332, InRoom(&RoomRequests::ListMembers));
        On(337, 1, InRoom(&RoomRequests::ChangeOptions));
        On(337, 2, InRoom(&RoomRequests::TellOptions));
        On(339, InRoom(&RoomRequests::CommandSlot));
        On(363, InRoom(&RoomRequests::ChooseTeam));
        On(398, InRoom(&RoomRequests::NoteDownload));
        On(408, InRoom(&RoomRequests::ChangeRole));
        On(432, InRoom(&RoomRequests::TakeSeat));
        // Until a family of games knows better: no song has a record.
        OnOtherKinds(381, [](Request& request) { request.SkipRest(), request.Refuse(); });
        for (uint16_t type : {320, 408}) MayRefuse(type);
    }

private:
    static bool IsWaiting(const Room& room) { return room.state == Room::State::Waiting; }

    void GetReady(Request& request, Room& room, Member& member) {
        bool isReady = request.U8() == 1;
        // Set before the checks: even a wish that is turned down shows that the client has built
        // the room.
        member.hasArrived = true;
        bool isAlone = room.Rules().mostPlayers == 1;
        // A master starts the game instead of getting ready, except in a mode for one player.
        bool mayChange = IsWaiting(room) && member.role == Role::Player && (isAlone || !room.IsMaster(member));
        if (!mayChange && world.Habits.refusesInSilence) return;
        room.SetReady(member, mayChange ? isReady : member.isReady);
    }

    void Start(Request& request, Room& room, Member& member) {
        member.hasArrived = true;
        uint32_t pass = room.Rules().pass;
        bool hasPass = pass == 0 || request.Own<Belongings>().Find(ThingKind::GENERAL, pass);
        if (!room.IsMaster(member) || !hasPass || !room.MayStart()) return request.Refuse();
        // The answer goes first, so that the asker has it before whatever the start sends.
        request.Done();
        room.Start();
    }

    // A client asks when it begins to build the room, and again when it has built it.
    void ListMembers(Request&, Room& room, Member& member) {
        room.TellMembers(member);
        // The first request ends here. Places and pot wait for the second, when the client has a
        // room to show them in.
        if (++member.listsAsked == 1) return room.TellLevels();
        member.hasArrived = true;
        room.TellWhereabouts(member);
        room.TellPot(member);
        // The flag is cleared as it is read, so a third request doesn't run the OnReturn calls
        // again.
        if (!std::exchange(member.comesFromGame, false)) return;
        for (const auto& tell : world.Get<Rooms>().OnReturn) tell(room, member);
    }

    void TellOptions(Request&, Room& room, Member& member) {
        // With no game object there is nothing to report an end, so the first member who asks for
        // the options ends the play. The next one finds the room waiting.
        bool isBackFromNoGame = room.state == Room::State::Playing && !room.game;
        if (isBackFromNoGame) room.EndGame();
        room.Tell(member, 338, DescribeOptions(room));
    }

    void ChangeOptions(Request& request, Room& room, Member& member) {
        RoomOptions wanted = ReadOptions(request);
        std::optional<Prize> stake;
        // The stake is an optional tail: a byte of kind, four of id, and one that is read and
        // dropped.
        if (request.Left() > 0) stake = Prize{request.U8(), request.U32()}, request.U8();
        // MayChoose stands last because it may place a stake, which must not happen for somebody
        // who isn't master or while the room is busy.
        bool isAllowed = room.IsMaster(member) && IsWaiting(room) && MayChoose(room, member, wanted, stake);
        if (isAllowed) return room.SetOptions(std::move(wanted));
        if (!world.Habits.refusesInSilence) room.Tell(member, 338, DescribeOptions(room));
    }

    bool MayChoose(Room& room, Member& master, const RoomOptions& wanted, std::optional<Prize> stake) {
        if (!world.Get<Rooms>().Knows(wanted.mode)) return false;
        // Keeping the present place, or going back to none, needs no item.
        bool isNewPlace = wanted.premium != 0 && wanted.premium != room.options.premium;
        if (isNewPlace && !world.Of<Belongings>(master.account).Find(ThingKind::GENERAL, wanted.premium)) return false;
        if (wanted.mode != Mode::PUNCHING || room.prize) return true;
        return stake && world.Get<Punching>().Stake(room, master.account, *stake, wanted.password);
    }

    void CommandSlot(Request& request, Room& room, Member& member) {
        SlotCommand command{request.U8()};
        Role role{request.U8()};
        int slot = request.U8();
        Member* owner = room.InSlot(role, slot);
        // Any byte can become a Role; SlotCount is 0 for an unknown one, so no slot passes.
        // Masters can't command their own slot.
        bool mayCommand = room.IsMaster(member) && IsWaiting(room) && slot < Room::SlotCount(role) && owner != &member;
        if (mayCommand && !owner && (command == SlotCommand::Close || command == SlotCommand::Open))
            return room.SetClosed(role, slot, command == SlotCommand::Close);
        if (mayCommand && owner && command == SlotCommand::Kick) return room.Kick(*owner);
        if (mayCommand && owner && command == SlotCommand::HandOver && !room.prize) return room.HandOver(*owner);
        request.Answer(BodyWriter().U8(uint8_t(command)).U8(REFUSED).U8(uint8_t(role)).U8(uint8_t(slot)));
    }

    void ChooseTeam(Request& request, Room& room, Member& member) {
        uint8_t team = request.U8();
        const ModeRules& rules = room.Rules();
        // Where teams go by gender, the present team is set again whatever was asked.
        if (IsWaiting(room) && member.role == Role::Player && rules.HasTeam(team))
            room.SetTeam(member, rules.teams == Teams::ByGender ? member.team : team);
    }

    void NoteDownload(Request& request, Room& room, Member& member) { room.SetDownloading(member, request.U8() == 1); }

    void ChangeRole(Request& request, Room& room, Member& member) {
        constexpr uint8_t NO_SLOT = 5;
        Role role{request.U8()};
        if (!IsWaiting(room) || role == member.role) return request.Refuse();
        // SetRole needs a free slot, so this check must come before it.
        if (!room.HasPlaceFor(member.account, role)) return request.Refuse(NO_SLOT);
        request.Done();
        room.SetRole(member, role);
    }

    // Each spectator has the seat of their slot.
    void TakeSeat(Request& request, Room& room, Member& member) {
        uint8_t wish = request.U8(), seat = request.U8();
        bool isOwn = room.options.premium != 0 && member.role == Role::Spectator && seat == member.slot;
        request.Answer(BodyWriter().U8(wish).U8(isOwn ? DONE : REFUSED).U8(seat).U32(member.Uid()));
        if (!isOwn) return;
        member.isSeated = wish == 1;
        // The seats are part of the options' record, where somebody who stood up reads 0.
        room.TellOptions();
    }
};
FAMILY(RoomRequests)

}  // namespace Local
