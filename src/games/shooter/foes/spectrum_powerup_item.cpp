/*
 * Lets bursts of three items fly out of a point, bounce about the field and vanish after ten
 * seconds unless the cat takes one. SplitPowerupItems finds a burst that isn't flying, SetItems
 * chooses what its items are, and Fly moves them and starts their blinking near the end. A touched
 * item reports its burst and type to its parent, which removes the whole burst and then upgrades
 * the cat. A burst's running flight is what marks it as in use.
 */
#include "games/shooter/foes/spectrum_powerup_item.h"

#include "core/rules/math_const.h"
#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/foes/draw.h"
#include "games/shooter/foes/field_object.h"
#include "games/shooter/foes/motion.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_PowerupItem, Component, FIELDS(spr, boxCol))
REFLECT(Spectrum_PowerupItem_Split, Component)

using Define = Spectrum_Define;

// ---- An item

void Spectrum_PowerupItem::SetItem(const std::string& spriteName, const std::string& spriteGlowName, int type,
                                   size_t slot) {
    itemType = type;
    m_slot = slot;
    FieldObject::BringIn(*spr, *boxCol, Define::itemLayer);
    // The two pictures alternate every 0.2 seconds; a bonus passes the same name twice and so
    // looks still.
    m_animation = ShowFrames(spr, {spriteName, spriteGlowName}, 0.2f, true);
}

void Spectrum_PowerupItem::BlinkItem() {
    m_blink = Blink();
}

// Goes dark at each of these times and returns 0.1 seconds later, at ever shorter gaps. After the
// last time it stays dark: blinking starts 7.5 seconds into the flight, so 2.5 more is just when
// the flight ends and removes the item.
Routine Spectrum_PowerupItem::Blink() {
    constexpr float TIMES[] = {1, 1.5f, 1.75f, 2, 2.125f, 2.25f, 2.375f, 2.5f};
    FlightTime time;
    for (float at : TIMES) {
        co_await Until([time, at] { return time.Seconds() >= at; });
        spr->SetAlpha(0);
        if (at == std::end(TIMES)[-1]) break;
        co_await RealSeconds(0.1);
        spr->SetAlpha(1);
    }
}

void Spectrum_PowerupItem::RemoveItem() {
    m_animation.Stop();
    // A blink left running would show the item again after it was put away.
    m_blink.Stop();
    FieldObject::PutAway(*spr, *boxCol);
}

void Spectrum_PowerupItem::OnTriggerEnter2D(Collider2D&) {
    // Ignores a contact that arrives with the collider off, as when two items of a burst are
    // touched together and the first has already removed both.
    if (boxCol->IsEnabled()) Object().GetInParents<Spectrum_PowerupItem_Split>(true)->TakeItem(m_slot, itemType);
}

// ---- The bursts

void Spectrum_PowerupItem_Split::OnCreate() {
    cat = PartOfScreen<Spectrum_Cat>(*this);
    auto items = Object().GetAllInChildren<Spectrum_PowerupItem>(true);
    m_bursts.resize(items.size() / ITEMS);
    // Items are grouped by their order among the children: number 4 is item 1 of burst 1. A
    // remainder too small for a burst stays unused, so 7 items make 2 bursts.
    for (size_t i = 0; i < m_bursts.size() * ITEMS; ++i) m_bursts[i / ITEMS].items[i % ITEMS] = items[i];
}

void Spectrum_PowerupItem_Split::SplitPowerupItems(glm::vec3 position) {
    auto free = std::ranges::find_if_not(m_bursts, [](const Burst& burst) { return burst.flight.IsRunning(); });
    // With every burst in flight the new one is dropped.
    if (free == m_bursts.end()) return;
    auto slot = size_t(free - m_bursts.begin());
    SetItems(slot);
    free->flight = Fly(slot, position);
}

