#pragma once
#include "support/login_world.h"

// A player in the lobby, with the whole sample world. The client has come there as a returning guest's does, by its
// own start, log-in and scene change, so it has whatever those make.
//
//     LobbyWorld world({.prepare = [](LobbyWorld& world) { world.Own<Local::Belongings>().cash = 500; }});
//     world.Touch("Shop");
//     ...
//     world.RestartServers();
//     EXPECT_EQ(world.Own<Local::Belongings>().cash, 200u);
class LobbyWorld : public LoginWorld {
public:
    struct Options {
        std::string name = "Luna";
        uint8_t gender = GameAccount::FEMALE;
        uint32_t level = 1;
        bool isNew = false;                        // else the lobby offers neither lessons nor the attendance card
        std::function<void(LobbyWorld&)> prepare;  // the account is there, and the client has not started
        Bench::Options screen;
    };
    LobbyWorld() : LobbyWorld(Options()) {}
    explicit LobbyWorld(const Options& options);

    // The player as the servers know it. Ask again after their restart.
    GameAccount& Account() { return *servers.FindByUid(m_uid); }
    template <class Record>
    Record& Own() {
        return servers.Of<Record>(Account());
    }

    // Both kill the client, and end in the lobby again.
    void RestartClient();
    void RestartServers();

    // Leads a client that has just started or gone back to its logo into the lobby. Throws when it doesn't get there.
    void GoToLobby();
    // From one lobby to another server's, as the list of servers leads there.
    void ChangeServer(uint32_t number);
    // From a few seconds before midnight to a few after it.
    void PassMidnight();

private:
    void SpareGreetings();

    uint32_t m_uid = 0;
    bool m_isNew = false;
};
