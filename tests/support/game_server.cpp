/*
 * Plays the master, log-in and game servers of the protocol for a client under test. Each
 * connection first agrees on a key by messages 903 to 906, and from then on SpeakCipher decodes
 * what comes in and encodes what goes out, so the handlers see plain bodies. A log-in finds or
 * makes an account and gives it a session key; most later requests carry that key, and CheckKey
 * leads from it back to the account. Rules can override many of the answers, and all three servers
 * share Accounts.
 */
#include "support/game_server.h"

#include <openssl/evp.h>
#include <unistd.h>

#include <random>

namespace {

constexpr uint16_t kFrontPort = 11001;  // of the master and the log-in server

// One direction of one connection.
struct CipherStream {
    std::array<uint8_t, 256> box;
    uint8_t i = 0, j = 0;

    // Both directions start from the same known key, read high byte first; the agreed key later
    // goes in low byte first.
    CipherStream() { Key(std::stoull(INITIAL_LINK_KEY, nullptr, 16), true); }
    void Key(uint64_t key, bool isHighByteFirst) {
        uint8_t bytes[8];
        // With the high byte first, 0x0102030405060708 becomes the bytes 1 to 8; otherwise it
        // becomes 8 to 1.
        for (int n = 0; n < 8; ++n) bytes[n] = uint8_t(key >> 8 * (isHighByteFirst ? 7 - n : n));
        for (int n = 0; n < 256; ++n) box[size_t(n)] = uint8_t(n);
        i = j = 0;
        // The key schedule of RC4, with the eight key bytes repeated over all 256 places.
        for (int n = 0, m = 0; n < 256; ++n) {
            m = (m + box[size_t(n)] + bytes[n & 7]) & 255;
            std::swap(box[size_t(n)], box[size_t(m)]);
        }
    }
    uint8_t Next() {
        // The RC4 generator. Each call moves the state on, so both ends must draw exactly the same
        // number of bytes; i and j wrap at 256 by their type.
        j = uint8_t(j + box[++i]);
        std::swap(box[i], box[j]);
        return box[uint8_t(box[i] + box[j])];
    }
};

// Belongs to one session. The directions have separate streams, because messages may cross and
// each side counts only what it has sent or received.
struct LinkState {
    CipherStream in, out;
    uint64_t secret = 0, modulus = 0;
};

struct PlayerOfSession {
    // Null until a log-in to a game server succeeds.
    GameAccount* account = nullptr;
};

bool IsKeyMessage(uint16_t type) {
    return type >= 903 && type <= 906;
}
bool IsPlainMessage(uint16_t type) {
    return type == 109 || type == 110 || type == 201 || type == 202 || type == 404 || type == 405;
}

// Squares and multiplies, one bit of the exponent per turn. For 5 to the 13th modulo 23, square
// runs through 5, 2, 4, 16 and result through 5, 20, 21. The products need 128 bits, and the
// modulus must not be 0.
uint64_t PowerModulo(uint64_t base, uint64_t exponent, uint64_t modulus) {
    unsigned __int128 result = 1, square = base % modulus;
    for (; exponent; exponent >>= 1, square = square * square % modulus)
        if (exponent & 1) result = result * square % modulus;
    return uint64_t(result);
}

std::vector<uint8_t> Md5Of(uint64_t key) {
    std::vector<uint8_t> digest(16);
    // Hashes the eight bytes as they lie in memory, so the client's digest has to be made from the
    // same byte order.
    EVP_Digest(&key, sizeof key, digest.data(), nullptr, EVP_md5(), nullptr);
    return digest;
}

uint64_t NewKey() {
    static std::mt19937_64 random(std::random_device{}());
    // The lowest bit is set so that a key is never 0, which stands for no session.
    return random() | 1;
}

std::string OwnNetwork() {
    // Process 4660 is 0x1234, which gives 127.19.52. The second number stays between 1 and 250, so
    // the network 127.0 is never taken.
    uint32_t process = uint32_t(getpid());
    return fmt::format("127.{}.{}", 1 + (process >> 8) % 250, process & 255);
}

}  // namespace

