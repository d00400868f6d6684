#include "platform/device/date_time.h"
#include "server/login/rush.h"
#include "server/world/family.h"
#include "server/world/linked_guests.h"

namespace Local {

// A player's session on a game server: its key, the clock, the link's measures.
class Sessions : public Family {
public:
    explicit Sessions(GameWorld& world) : Family(world) {
        world.Game.On(301, std::bind_front(&Sessions::AboutKey, this));
        world.Game.On(343, std::bind_front(&Sessions::TellTime, this));
        world.Game.On(354, [](ServerSession& session, BodyReader) { session.Send(354); });
        On(359, Call(&Sessions::CountUsers));
    }

private:
    static constexpr uint8_t KEEP_ALIVE = 2, LOG_OUT = 3, LOG_IN = 4, LINK_ACCOUNT = 5;
    struct Link {
        uint64_t key = 0;  // the session's as the account was linked over this connection
    };

    void AboutKey(ServerSession& session, BodyReader body) {
        switch (body.U8()) {
            case KEEP_ALIVE:
                return RenewKey(session, body.U64());
            case LOG_OUT:
                return LogOut(session, body.U64());
            case LOG_IN:
                return TakeTurn(world, session, body, std::bind_front(&Sessions::LogIn, this));
            case LINK_ACCOUNT:
                return LinkAccount(session, body);
        }
    }

    void LogIn(ServerSession& session, BodyReader body) {
        constexpr uint8_t NO_CHARACTER = 2;
        std::string email = body.Text(200), guest = body.Text(200), platformId = body.Text(200);
        body.Text(100);                    // the client's version
        if (body.Left() == 4) body.U32();  // the edition
        if (body.Left() != 0) throw std::runtime_error("the log-in is too long");

        const GameServerRules& rules = world.Rules;
        GameAccount& account = world.AccountOfIdentity(guest.empty() ? email + "/" + platformId : guest);
        if (guest.empty()) world.Shared<LinkedGuests>().Free(account.uid);
        uint8_t result = rules.gameResult ? rules.gameResult : account.name.empty() ? NO_CHARACTER : DONE;
        BodyWriter answer;
        answer.U8(LOG_IN).U8(result);
        bool isRestricted = (result >= 5 && result <= 8) || result == 10;
        if (result != DONE && result != NO_CHARACTER && !isRestricted) return session.Send(302, answer);
        account.key = NewSecretKey();
        answer.U64(account.key).U8(rules.isPermanent).Text(rules.restrictionStart, 60).Text(rules.restrictionEnd, 60);
        session.Send(302, answer.U8(rules.restriction).Text(rules.restrictionReason, 1000));
        world.Enter(session, account);
    }

    // Also of a session that an earlier run left behind.
    void LogOut(ServerSession& session, uint64_t key) {
        for (size_t i = 0; i < world.Accounts.size(); ++i) {
            GameAccount& account = *world.Accounts[i];
            if (!account.HasKey(key)) continue;
            account.key = account.lastKey = 0;
            world.Leave(account);
        }
        session.Send(302, BodyWriter().U8(LOG_OUT));
    }

    void RenewKey(ServerSession& session, uint64_t key) {
        // One may be on its way while the session ends.
        if (std::ranges::none_of(world.Accounts, [&](const auto& account) { return account->HasKey(key); }))
            return session.Send(201);
        GameAccount& account = world.AccountOfKey(key);
        // One with a newer key has heard the answer to its link too.
        uint64_t linkKey = session.Data<Link>().key;
        if (linkKey != 0 && key == account.key && key != linkKey) world.Shared<LinkedGuests>().Free(account.uid);
        // A client that hasn't heard the last answer is told the same again.
        if (key == account.key) account.lastKey = std::exchange(account.key, NewSecretKey());
        uint8_t result = world.Rules.keepAliveResult ? world.Rules.keepAliveResult : DONE;
        session.Send(302, BodyWriter().U8(KEEP_ALIVE).U8(result).U64(account.key));
    }

    void LinkAccount(ServerSession& session, BodyReader body) {
        GameAccount& account = world.AccountOfKey(body.U64());
        std::string email = body.Text(200), platformId = body.Text(200), identity = email + "/" + platformId;
        constexpr uint8_t IS_TAKEN = 2;
        bool isTaken = std::ranges::any_of(
            world.Accounts, [&](const auto& other) { return other.get() != &account && other->identity == identity; });
        // A phone may still go by the guest, and be in other hands.
        isTaken |= !account.IsGuest() && account.identity != identity;
        uint8_t result = world.Rules.linkResult ? world.Rules.linkResult : isTaken ? IS_TAKEN : DONE;
        if (result == DONE) {
            if (account.IsGuest()) world.Shared<LinkedGuests>().uids[account.identity] = account.uid;
            account.identity = identity;
            session.Data<Link>().key = account.key;
        }
        session.Send(302, BodyWriter().U8(LINK_ACCOUNT).U8(result));
    }

    // To anybody: a client asks after every answer to its log-in, also when that has given it no key.
    void TellTime(ServerSession& session, BodyReader) {
        DateTime now = DateTime::FromTicks(world.Now());
        BodyWriter answer;
        for (int part : {now.Year(), now.Month(), now.Day(), now.Hour(), now.Minute(), now.Second(), now.Millisecond()})
            answer.I32(part);
        session.Send(344, answer);
    }

    void CountUsers(Request& request) {
        request.SkipRest();
        BodyWriter counts;
        counts.U16(uint16_t(world.Servers.size()));
        for (const GameServerInfo& server : world.Servers) counts.U32(server.number).U32(uint32_t(server.users));
        request.Answer(counts);
    }
};
FAMILY(Sessions)

}  // namespace Local
