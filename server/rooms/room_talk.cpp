/*
 * Carries chat, moves, gestures, costume words and notices from one member to the others. RoomTalk
 * reads a request and either calls a method of Room, which builds the message, or sends it on
 * directly. News for everybody goes through TellAll, and what concerns one person goes through
 * TellUid. Two things outlast their message: a member's whereabouts and the titles in the badges,
 * since those who come later must be told of them.
 */
#include "server/rooms/badges.h"
#include "server/rooms/room_messages.h"
#include "server/rooms/rooms.h"

namespace Local {

// Name and uid come from the account and not from the request, for rooms and lobbies alike.
static BodyWriter ChatLine(const GameAccount& speaker, const std::string& text) {
    return BodyWriter().U32(speaker.uid).Text(speaker.name, 60).CountedText(text);
}

// A uid that is not in this room is passed over, so an answer to somebody who has left goes
// nowhere.
void Room::TellUid(uint32_t uid, uint16_t type, const BodyWriter& body) {
    if (const Member* member = Find(uid)) Tell(*member, type, body);
}

void Room::Say(const Member& member, const std::string& text) const {
    TellAll(334, ChatLine(member.account, text));
}

void Room::Move(Member& member, Whereabouts whereabouts, uint8_t kind) {
    // Stored first, because DescribeWhereabouts reads it from the member, and TellWhereabouts
    // needs it later.
    member.whereabouts = whereabouts;
    TellAll(336, BodyWriter().U8(kind).Raw(DescribeWhereabouts(member)));
}

void Room::TellWhereabouts(const Member& asker) const {
    constexpr uint8_t EVERYBODY = 3;
    // Gathered apart, as the count must stand before the records. With three members of whom one
    // has no whereabouts, an asker who has some gets a count of 1.
    BodyWriter records;
    uint8_t count = 0;
    for (const Member& member : members)
        if (member.whereabouts && &member != &asker) records.Raw(DescribeWhereabouts(member)), ++count;
    if (count > 0) Tell(asker, 336, BodyWriter().U8(EVERYBODY).U8(count).Raw(records));
}

void Room::Emote(const Member& member, uint32_t emote, uint32_t targetUid) const {
    TellAll(368, BodyWriter().U8(Gesture::EMOTE).U32(emote).U32(member.Uid()).U32(targetUid));
}

// The room doesn't remember a proposal: the answer brings the emote and the proposer's uid along
// again.
void Room::Propose(const Member& member, uint32_t emote, uint32_t toUid) {
    TellUid(toUid, 368, BodyWriter().U8(Gesture::PROPOSAL).U32(emote).U32(member.Uid()));
}

void Room::AnswerProposal(const Member& member, uint32_t emote, uint32_t proposerUid, bool isYes) {
    TellUid(proposerUid, 368, BodyWriter().U8(Gesture::PROPOSAL_ANSWER).U32(emote).U32(member.Uid()).U8(isYes ? 1 : 2));
}

void Room::OfferRide(const Member& member, uint32_t toUid) {
    TellUid(toUid, 368, BodyWriter().U8(Gesture::RIDE_OFFER).U32(member.Uid()));
}

void Room::AnswerRide(const Member& member, uint32_t riderUid, bool isYes) {
    TellUid(riderUid, 368, BodyWriter().U8(Gesture::RIDE_ANSWER).U32(member.Uid()).U8(isYes ? 1 : 2));
}

// Passes on what the members of a room say and do, always under the sender's own name.
class RoomTalk : public RoomFamily {
public:
    explicit RoomTalk(GameWorld& world) : RoomFamily(world) {
        On(333, Call(&RoomTalk::PassOnChat));
        On(335, InRoom(&RoomTalk::PassOnMove));
        On(367, InRoom(&RoomTalk::PassOnGesture));
        On(417, InRoom(&RoomTalk::PassOnNotice));
        On(444, 19, InRoom(&RoomTalk::PassOnCostume));
    }

private:
    void PassOnChat(Request& request) {
        Rooms& rooms = world.Get<Rooms>();
        // The text is still unread here, so it has to be skipped.
        if (world.Rules.IsChatBanned()) return request.SkipRest();
        BodyWriter line = ChatLine(request.account, request.CountedText());
        if (Room* room = rooms.RoomOf(request.account)) return room->TellAll(334, line);
        // Outside a room the line goes to the lobby of the server that the speaker's session
        // belongs to.
        for (GameAccount* listener : rooms.InLobby(rooms.ServerOf(request.session))) world.Tell(*listener, 334, line);
    }

