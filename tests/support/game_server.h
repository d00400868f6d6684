#pragma once

#include "support/local_server.h"

struct GameAccount {
    uint32_t uid = 0;
    std::string identity;  // the guest identifier, or the platform account
    uint32_t level = 1;
    std::string name;  // empty until the character is made
    uint8_t gender = 0;
    uint64_t key = 0;      // of the session that it has now, 0 for none
    uint64_t lastKey = 0;  // the one before, for requests that were on their way when it changed
};

struct GameServerInfo {
    uint32_t number = 0;
    std::string name;
    std::string address;
    uint16_t port = 0;
    int32_t users = 0;
};

// What the servers answer in place of the usual. A result of 0 leaves the decision to them.
struct GameServerRules {
    std::string masterList;  // empty: the log-in server, for every build
    std::string contentServers = "http://127.0.0.1/";
    uint8_t loginResult = 0;
    std::string loginNotice;
    uint8_t gameResult = 0;
    uint8_t restriction = 0;  // its kind, with an end unless it is permanent
    bool isPermanent = false;
    std::string restrictionStart = "2024-05-01 10:20:30", restrictionEnd = "2024-06-01 00:00:00";
    std::string restrictionReason;
    uint8_t keepAliveResult = 0;
    uint8_t createResult = 0;
    uint8_t linkResult = 0;  // of a guest account to a platform account
    uint8_t secessionResult = 0;
    bool refusesKeys = false;
    int64_t modulus = 2147483647;  // of the key agreement
    double clockAhead = 0;         // seconds between this computer's clock and the game's
};

// The servers of the game, on this computer: a master, a log-in server and the game servers, each on a loopback address
// of its own, with one world of accounts behind them. An account that nobody knows is made at its first log-in.
//
// They follow the protocol by themselves and share nothing with the client. Other messages get their answers by
// world.Game.On; a handler finds the player through AccountOf.
class GameWorld {
public:
    // "127.0.0" puts the master server on 127.0.0.1. By default each process takes a network of its own, so that tests
    // can run side by side.
    explicit GameWorld(std::string network = {});

    std::string MasterAddress() const { return m_network + ".1"; }
    std::string LoginAddress() const { return m_network + ".2"; }

    // What follows lives on the server thread: look at it and change it inside ServerThread::Run.
    GameServerRules Rules;
    std::vector<GameServerInfo> Servers;
    std::vector<std::unique_ptr<GameAccount>> Accounts;
    GameAccount& AccountOf(ServerSession& session);  // throws when the session has not logged in

    LocalServer Master, Login, Game;

private:
    GameAccount& FindAccount(const std::string& identity);
    GameAccount& CheckKey(uint64_t key);
    void SpeakCipher(LocalServer& server);
    void ServeMaster();
    void ServeLogin();
    void ServeGame();
    void LogInToGame(ServerSession& session, BodyReader& body);

    std::string m_network;
};
