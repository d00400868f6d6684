/*
 * Builds the answers to requests and enters the handlers of the families in the world's
 * switchboard. A family does that in its constructor, so the switchboard has to exist before the
 * first family is made.
 */
#include "server/world/family.h"

#include "server/link/server_loop.h"
#include "server/world/switchboard.h"

namespace Local {

// A request of type 430 and kind 2 is answered by type 431, whose body begins with 2 and then the
// result.
void Request::Answer(const BodyWriter& body) const {
    BodyWriter answer;
    if (kind) answer.U8(*kind);
    session.Send(type + 1, answer.Raw(body));
}

void Request::DoneWithList(const std::vector<BodyWriter>& entries) const {
    // Fewer than the count byte could say, so that no message outgrows the client's buffer.
    constexpr size_t MOST_ENTRIES = 100;
    // 250 entries go out as parts of 100, 100 and 50, then the closing 0; no entries send just the
    // 0.
    for (size_t first = 0; first < entries.size(); first += MOST_ENTRIES) {
        size_t count = std::min(MOST_ENTRIES, entries.size() - first);
        BodyWriter part;
        part.U8(uint8_t(count));
        for (const BodyWriter& entry : std::span(entries).subspan(first, count)) part.Raw(entry);
        Done(part);
    }
    Done(BodyWriter().U8(0));
}

// FAMILY fills this map while statics are initialized, in no fixed order between source files.
// Being local, the map is there at the first call.
std::map<std::string, Family::Maker>& Family::Makers() {
    static std::map<std::string, Maker> makers;
    return makers;
}

void Family::On(uint16_t type, Handler handler) {
    world.m_switchboard->Add(type, Switchboard::WHOLE_TYPE, std::move(handler));
}

void Family::On(uint16_t type, uint8_t kind, Handler handler) {
    world.m_switchboard->Add(type, kind, std::move(handler));
}

void Family::OnOtherKinds(uint16_t type, Handler handler) {
    world.m_switchboard->Add(type, Switchboard::OTHER_KINDS, std::move(handler));
}

void Family::MayRefuse(uint16_t type, Handler refuse) {
    world.m_switchboard->AddRefusal(type, std::move(refuse));
}

void Family::After(double seconds, std::function<void()> task) {
    ServerLoop::After(seconds, m_run, std::move(task));
}

}  // namespace Local