GameWorld::GameWorld(std::string network) : m_network(network.empty() ? OwnNetwork() : std::move(network)) {
    // Ciphers and handlers are in place before any server listens, so the first connection already
    // finds them.
    for (LocalServer* server : {&Master, &Login, &Game}) SpeakCipher(*server);
    ServeMaster();
    ServeLogin();
    ServeGame();
    Servers = {{1, "Channel 1", m_network + ".3"},
               {2, "Channel 2", m_network + ".4"},
               {100, "Beginners", m_network + ".5"},
               {1000, "Quiz", m_network + ".6"}};
    // One LocalServer listens on all these addresses; the port it gets is stored here for the list
    // that message 103 asks for.
    for (GameServerInfo& server : Servers) server.port = Game.Listen(server.address);
    Login.Listen(LoginAddress(), kFrontPort);
    Master.Listen(MasterAddress(), kFrontPort);
}

GameAccount& GameWorld::AccountOf(ServerSession& session) {
    GameAccount* account = session.Data<PlayerOfSession>().account;
    if (!account) throw std::runtime_error("nobody has logged in here");
    return *account;
}

GameAccount& GameWorld::FindAccount(const std::string& identity) {
    for (auto& account : Accounts)
        if (account->identity == identity) return *account;
    // Accounts are held by pointer, so references and the pointers in sessions stay valid when the
    // vector grows.
    Accounts.push_back(std::make_unique<GameAccount>());
    GameAccount& account = *Accounts.back();
    // Counted after the insertion, so the first account gets 1001.
    account.uid = uint32_t(1000 + Accounts.size());
    account.identity = identity;
    return account;
}

GameAccount& GameWorld::CheckKey(uint64_t key) {
    // The previous key still counts, for requests sent before a keep-alive changed it. A key of 0
    // is refused first, or it would match every account without a session.
    for (auto& account : Accounts)
        if (key != 0 && (account->key == key || account->lastKey == key)) return *account;
    throw std::runtime_error("a request carries the key of no session");
}

// ---- The link ----

void GameWorld::SpeakCipher(LocalServer& server) {
    server.SetCipher(
        [](ServerSession& session, uint16_t type, std::vector<uint8_t>& body) {
            // Plain and key messages draw nothing from the streams, so they may come between
            // others without putting the two ends out of step.
            if (IsPlainMessage(type)) return;
            if (IsKeyMessage(type)) {
                // Turns each byte right by two bits, undoing the left turn that the sender made:
                // 0x06 becomes 0x81 again.
                for (uint8_t& byte : body) byte = uint8_t(byte >> 2 | byte << 6);
                return;
            }
            CipherStream& stream = session.Data<LinkState>().in;
            // The first byte drawn decides the length of the pad, 0 to 7: a 100 gives 3. It must
            // be drawn before the body is decoded, as the sender does.
            size_t pad = stream.Next() / 32;
            for (uint8_t& byte : body) byte ^= stream.Next();
            if (pad > body.size()) throw std::runtime_error("a message is shorter than its pad");
            // The pad was zeros before encoding. Anything else here shows that the two streams
            // differ, and it is noticed at this message instead of as odd values in a later
            // handler.
            for (size_t n = body.size() - pad; n < body.size(); ++n)
                if (body[n] != 0) throw std::runtime_error("the client's cipher is out of step");
            body.resize(body.size() - pad);
        },
        [](ServerSession& session, uint16_t type, std::vector<uint8_t>& body) {
            if (IsPlainMessage(type)) return;
            if (IsKeyMessage(type)) {
                for (uint8_t& byte : body) byte = uint8_t(byte << 2 | byte >> 6);
                return;
            }
            CipherStream& stream = session.Data<LinkState>().out;
            // The new bytes are zeros and are encoded with the rest, which gives the receiver its
            // check.
            body.resize(body.size() + stream.Next() / 32);
            for (uint8_t& byte : body) byte ^= stream.Next();
        });

    server.On(903, [this](ServerSession& session, BodyReader) {
        LinkState& link = session.Data<LinkState>();
        // Lies between 2 and 1000001, so the exponent is never 0 or 1.
        link.secret = NewKey() % 1000000 + 2;
        link.modulus = uint64_t(Rules.modulus);
        // Diffie-Hellman with base 5. For a modulus of 1 or less, which a test may set, the power
        // isn't computed and 1 is sent.
        int64_t ownValue = Rules.modulus > 1 ? int64_t(PowerModulo(5, link.secret, link.modulus)) : 1;
        session.Send(904, BodyWriter().I64(5).I64(Rules.modulus).I64(ownValue));
    });
    server.On(905, [this](ServerSession& session, BodyReader body) {
        LinkState& link = session.Data<LinkState>();
        // The client's value raised to our secret gives the same key that the client gets from our
        // value and its own secret.
        uint64_t key = PowerModulo(body.U64(), link.secret, link.modulus);
        std::span<const uint8_t> digest = body.Raw(16);
        bool isAgreed = std::ranges::equal(digest, Md5Of(key)) && !Rules.refusesKeys;
        // Both streams change here, even when the answer is a refusal. The 906 itself is a key
        // message, so the first byte of the new streams goes to the message after it.
        link.in.Key(key, false);
        link.out.Key(key, false);
        session.Send(906, BodyWriter().Bool(isAgreed));
    });
}