    void PassOnMove(Request& request, Room& room, Member& member) {
        uint8_t kind = request.U8();
        // Braces fix the order of the reads: place, direction, then time. They come before the
        // checks, so a move that is dropped has been read in full.
        Whereabouts whereabouts{{request.F32(), request.F32()}, {request.F32(), request.F32()}, request.I64()};
        if (member.role != Role::Player || (kind != Room::WALKS && kind != Room::IS_PLACED)) return;
        room.Move(member, whereabouts, kind);
        // Somebody who has just been placed gets the places of the others in return; a walk brings
        // none.
        if (kind == Room::IS_PLACED) room.TellWhereabouts(member);
    }

    void PassOnGesture(Request& request, Room& room, Member& member) {
        using namespace Gesture;
        uint8_t kind = request.U8();
        BodyWriter news = BodyWriter().U8(kind);
        // This kind has no further fields, so it must be dealt with before the next read.
        if (kind == WHO_RIDES) return room.TellAll(368, news.U32(member.Uid()), &member);
        uint32_t first = request.U32();
        switch (kind) {
            case EMOTE:
                return room.Emote(member, first, request.U32());
            case PROPOSAL:
                return room.Propose(member, first, request.U32());
            case PROPOSAL_ANSWER: {
                // Read in a statement of its own, because C++ doesn't fix the order in which a
                // call's arguments are evaluated, and the uid comes before the yes.
                uint32_t proposer = request.U32();
                return room.AnswerProposal(member, first, proposer, request.U8() == 1);
            }
            case GROUP_EMOTE:
                return room.TellAll(368, news.U32(first).Raw(request.Raw(request.Left())));
            case RIDE_OFFER:
                return room.OfferRide(member, first);
            case RIDE_ANSWER:
                return room.AnswerRide(member, first, request.U8() == 1);
            case MOUNT:
                // Members can mount only for themselves; another's uid here drops the request.
                if (first != member.Uid()) return request.SkipRest();
                return room.TellAll(368, news.U32(first).U32(request.U32()).U8(request.U8()));
            case DISMOUNT:
                return room.TellAll(368, news.U32(first).U32(member.Uid()).U8(request.U8()));
            case DROP_OFF:
                // The sender's uid stands first here and second in DISMOUNT.
                return room.TellAll(368, news.U32(member.Uid()).U32(first).U8(request.U8()));
            case ACTION:
                return room.TellAll(368, news.U32(member.Uid()).U32(first));
        }
    }

    // Who says a word of a costume event changes for everybody.
    void PassOnCostume(Request& request, Room& room, Member& member) {
        room.TellAll(445, BodyWriter().U8(19).U32(member.Uid()).U32(request.U32()));
    }

    void PassOnNotice(Request& request, Room& room, Member& member) {
        constexpr uint8_t NEW_TITLES = 3;
        std::span<const uint8_t> notice = request.Raw(request.Left());
        // A second reader looks into the same bytes, so the notice still goes out whole below.
        if (BodyReader read(notice); read.U8() == NEW_TITLES) {
            Badges& badges = request.Own<Badges>();
            // Kept in the badges, from which DescribeMember tells them to others later.
            for (uint32_t* title : {&badges.title1, &badges.title2, &badges.title3}) *title = read.U32();
        }
        room.TellAll(418, BodyWriter().U32(member.Uid()).Raw(notice));
    }
};
FAMILY(RoomTalk)

}  // namespace Local