// What the cat can still raise, each at most once, and then bonuses.
void Spectrum_PowerupItem_Split::SetItems(size_t slot) {
    std::vector<int> types = cat->GetPowerupItemTypes(), bonuses = {0, 1, 2, 3, 4, 5};
    for (Ref<Spectrum_PowerupItem> item : m_bursts[slot].items) {
        if (types.empty()) {
            // If the cat can still raise one type, the first item is that and the other two are
            // different bonuses. Bonus numbers follow the bullet types, so one number tells the
            // cat which it took.
            int bonus = DrawFrom(bonuses);
            const std::string& name = Define::bonusItemNames.at(size_t(bonus));
            item->SetItem(name, name, Define::BULLET_TYPES + bonus, slot);
        } else {
            int type = DrawFrom(types);
            const std::string& name = Define::itemNames.at(size_t(type));
            item->SetItem(name, name + "_glow", type, slot);
        }
    }
}

namespace {

// Flies straight on, and bounces off the sides it meets.
struct BouncingItem {
    glm::vec3 from, velocity;
    FlightTime time;

    glm::vec3 Place(glm::vec2 limits) {
        // Measured from the start of the present leg; a bounce begins a new leg with its own start
        // and time.
        glm::vec3 place = from + velocity * time.Seconds();
        for (int axis : {0, 1}) {
            if (std::abs(place[axis]) < limits[axis]) continue;
            // Away from the side, wherever it came from.
            float side = place[axis] < 0 ? -1.f : 1.f;
            place[axis] = side * limits[axis];
            // Sets the sign instead of flipping it. At the left side `side` is -1 and the speed
            // becomes positive, even if it was so already; a flip would then send the item
            // outwards.
            velocity[axis] = -side * std::abs(velocity[axis]);
            from = place;
            time = {};
            // One side per frame is enough: in a corner the other axis is over its limit on the
            // next frame too, and is turned then.
            break;
        }
        return place;
    }
};

}  // namespace

Routine Spectrum_PowerupItem_Split::Fly(size_t slot, glm::vec3 position) {
    constexpr float SPEED = 240, BLINKS_AFTER = 7.5f, DURATION = 10, HEIGHT = 630;
    glm::vec2 limits(cat->GetWidth(), HEIGHT);
    int angle = Chance::Cosmetic().Int(0, 360);
    // A drawn 90 becomes 95, and the others 215 and 335. Steps of 120 keep the last digit, so
    // checking the first angle covers all three.
    if (angle % 10 == 0) angle += 5;  // none flies straight up, down or sideways
    std::array<BouncingItem, ITEMS> flights;
    for (BouncingItem& flight : flights) {
        glm::vec3 start = MathConst::GetAngleDistancePosition(position, float(angle), 50);
        // A box may burst near a side, so starts are pulled into the field. The direction is taken
        // from the pulled start, and may therefore differ from the drawn angle.
        flight.from = glm::vec3(glm::clamp(glm::vec2(start), -limits, limits), 0);
        flight.velocity = MathConst::GetDirection(position, flight.from) * SPEED;
        angle += 120;
    }
    bool isBlinking = false;
    for (FlightTime time; time.Seconds() < DURATION; co_await NextFrame()) {
        for (size_t i = 0; i < ITEMS; ++i) m_bursts[slot].items[i]->Object().SetLocalPosition(flights[i].Place(limits));
        if (isBlinking || time.Seconds() < BLINKS_AFTER) continue;
        // BlinkItem must run once; calling it each frame would start the blinking over and over.
        isBlinking = true;
        for (Ref<Spectrum_PowerupItem> item : m_bursts[slot].items) item->BlinkItem();
    }
    RemovePowerupItems(m_bursts[slot]);
}

void Spectrum_PowerupItem_Split::RemovePowerupItems(Burst& burst) {
    // Stopping the flight keeps it from moving the items any further, and frees the burst for the
    // next split.
    burst.flight.Stop();
    for (Ref<Spectrum_PowerupItem> item : burst.items) item->RemoveItem();
}

void Spectrum_PowerupItem_Split::TakeItem(size_t slot, int itemType) {
    // The whole burst goes first, so no second item of it can be taken.
    RemovePowerupItems(m_bursts.at(slot));
    cat->UpgradeItem(itemType);
}

bool Spectrum_PowerupItem_Split::CheckPowerupItem() const {
    return std::ranges::any_of(m_bursts, [](const Burst& burst) { return burst.flight.IsRunning(); });
}

void Spectrum_PowerupItem_Split::ClearItems() {
    for (Burst& burst : m_bursts) RemovePowerupItems(burst);
}