// ---- The master server ----

void GameWorld::ServeMaster() {
    Master.On(13, [this](ServerSession& session, BodyReader body) {
        if (body.U8() != 1 || body.Left() != 0) throw std::runtime_error("not a request for the list of servers");
        std::string list = Rules.masterList.empty() ? "1/" + LoginAddress() + "/dev;" : Rules.masterList;
        session.Send(14, BodyWriter().CountedText(list));
    });
}

// ---- The log-in server ----

void GameWorld::ServeLogin() {
    Login.On(101, [this](ServerSession& session, BodyReader body) {
        if (body.U8() != 2) throw std::runtime_error("not a log-in");
        std::string email = body.Text(200), guest = body.Text(200), platformId = body.Text(200);
        for (int n = 0; n < 4; ++n) body.Text(200);  // the earlier id, the system, the platform, the device
        body.Text(1000);
        // Twelve bytes left mean the edition and two more numbers; eight mean the two numbers
        // alone.
        if (body.Left() == 12) body.U32();  // the edition, which the plain one leaves out
        if (body.U32() != 1) throw std::runtime_error("the log-in does not end as it should");
        body.U32();
        if (body.Left() != 0) throw std::runtime_error("the log-in is too long");

        // A guest identifier goes before the platform account. When all three texts are empty the
        // identity is "/", which gets result 3 unless a rule sets another.
        std::string identity = guest.empty() ? email + "/" + platformId : guest;
        uint8_t result = Rules.loginResult ? Rules.loginResult : identity == "/" ? 3 : 1;
        // Stands in for a refused log-in, so the answer keeps its form with a uid and key of 0 and
        // no account is made.
        GameAccount none;
        GameAccount& account = result == 1 ? FindAccount(identity) : none;
        if (result == 1) account.key = NewKey();
        session.Send(102, BodyWriter()
                              .U8(2)
                              .U8(result)
                              .U32(account.uid)
                              .U64(account.key)
                              .U32(account.level)
                              .Text(Rules.loginNotice, 1000));
    });
    Login.On(107, [this](ServerSession& session, BodyReader body) {
        CheckKey(body.U64());
        session.Send(108, BodyWriter().CountedText(Rules.contentServers));
    });
    Login.On(103, [this](ServerSession& session, BodyReader body) {
        CheckKey(body.U64());
        // In several messages, as a long list comes.
        for (size_t first = 0; first < Servers.size(); first += 2) {
            size_t count = std::min<size_t>(2, Servers.size() - first);
            BodyWriter list;
            list.U16(uint16_t(count));
            for (const GameServerInfo& server : std::span(Servers).subspan(first, count))
                list.U32(server.number)
                    .Text(server.name, 100)
                    .Text(server.address, 200)
                    .U16(server.port)
                    .I32(server.users);
            session.Send(104, list);
        }
        // A message with a count of 0 ends the list; with no servers it is the only one.
        session.Send(104, BodyWriter().U16(0));
    });
}

// ---- The game servers ----

void GameWorld::LogInToGame(ServerSession& session, BodyReader& body) {
    std::string email = body.Text(200), guest = body.Text(200), platformId = body.Text(200);
    body.Text(100);                    // the client's version
    if (body.Left() == 4) body.U32();  // the edition
    if (body.Left() != 0) throw std::runtime_error("the log-in is too long");

    GameAccount& account = FindAccount(guest.empty() ? email + "/" + platformId : guest);
    // Result 2 tells of an account whose character has no name yet; it is logged in all the same,
    // since it needs a key to make one.
    uint8_t result = Rules.gameResult ? Rules.gameResult : account.name.empty() ? 2 : 1;
    BodyWriter answer;
    answer.U8(4).U8(result);
    // Only these results open a session and carry its key and the restriction; for others the
    // answer ends after the result.
    if (result == 1 || result == 2 || (result >= 5 && result <= 8) || result == 10) {
        account.key = NewKey();
        // From here on AccountOf finds the player of this connection without a key.
        session.Data<PlayerOfSession>().account = &account;
        answer.U64(account.key).U8(Rules.isPermanent).Text(Rules.restrictionStart, 60).Text(Rules.restrictionEnd, 60);
        answer.U8(Rules.restriction).Text(Rules.restrictionReason, 1000);
    }
    session.Send(302, answer);
}

