#pragma once
#include "server/world/game_world.h"

namespace Local {

// A log-in's turn comes at once, or after those of everybody else.
inline void TakeTurn(const GameWorld& world, ServerSession& session, BodyReader body, LocalServer::Handler logIn) {
    constexpr double RUSH = 20;
    if (!world.Habits.isCrowded) return logIn(session, body);
    std::span<const uint8_t> bytes = body.Raw(body.Left());
    session.After(RUSH, [logIn, request = std::vector(bytes.begin(), bytes.end())](ServerSession& session) {
        logIn(session, BodyReader(request));
    });
}

}  // namespace Local
