#pragma once
#include "server/world/game_world.h"

namespace Local {

// Guests who have linked their accounts. A device that never heard the answer goes on signing in as the guest. Once it
// has heard it, or somebody has signed in by the new account, the identifier is free for a new guest.
struct LinkedGuests {
    static constexpr const char* NAME = "linkedGuests";
    std::map<std::string, uint32_t> uids;  // by the guests' identifiers
    KEPT(uids)

    uint32_t Of(const std::string& guest) const {
        auto known = uids.find(guest);
        return known == uids.end() ? 0 : known->second;
    }
    void Free(uint32_t uid) {
        std::erase_if(uids, [uid](const auto& known) { return known.second == uid; });
    }
};

}  // namespace Local