void GameWorld::ServeGame() {
    Game.On(301, [this](ServerSession& session, BodyReader body) {
        uint8_t kind = body.U8();
        // Handled before the key is read, because a log-in has none in front.
        if (kind == 4) return LogInToGame(session, body);
        uint64_t key = body.U64();
        if (kind == 3) {  // log-out, also of a session that an earlier run left behind
            // Compares the keys directly, since CheckKey would throw for a key that no account has
            // any more.
            for (auto& account : Accounts)
                if (account->key == key) account->key = account->lastKey = 0;
            return session.Send(302, BodyWriter().U8(3));
        }
        GameAccount& account = CheckKey(key);
        if (kind == 2) {
            // The old key moves to lastKey and a new one takes its place, so after two keep-alives
            // the first key is refused.
            account.lastKey = std::exchange(account.key, NewKey());
            session.Send(302,
                         BodyWriter().U8(2).U8(Rules.keepAliveResult ? Rules.keepAliveResult : 1).U64(account.key));
        } else if (kind == 5) {
            std::string email = body.Text(200), platformId = body.Text(200);
            uint8_t result = Rules.linkResult ? Rules.linkResult : 1;
            // Only the identity changes, so the next log-in through the platform finds the same
            // account with its name and level.
            if (result == 1) account.identity = email + "/" + platformId;
            session.Send(302, BodyWriter().U8(5).U8(result));
        }
    });
    Game.On(303, [this](ServerSession& session, BodyReader body) {
        GameAccount& account = CheckKey(body.U64());
        std::string name = body.Text(60);
        uint8_t gender = body.U8();
        // The asking account is among those searched. It has no name yet when this matters, so an
        // empty name counts as taken.
        bool isTaken = std::ranges::any_of(Accounts, [&](auto& other) { return other->name == name; });
        uint8_t result = Rules.createResult ? Rules.createResult : !account.name.empty() ? 3 : isTaken ? 4 : 1;
        if (result == 1) {
            account.name = name;
            account.gender = gender;
        }
        session.Send(304, BodyWriter().U8(result));
    });
    Game.On(343, [this](ServerSession& session, BodyReader body) {
        CheckKey(body.U64());
        using namespace std::chrono;
        auto now = system_clock::now() + milliseconds(int64_t(Rules.clockAhead * 1000));
        // Rounded down to whole seconds, so the milliseconds sent at the end are always 0 to 999.
        time_t seconds = system_clock::to_time_t(floor<std::chrono::seconds>(now));
        tm local{};
        localtime_r(&seconds, &local);
        auto rest = duration_cast<milliseconds>(now - floor<std::chrono::seconds>(now)).count();
        session.Send(344, BodyWriter()
                              .I32(local.tm_year + 1900)
                              .I32(local.tm_mon + 1)
                              .I32(local.tm_mday)
                              .I32(local.tm_hour)
                              .I32(local.tm_min)
                              .I32(local.tm_sec)
                              .I32(int32_t(rest)));
    });
    Game.On(354, [](ServerSession& session, BodyReader) { session.Send(354); });
    Game.On(355, [this](ServerSession& session, BodyReader body) {
        CheckKey(body.U64());
        session.Send(356, BodyWriter().Text("2024/05/01-10:20:30:000", 60));
    });
    Game.On(359, [this](ServerSession& session, BodyReader body) {
        CheckKey(body.U64());
        BodyWriter counts;
        counts.U16(uint16_t(Servers.size()));
        for (const GameServerInfo& server : Servers) counts.U32(server.number).U32(uint32_t(server.users));
        session.Send(360, counts);
    });
    Game.On(422, [this](ServerSession& session, BodyReader body) {
        GameAccount& account = CheckKey(body.U64());
        uint8_t result = Rules.secessionResult ? Rules.secessionResult : 1;
        // The entry is emptied in place and not removed: pointers to it stay valid, and uids,
        // which follow from the number of entries, aren't given out twice.
        if (result == 1) account = GameAccount{};  // nobody finds it again
        session.Send(423, BodyWriter().U8(result));
    });
}
