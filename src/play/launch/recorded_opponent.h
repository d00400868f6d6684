#pragma once

struct HandOver;
struct PlayData;

// Who dances alone may do so against a record of the song.
namespace RecordedOpponent {

// The player's own best until it comes near the top record, and then that one. None when neither is available.
std::shared_ptr<PlayData> CheckShadow(std::shared_ptr<PlayData> topRecord, std::shared_ptr<PlayData> yourRecord);
// Makes its holder a user of the game, beside the player. Gives the slot.
int Join(HandOver& game, const PlayData& record, uint32_t playerUid);

}  // namespace RecordedOpponent
