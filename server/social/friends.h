#pragma once
#include "server/world/family.h"

namespace Local {

struct OwnedThing;

// Of one player, by the others' UIDs. Who asks somebody has them as a friend at once, and stands in their requests.
struct Relations {
    static constexpr const char* NAME = "relations";
    std::vector<uint32_t> friends, requests, blocks;
    KEPT(friends, requests, blocks)
};

class Friends : public Family {
public:
    explicit Friends(GameWorld& world);
    void OnStart() override;
    void OnEnter(GameAccount& account) override;
    void OnLeave(GameAccount& account) override;

    bool Ask(GameAccount& asker, GameAccount& asked);  // false when there is no asking them
    bool Accept(GameAccount& asked, GameAccount& asker);
    void Part(GameAccount& one, GameAccount& other);
    void TellPresence(GameAccount& account, bool isOnline);  // to all who have them as a friend
    bool IsOnline(const GameAccount& account) const;
    void SetOnline(GameAccount& computer, bool isOnline);  // they always are, unless somebody says otherwise
    // Computer players come and go, and ask people for their friendship. Only when it is asked for.
    void KeepMeeting();

private:
    void Surprise(GameAccount& person);
    void TellIfOnline(GameAccount& listener, const GameAccount& other);
    void ListFriends(Request& request);
    void ListBlocks(Request& request);
    void Block(Request& request);
    void Unblock(Request& request);
    void AskByName(Request& request);
    void AcceptByUid(Request& request);
    void PartByUid(Request& request);
    void PartFromAll(Request& request, OwnedThing* eraser);

    std::set<uint32_t> m_offlineComputers;
};

}  // namespace Local
