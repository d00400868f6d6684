/*
 * Routes requests by their type and kind to one handler, after checks that are the same for every
 * family. Add fills the table and hooks the type up to the game server; Connect then reads the
 * session's key, picks the handler and lets Refuses step in before it. Bytes that a handler leaves
 * unread count as an error.
 */
#include "server/world/switchboard.h"

#include "platform/scene/log.h"

namespace Local {

void Switchboard::Add(uint16_t type, int kind, Handler handler) {
    std::map<int, Handler>& kinds = m_handlers[type];
    // A type is taken either whole or by kinds: after WHOLE_TYPE no kind can be added, nor
    // WHOLE_TYPE after a kind.
    if (kinds.contains(kind) || kinds.contains(WHOLE_TYPE) || (kind == WHOLE_TYPE && !kinds.empty()))
        throw std::logic_error(fmt::format("two families answer message {}, kind {}", type, kind));
    kinds[kind] = std::move(handler);
    m_world.Game.On(type, [this, type](ServerSession& session, BodyReader body) { Connect(session, type, body); });
}

void Switchboard::Connect(ServerSession& session, uint16_t type, BodyReader body) {
    constexpr uint16_t BLUEPRINTS = 376, RECORDS = 381;
    constexpr int TOP_RECORD = 2;
    if (GameWorld::HasLeft(session)) return;  // a song plays on for the second in which its client quits
    GameAccount& account = m_world.AccountOf(session);
    if (!account.HasKey(body.U64()))
        throw std::runtime_error(fmt::format("message {} has another session's key", type));
    const std::map<int, Handler>& kinds = m_handlers.at(type);
    Request request{body, m_world, session, account, type};
    if (!kinds.contains(WHOLE_TYPE)) request.kind = request.U8();
    int kind = request.kind ? *request.kind : WHOLE_TYPE;

    auto handler = kinds.find(kinds.contains(kind) ? kind : OTHER_KINDS);
    if (handler == kinds.end())
        return Log::Warning("the local server has no answer to message {}, kind {}", type, kind);
    bool isVague = type == BLUEPRINTS || (type == RECORDS && kind == TOP_RECORD);
    // The handler was already chosen by the kind asked for; only what it finds in the request
    // becomes 1.
    if (isVague && m_world.Habits.answersAsKindOne) request.kind = 1;
    if (Refuses(request)) return;
    handler->second(request);
    if (request.Left() != 0)
        throw std::runtime_error(fmt::format("message {}, kind {}, is {} bytes too long", type, kind, request.Left()));
}

bool Switchboard::Refuses(Request& request) {
    auto refusal = m_refusals.find(request.type);
    int& refusals = m_world.Rules.refusals;
    // A count of 2 refuses two requests and then stops, while a negative one never runs out. Types
    // without a refusal don't use it up.
    if (refusal == m_refusals.end() || (refusals == 0 && m_world.Game.CurrentTrouble() != Trouble::Deny)) return false;
    if (refusals > 0) --refusals;
    refusal->second(request);
    return true;
}

}  // namespace Local
