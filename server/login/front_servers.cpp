/*
 * Takes a client from its first contact to the choice of a game server. The master server names
 * the log-in server, which hands out a key at log-in; requests for the game servers and the
 * content servers then bring that key. A log-in passes through TakeTurn and may be put off. The
 * first two handlers throw when a body doesn't have the expected form.
 */
#include "server/login/rush.h"
#include "server/world/family.h"

namespace Local {

// The master server and the log-in server. An account that nobody knows is made at its first log-in.
class FrontServers : public Family {
public:
    explicit FrontServers(GameWorld& world) : Family(world) {
        world.Master.On(13, std::bind_front(&FrontServers::NameLoginServer, this));
        world.Login.On(101, [this](ServerSession& session, BodyReader body) {
            // The member is named through this, because a plain world would mean the constructor's
            // parameter, which the lambda doesn't capture.
            TakeTurn(this->world, session, body, std::bind_front(&FrontServers::LogIn, this));
        });
        world.Login.On(103, std::bind_front(&FrontServers::ListGameServers, this));
        world.Login.On(107, std::bind_front(&FrontServers::NameContentServers, this));
    }

private:
    void NameLoginServer(ServerSession& session, BodyReader body) {
        if (body.U8() != 1 || body.Left() != 0) throw std::runtime_error("not a request for the list of servers");
        const std::string& list = world.Rules.masterList;
        session.Send(14, BodyWriter().CountedText(list.empty() ? "1/" + world.LoginAddress() + "/dev;" : list));
    }

    void LogIn(ServerSession& session, BodyReader body) {
        constexpr uint8_t LOG_IN = 2, NOBODY = 3;
        if (body.U8() != LOG_IN) throw std::runtime_error("not a log-in");
        std::string email = body.Text(200), guest = body.Text(200), platformId = body.Text(200);
        for (int n = 0; n < 4; ++n) body.Text(200);  // the earlier id, the system, the platform, the device
        body.Text(1000);
        // Two four-byte numbers end the body, so 12 bytes left mean that the edition stands before
        // them, and 8 that it is missing.
        if (body.Left() == 12) body.U32();  // the edition, which the plain one leaves out
        if (body.U32() != 1) throw std::runtime_error("the log-in does not end as it should");
        body.U32();
        if (body.Left() != 0) throw std::runtime_error("the log-in is too long");

        std::string identity = guest.empty() ? email + "/" + platformId : guest;
        // A result from the rules outranks the rest. With guest, email and platform id all empty
        // the identity is just "/", and no account is looked up or made for it.
        uint8_t result = world.Rules.loginResult ? world.Rules.loginResult : identity == "/" ? NOBODY : DONE;
        // Stands in when the log-in is refused, so that the answer keeps the same layout with the
        // values of a fresh account.
        GameAccount none;
        GameAccount& account = result == DONE ? world.AccountOfIdentity(identity) : none;
        if (result == DONE) {
            world.Oust(account);
            // The key must be renewed before the answer is built, which carries it to the client.
            account.key = NewSecretKey();
        }
        BodyWriter answer;
        answer.U8(LOG_IN).U8(result).U32(account.uid).U64(account.key).U32(account.level);
        session.Send(102, answer.Text(world.Rules.loginNotice, 1000));
    }

    void NameContentServers(ServerSession& session, BodyReader body) {
        world.AccountOfKey(body.U64());
        session.Send(108, BodyWriter().CountedText(world.Rules.contentServers));
    }

    // In several messages, as a long list comes.
    void ListGameServers(ServerSession& session, BodyReader body) {
        world.AccountOfKey(body.U64());
        // Five servers go out as messages of 2, 2 and 1; the message with count 0 after the loop
        // marks the end, and is the only one when there are no servers.
        for (size_t first = 0; first < world.Servers.size(); first += 2) {
            size_t count = std::min<size_t>(2, world.Servers.size() - first);
            BodyWriter list;
            list.U16(uint16_t(count));
            for (const GameServerInfo& server : std::span(world.Servers).subspan(first, count))
                list.U32(server.number)
                    .Text(server.name, 100)
                    .Text(server.address, 200)
                    .U16(server.port)
                    .I32(server.users);
            session.Send(104, list);
        }
        session.Send(104, BodyWriter().U16(0));
    }
};
FAMILY(FrontServers)

}  // namespace Local
