#pragma once
#include <random>

#include "platform/device/date_time.h"
#include "server/link/link_cipher.h"
#include "server/link/local_server.h"
#include "server/world/habits.h"
#include "server/world/kept.h"
#include "server/world/tables.h"

namespace Local {
class Family;
class Switchboard;
}  // namespace Local

struct GameAccount {
    static constexpr uint8_t MALE = 2, FEMALE = 3;

    uint32_t uid = 0;
    std::string identity;  // the guest identifier, or the platform account
    uint32_t level = 1;
    std::string name;  // empty until the character is made
    uint8_t gender = 0;
    Local::Shelf shelf;  // see GameWorld::Of
    KEPT(uid, identity, level, name, gender, shelf)

    bool IsGuest() const { return identity.find('/') == identity.npos; }

    uint64_t key = 0;      // of the session that it has now, 0 for none
    uint64_t lastKey = 0;  // the one before, for requests that were on their way when it changed
    bool HasKey(uint64_t claimed) const { return claimed != 0 && (claimed == key || claimed == lastKey); }
};

struct GameServerInfo {
    uint32_t number = 0;
    std::string name;
    std::string address;
    uint16_t port = 0;
    int32_t users = 0;
};

// What the servers of the log-in answer in place of the usual. A result of 0 leaves the decision to them.
struct GameServerRules : KeyAgreement {
    std::string masterList;  // empty: the log-in server, for every build
    std::string contentServers = "http://127.0.0.1/";
    uint8_t loginResult = 0;
    std::string loginNotice;
    uint8_t gameResult = 0;
    uint8_t restriction = 0;  // its kind, with an end unless it is permanent
    bool isPermanent = false;
    std::string restrictionStart = "2024-05-01 10:20:30", restrictionEnd = "2024-06-01 00:00:00";
    std::string restrictionReason;
    bool IsChatBanned() const { return restriction == 6; }
    uint8_t keepAliveResult = 0;
    uint8_t createResult = 0;
    uint8_t linkResult = 0;  // of a guest account to a platform account
    uint8_t secessionResult = 0;
    bool isGenerous = false;  // a new player can try everything: enough of every currency, and a level unless a guest
    int refusals = 0;         // so many of the next requests that can be refused are
    double clockAhead = 0;    // seconds between this computer's clock and the game's
};

// The servers of the game, on this computer: a master, a log-in server and the game servers, each on a loopback address
// of its own, with one world of accounts behind them. The families (family.h) give the answers; a test may put its own
// in their place by world.Game.On.
class GameWorld {
public:
    struct Options {
        std::string network = OwnNetwork();  // "127.0.0" puts the master server on 127.0.0.1
        std::string tables = "content/tables";
        std::string file;  // where Save writes, and what an earlier run has saved; none for a world that is forgotten
        uint32_t seed = 1;
    };
    GameWorld() : GameWorld(Options()) {}
    explicit GameWorld(Options options);
    ~GameWorld();

    // One for each process, so that tests can run side by side.
    static std::string OwnNetwork();
    std::string MasterAddress() const { return m_options.network + ".1"; }
    std::string LoginAddress() const { return m_options.network + ".2"; }

    // ---- Players
    GameAccount& AddAccount(const std::string& identity, const std::string& name = "", uint8_t gender = 0);
    GameAccount* FindByUid(uint32_t uid);
    GameAccount* FindByName(const std::string& name);  // whatever its capitals
    GameAccount& AccountOfIdentity(const std::string& identity);  // a new one for a stranger
    GameAccount& AccountOfKey(uint64_t key);                      // throws for the key of no session
    GameAccount& AccountOf(ServerSession& session);               // throws when the session has not logged in
    static bool HasLeft(ServerSession& session);                  // it has logged out, and is still connected
    // On a game server; null for who is not there, and for computer players.
    ServerSession* SessionOf(const GameAccount& account);
    void Tell(const GameAccount& account, uint16_t type, std::span<const uint8_t> body = {});  // if it has a session
    void Enter(ServerSession& session, GameAccount& account);
    void Leave(GameAccount& account);
    void Oust(GameAccount& account);  // somebody else has logged in to it: whoever plays is told, and their link ends

    // ---- What families keep: records with a NAME and KEPT fields. A new one's Begin is called, if it has one.
    template <class T>
    T& Of(GameAccount& account) {
        return account.shelf.Get<T>([&](T& record) {
            if constexpr (requires { &T::Begin; }) record.Begin(*this, account);
        });
    }
    template <class T>
    T& Shared() {
        return m_shelf.Get<T>([&](T& record) {
            if constexpr (requires { &T::Begin; }) record.Begin(*this);
        });
    }
    // Writes the file if anything has changed; throws when it can't.
    void Save();
    // As a new run on the saved file: all links end, and all accounts, records and families are new objects.
    void Restart();

    template <class T>
    T& Get() {
        return static_cast<T&>(FamilyOf(typeid(T)));
    }
    int64_t Now() const;                                  // the game's local time, in ticks as DateTime has them
    void Misbehave(Trouble trouble, double seconds = 0);  // all three servers

    GameServerRules Rules;
    ServerHabits Habits;
    std::vector<GameServerInfo> Servers;
    std::vector<std::unique_ptr<GameAccount>> Accounts;
    const Local::Tables Tables;
    std::mt19937 Dice;  // the only chance that rules may use: a test gets the same numbers in every run
    LocalServer Master, Login, Game;

private:
    friend class Local::Family;
    Local::Family& FamilyOf(const std::type_info& type);
    void Keep(Local::Keeper& keeper);
    std::string KeptText();
    void Begin(const std::optional<std::string>& kept);
    void Halt();

    Options m_options;
    const TimeSpan m_zone = DateTime::Zone();
    Local::Shelf m_shelf;
    std::string m_saved;
    std::map<const GameAccount*, ServerSession*> m_sessions;
    std::unique_ptr<Local::Switchboard> m_switchboard;
    std::vector<std::unique_ptr<Local::Family>> m_families;
};
