/*
 * Runs the local servers and the world of accounts behind them. Begin reads the kept text, makes a
 * switchboard and then the families; Halt ends such a run, and Restart does both around a text
 * taken from memory. Players come and go by Enter and Leave, which keep each session's
 * PlayerOfSession and m_sessions in step and tell the families. Save writes the same text to the
 * file when it has changed.
 */
#include "server/world/game_world.h"

#include <unistd.h>

#include "platform/device/culture.h"
#include "platform/device/date_time.h"
#include "platform/device/files.h"
#include "server/world/family.h"
#include "server/world/linked_guests.h"
#include "server/world/switchboard.h"

namespace {

constexpr uint16_t FRONT_PORT = 11001;  // of the master and the log-in server
// The same in every run: a client that was killed logs out at the place that it remembers.
constexpr uint16_t GAME_PORT = 61001;
constexpr uint32_t FIRST_UID = 1001;

// Hangs on each session. The account is null before a log-in and after a log-out; hasLeft tells
// the two apart.
struct PlayerOfSession {
    GameAccount* account = nullptr;
    bool hasLeft = false;
};

template <class Test>
GameAccount* FirstAccount(const GameWorld& world, Test test) {
    for (const auto& account : world.Accounts)
        if (test(*account)) return account.get();
    return nullptr;
}

}  // namespace

// Tables and Dice are declared before m_options and so are initialized first, while options still
// holds its values. Declared after it, they would read what has been moved away.
GameWorld::GameWorld(Options options) : Tables(options.tables), Dice(options.seed), m_options(std::move(options)) {
    for (LocalServer* server : {&Master, &Login, &Game}) SpeakCipher(*server, Rules);
    const std::string& network = m_options.network;
    Servers = {{1, "Channel 1", network + ".3"},
               {2, "Channel 2", network + ".4"},
               {100, "Beginners", network + ".5"},
               {1000, "Quiz & games", network + ".6"}};
    // One LocalServer listens for all the game servers, at an address for each.
    for (GameServerInfo& server : Servers) server.port = Game.Listen(server.address, GAME_PORT);
    Login.Listen(LoginAddress(), FRONT_PORT);
    Master.Listen(MasterAddress(), FRONT_PORT);
    // For links that end without a log-out. After Leave the account is null, so a session that was
    // left properly isn't left twice.
    Game.OnClose([this](ServerSession& session) {
        if (GameAccount* account = session.Data<PlayerOfSession>().account) Leave(*account);
    });

    if (m_options.file.empty() || !Files::Exists(m_options.file)) {
        // m_saved stays empty here, so the first Save writes the file.
        Begin(std::nullopt);
        return;
    }
    // A file that can't be read stops the start, or the first save would put an empty world in its place.
    m_saved = Files::Read(m_options.file).value_or("");
    try {
        Begin(m_saved);
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", m_options.file, error.what()));
    }
}

GameWorld::~GameWorld() {
    // The private members are destroyed before the servers, so the links are dropped while
    // m_sessions is still there for Leave.
    Halt();
}

std::string GameWorld::OwnNetwork() {
    uint32_t process = uint32_t(getpid());
    // Process 12345 gets 127.49.57: 12345 >> 8 is 48, plus 1, and the low byte is 57. The second
    // number stays within 1 to 250.
    return fmt::format("127.{}.{}", 1 + (process >> 8) % 250, process & 255);
}

// ---- Runs

void GameWorld::Begin(const std::optional<std::string>& kept) {
    // Records come first, so that families find them in their constructors. The new switchboard
    // also drops the handlers of the run before, which point to families that are gone.
    if (kept) Local::ReadKept(*kept, [this](Local::Keeper& keeper) { Keep(keeper); });
    m_switchboard = std::make_unique<Local::Switchboard>(*this);
    for (const auto& [name, make] : Local::Family::Makers()) m_families.push_back(make(*this));
    for (const auto& family : m_families) family->OnStart();
}

// As a kill does it: no family hears that the players leave.
void GameWorld::Halt() {
    // The families have to go before the links: a session that closes calls Leave, which would
    // tell them.
    m_families.clear();
    for (LocalServer* server : {&Master, &Login, &Game}) server->DropAll();
}

// Used for reading and for writing alike, so both know the same fields.
void GameWorld::Keep(Local::Keeper& keeper) {
    keeper.Field("accounts", Accounts);
    keeper.Field("shared", m_shelf);
}

std::string GameWorld::KeptText() {
    return Local::WriteKept([this](Local::Keeper& keeper) { Keep(keeper); });
}

void GameWorld::Save() {
    if (m_options.file.empty()) return;
    std::string text = KeptText();
    if (text == m_saved) return;
    if (!Files::Write(m_options.file, text, Files::Access::OwnerOnly))
        throw std::runtime_error("can't write " + m_options.file);
    // Noted only after the write, so a failed one is tried again by the next Save.
    m_saved = std::move(text);
}

