#pragma once
#include "server/world/family.h"

namespace Local {

// Checks who sends a request to a game server, and hands it to the family that has taken its type and kind.
class Switchboard {
public:
    using Handler = std::function<void(Request&)>;
    static constexpr int WHOLE_TYPE = -2, OTHER_KINDS = -1;

    explicit Switchboard(GameWorld& world) : m_world(world) {}
    void Add(uint16_t type, int kind, Handler handler);  // throws when somebody else has it
    void AddRefusal(uint16_t type, Handler refuse) { m_refusals[type] = std::move(refuse); }

private:
    void Connect(ServerSession& session, uint16_t type, BodyReader body);
    bool Refuses(Request& request);

    GameWorld& m_world;
    std::map<uint16_t, std::map<int, Handler>> m_handlers;
    std::map<uint16_t, Handler> m_refusals;
};

}  // namespace Local
