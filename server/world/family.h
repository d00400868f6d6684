#pragma once
#include "server/world/game_world.h"

// What a family keeps and does lies in this namespace: tests link it with the client, whose classes have the same
// names.
namespace Local {

// The results that most answers have.
constexpr uint8_t DONE = 1, REFUSED = 2;

// A request of a player on a game server, read up to behind its session key and, if it has one, its kind. What a
// handler leaves unread is an error.
struct Request : BodyReader {
    GameWorld& world;
    ServerSession& session;
    GameAccount& account;
    uint16_t type;
    std::optional<uint8_t> kind;

    template <class T>
    T& Own() const {
        return world.Of<T>(account);
    }
    // Sends the type after the request's, beginning with the request's kind if it has one.
    void Answer(const BodyWriter& body) const;
    // The same with a result before the body.
    void Done(const BodyWriter& body = {}) const { Answer(BodyWriter().U8(DONE).Raw(body)); }
    void Refuse(uint8_t result = REFUSED) const { Answer(BodyWriter().U8(result)); }
    void DoneIf(bool isDone) const { isDone ? Done() : Refuse(); }
    // A list in parts, each done and with a byte for its count; an empty one ends it.
    void DoneWithList(const std::vector<BodyWriter>& entries) const;
    void SkipRest() { Raw(Left()); }
};

// Answers some messages. Each world makes one of every class that is named by FAMILY, see server/README.md. Its own
// members last for one run of the server; what must last longer is a record of GameWorld::Of or Shared.
class Family {
public:
    explicit Family(GameWorld& world) : world(world) {}
    virtual ~Family() = default;
    Family(const Family&) = delete;

    virtual void OnStart() {}  // the other families are there now
    // A player has logged in to a game server (perhaps without a character yet), or has left it.
    virtual void OnEnter(GameAccount& account) {}
    virtual void OnLeave(GameAccount& account) {}

    using Maker = std::unique_ptr<Family> (*)(GameWorld&);
    static std::map<std::string, Maker>& Makers();

protected:
    using Handler = std::function<void(Request&)>;

    // For the requests of a type that has no kinds.
    void On(uint16_t type, Handler handler);
    // For those whose first byte is this kind. Families may share a type.
    void On(uint16_t type, uint8_t kind, Handler handler);
    // For the kinds that nobody has taken.
    void OnOtherKinds(uint16_t type, Handler handler);
    template <class Self>
    Handler Call(void (Self::*method)(Request&)) {
        return [this, method](Request& request) { (static_cast<Self*>(this)->*method)(request); };
    }
    // How requests of this type are turned down when a test wants that (Trouble::Deny, Rules.refusals).
    void MayRefuse(
        uint16_t type, Handler refuse = [](Request& request) { request.Refuse(); });

    // By the server's clock, unless this run has ended by then.
    void After(double seconds, std::function<void()> task);

    GameWorld& world;

private:
    std::shared_ptr<void> m_run = std::make_shared<bool>();
};

}  // namespace Local

#define FAMILY(Class)                                                                                        \
    static const bool s_has##Class = ::Local::Family::Makers()                                               \
                                         .emplace(#Class,                                                    \
                                                  [](GameWorld& world) -> std::unique_ptr<::Local::Family> { \
                                                      return std::make_unique<Class>(world);                 \
                                                  })                                                         \
                                         .second;