void GameWorld::Restart() {
    std::string kept = KeptText();
    // Before the accounts are cleared, as sessions and m_sessions point to them.
    Halt();
    Accounts.clear();
    Begin(kept);
}

Local::Family& GameWorld::FamilyOf(const std::type_info& type) {
    // The type has to match exactly, not by a base class, which makes the cast in Get right.
    for (const auto& family : m_families)
        if (Local::Family& known = *family; typeid(known) == type) return known;
    throw std::logic_error(fmt::format("there is no family {} yet", type.name()));
}

// Summer time may begin meanwhile. Nobody's game is an hour late for that.
int64_t GameWorld::Now() const {
    return (DateTime::UtcNow() + m_zone).AddSeconds(Rules.clockAhead).Ticks();
}

void GameWorld::Misbehave(Trouble trouble, double seconds) {
    for (LocalServer* server : {&Master, &Login, &Game}) server->Misbehave(trouble, seconds);
}

// ---- Players

GameAccount& GameWorld::AddAccount(const std::string& identity, const std::string& name, uint8_t gender) {
    // Deleted accounts keep their places, so no number is given twice.
    uint32_t uid = FIRST_UID + uint32_t(Accounts.size());
    // The first account gets 1001, the third 1003. Accounts are held by pointer, so references to
    // them outlast the growth of the vector.
    return *Accounts.emplace_back(new GameAccount{.uid = uid, .identity = identity, .name = name, .gender = gender});
}

// A uid of 0 finds nobody, so a 0 that stands for no owner, as from FormerNames::OwnerOf, can be
// passed in.
GameAccount* GameWorld::FindByUid(uint32_t uid) {
    return FirstAccount(*this, [&](const GameAccount& account) { return uid != 0 && account.uid == uid; });
}

GameAccount* GameWorld::FindByName(const std::string& name) {
    // Accounts without a character have empty names, and the first of them would match.
    if (name.empty()) return nullptr;
    return FirstAccount(*this, [&](auto& account) { return Culture::EqualsIgnoreCase(account.name, name); });
}

// An account's own identity goes before a link, and only when both fail is a nameless account
// made.
GameAccount& GameWorld::AccountOfIdentity(const std::string& identity) {
    GameAccount* known = FirstAccount(*this, [&](const GameAccount& account) { return account.identity == identity; });
    if (!known) known = FindByUid(Shared<Local::LinkedGuests>().Of(identity));
    return known ? *known : AddAccount(identity);
}

GameAccount& GameWorld::AccountOfKey(uint64_t key) {
    GameAccount* known = FirstAccount(*this, [&](const GameAccount& account) { return account.HasKey(key); });
    if (!known) throw std::runtime_error("a request carries the key of no session");
    return *known;
}

GameAccount& GameWorld::AccountOf(ServerSession& session) {
    GameAccount* account = session.Data<PlayerOfSession>().account;
    if (!account) throw std::runtime_error("nobody has logged in here");
    return *account;
}

bool GameWorld::HasLeft(ServerSession& session) {
    const auto& player = session.Data<PlayerOfSession>();
    // Enter doesn't reset hasLeft, so a session that has logged in again is told by its account.
    return player.hasLeft && !player.account;
}

ServerSession* GameWorld::SessionOf(const GameAccount& account) {
    auto found = m_sessions.find(&account);
    return found == m_sessions.end() ? nullptr : found->second;
}

void GameWorld::Tell(const GameAccount& account, uint16_t type, std::span<const uint8_t> body) {
    if (ServerSession* session = SessionOf(account)) session->Send(type, body);
}

// The notice goes out while the link is open. Leave comes before Close, so that OnClose finds no
// account and the families hear of it once.
void GameWorld::Oust(GameAccount& account) {
    ServerSession* session = SessionOf(account);
    if (!session) return;
    session->Send(201);
    Leave(account);
    session->Close();
}

void GameWorld::Enter(ServerSession& session, GameAccount& account) {
    // Leaving first also covers a second log-in to the same account on this session: Oust then
    // finds no session and doesn't close this very link.
    if (GameAccount* before = session.Data<PlayerOfSession>().account) Leave(*before);
    Oust(account);
    session.Data<PlayerOfSession>().account = &account;
    m_sessions[&account] = &session;
    for (const auto& family : m_families) family->OnEnter(account);
}

// Does nothing for an account without a session, so it may be called again. The session is
// forgotten before the families hear of it, so a Tell to this account from OnLeave sends nothing.
void GameWorld::Leave(GameAccount& account) {
    ServerSession* session = SessionOf(account);
    if (!session) return;
    session->Data<PlayerOfSession>() = {.hasLeft = true};
    m_sessions.erase(&account);
    for (const auto& family : m_families) family->OnLeave(account);
}
