#pragma once

#include "support/game_server.h"

// One thing that a player owns. Kinds are those of the protocol: 1 parts, 7 accessories, 8 general items, 9 sets,
// 51 materials, 52 blueprints.
struct OwnedThing {
    uint8_t kind = 0;
    uint32_t slot = 0;
    uint32_t id = 0;
    uint64_t uid = 0;
    bool isUsed = false;
    uint8_t period = 1;  // 0 for everyone's own, 1 unlimited, 2 until a date
    std::string until;
    uint32_t count = 1;
};

struct OwnedBook {
    uint32_t id = 0;
    uint64_t uid = 0;
    bool isEquipped = false;
    uint8_t state = 1;                    // 3 complete
    std::map<uint32_t, uint32_t> counts;  // by quest
};

struct OwnedQuest {
    uint32_t id = 0;
    uint32_t count = 0;
    bool isComplete = false;
};

struct Belongings {
    uint32_t cash = 0, beat = 3000, gold = 0, luckyCoins = 0;
    std::vector<OwnedThing> things;
    std::vector<OwnedBook> books;
    std::map<uint32_t, OwnedQuest> quests;                                                    // by slot
    std::map<uint32_t, std::pair<std::string, std::vector<OwnedThing>>> warehouses{{1, {}}};  // by index

    OwnedThing& Add(uint8_t kind, uint32_t id, uint32_t count = 1);  // into the first free slot of its kind
    OwnedThing* Find(uint8_t kind, uint32_t id);
};

// The part of a game server that keeps what players own: it answers for their data, uses items, and keeps quest books,
// warehouses and quests. It shares nothing with the client.
//
//     GameWorld world;
//     ItemServer items(world);
//
// A new player gets what the sheets in `tables` give to everyone. Like the world, it lives on the server thread.
class ItemServer {
public:
    explicit ItemServer(GameWorld& world, const std::string& tables = "content/tables");
    ~ItemServer();
    ItemServer(const ItemServer&) = delete;

    Belongings& Of(const GameAccount& account);
    int Refusals = 0;                                        // so many of the next requests for player data fail
    std::map<uint32_t, std::pair<uint8_t, uint32_t>> Boxes;  // the prize of each random box: its kind and id

private:
    using Answer = void (ItemServer::*)(ServerSession&, GameAccount&, Belongings&, BodyReader&);
    void On(uint16_t type, Answer answer);
    void LoadStartingParts(const std::string& tables);
    Belongings MakeStart(const GameAccount& account) const;

    void PlayerData(ServerSession& session, GameAccount& account, Belongings& own, BodyReader& body);
    void UseItem(ServerSession& session, GameAccount& account, Belongings& own, BodyReader& body);
    void QuestBook(ServerSession& session, GameAccount& account, Belongings& own, BodyReader& body);
    void Warehouse(ServerSession& session, GameAccount& account, Belongings& own, BodyReader& body);
    void Quest(ServerSession& session, GameAccount& account, Belongings& own, BodyReader& body);
    void Notify(ServerSession& session, GameAccount& account, Belongings& own, BodyReader& body);
    void Invite(ServerSession& session, GameAccount& account, Belongings& own, BodyReader& body);

    struct StartingPart {
        uint32_t id;
        std::string figure;
    };
    GameWorld& m_world;
    std::vector<StartingPart> m_start;
    std::map<uint32_t, Belongings> m_belongings;  // by the player's uid
};
