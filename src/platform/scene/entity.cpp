/*
 * Gives each entity a slot in one shared table and a generation that sets it apart from earlier
 * users of that slot. A Ref compares its generation with the slot's, so raising it on destruction
 * turns old references to none.
 */
#include "platform/scene/entity.h"

#include "platform/scene/log.h"

namespace detail {

namespace {
// Never freed: references may still be asked while the process ends.
std::vector<EntitySlot>& Slots() {
    // Slot 0 never gets an entity: a default Ref points there and so reads as none.
    static auto& slots = *new std::vector<EntitySlot>{{nullptr, 0}};
    return slots;
}
std::vector<uint32_t>& FreeSlots() {
    static auto& free = *new std::vector<uint32_t>;
    return free;
}
}  // namespace

EntitySlot* g_entitySlots = Slots().data();

void ThrowNoneReference(const char* type) {
    std::string_view text = type;
    size_t from = text.find("T = ");
    size_t to = text.find_first_of("];", from);
    // From "[T = Button]" this takes "Button": from + 4 skips "T = ".
    std::string name = from == text.npos ? "?" : std::string(text.substr(from + 4, to - from - 4));
    throw Error("A none reference to " + name + " was used");
}

}  // namespace detail

Error::Error(const std::string& text) : std::runtime_error(text), m_stack(Log::CaptureStack(1)) {}

Entity::Entity() {
    auto& slots = detail::Slots();
    auto& free = detail::FreeSlots();
    if (free.empty()) {
        m_index = uint32_t(slots.size());
        slots.push_back({nullptr, 0});
        // Growing may move the table, and Ref reads through this pointer.
        detail::g_entitySlots = slots.data();
    } else {
        m_index = free.back();
        free.pop_back();
    }
    detail::EntitySlot& slot = slots[m_index];
    slot.entity = this;
    // A new slot goes to 1 here and to 2 on destruction, so its next entity gets 3.
    m_generation = ++slot.generation;
}

Entity::~Entity() {
    detail::EntitySlot& slot = detail::Slots()[m_index];
    slot.entity = nullptr;
    ++slot.generation;
    detail::FreeSlots().push_back(m_index);
}
