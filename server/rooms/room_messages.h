#pragma once
#include "server/rooms/room.h"

// The records that the rooms' messages carry.
namespace Local {

enum class SlotCommand : uint8_t { Close = 1, Open, Kick, HandOver };
// The kinds of the emotes' messages.
namespace Gesture {
constexpr uint8_t EMOTE = 1, PROPOSAL = 2, PROPOSAL_ANSWER = 3, GROUP_EMOTE = 4, RIDE_OFFER = 5, RIDE_ANSWER = 6,
                  MOUNT = 7, DISMOUNT = 8, DROP_OFF = 9, WHO_RIDES = 10, ACTION = 11;
}

BodyWriter DescribeForList(Room& room);
BodyWriter DescribeOptions(Room& room);
BodyWriter DescribeMember(Room& room, const Member& member);
// The body, five parts and the set, -1 for none; then the accessories after their count.
BodyWriter DescribeLook(GameWorld& world, GameAccount& account);
std::string LookText(GameWorld& world, GameAccount& account);  // the same as the text that clients read and write
BodyWriter DescribeWhereabouts(const Member& member);

RoomOptions ReadOptions(BodyReader& body);

}  // namespace Local
