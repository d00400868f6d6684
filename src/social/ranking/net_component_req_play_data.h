#pragma once
#include "net/request/event_component.h"

enum class GAMEMODE : int;
struct PlayData;

// Fetches the top record of a song, or the player's own.
class NetComponent_ReqPlayData : public EventComponent {
public:
    // Fills the record, which says by its Mode, MusicID and IsTopRecord what is wanted. Unless the server has one, it
    // stays not available.
    Reply Fetch(std::shared_ptr<PlayData> record);
};
