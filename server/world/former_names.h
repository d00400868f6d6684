#pragma once
#include "platform/device/culture.h"
#include "server/world/game_world.h"

namespace Local {

// The names that players have given up. Nobody else gets one: friends still write there, and send presents.
struct FormerNames {
    struct Owner {
        uint32_t uid = 0;
        std::string identity;  // by which somebody who withdrew comes back
        KEPT(uid, identity)
    };
    static constexpr const char* NAME = "formerNames";
    std::map<std::string, Owner> owners;  // by the names in small letters
    KEPT(owners)

    void Note(const GameAccount& account) {
        for (auto& [name, owner] : owners)
            if (owner.uid == account.uid) owner.identity = account.identity;  // a guest may have signed in since
        owners[Culture::ToLower(account.name)] = {account.uid, account.identity};
    }
    uint32_t OwnerOf(const std::string& name) const {
        auto known = owners.find(Culture::ToLower(name));
        return known == owners.end() ? 0 : known->second.uid;
    }
    bool MayTake(const GameAccount& account, const std::string& name) const {
        auto known = owners.find(Culture::ToLower(name));
        return known == owners.end() || known->second.uid == account.uid || known->second.identity == account.identity;
    }
};

}  // namespace Local
