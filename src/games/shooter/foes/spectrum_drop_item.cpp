/*
 * Drops boxes from a pool, lets them zigzag down and offers them to homing shots. Fall brings a
 * box in and starts its routine; it leaves either at the bottom, through RestoreItemBox, or when
 * shot, through RemoveItemBox, which also bursts it into items. Both give it back to the pool.
 * m_last remembers the latest drop until it leaves.
 */
#include "games/shooter/foes/spectrum_drop_item.h"

#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/foes/field_object.h"
#include "games/shooter/foes/motion.h"
#include "games/shooter/foes/spectrum_powerup_item.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/kit/target_search.h"
#include "platform/device/chance.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_ItemBox, ShotTarget, FIELDS(s, b, itemBoxSpriteNames))
REFLECT(Spectrum_DropItem, Component, METHODS(ExplodeItemBox))

// ---- A box

void Spectrum_ItemBox::OnCreate() {
    ShotTarget::OnCreate();
    dropItem = Object().GetInParents<Spectrum_DropItem>(true);
    PutAway();
}

void Spectrum_ItemBox::Fall(float sideLimit) {
    FieldObject::BringIn(*s, *b, Spectrum_Define::enumyLayer);
    Arm(HIT, 0, 0);
    m_animation = ShowFrames(s, itemBoxSpriteNames, 0.2f, true);
    m_fall = Zigzag(sideLimit);
}

Routine Spectrum_ItemBox::Zigzag(float sideLimit) {
    constexpr float BOTTOM = -680, STEP = 200;
    glm::vec3 from(Chance::Cosmetic().Int(0, 2) ? 400 : -400, 600, 0);
    for (FlightTime time; from.y > BOTTOM;) {
        glm::vec3 to(from.x < 0 ? sideLimit : -sideLimit, from.y - STEP, 0);
        // A full crossing takes 2 s: from 300 to -300 with a limit of 300. The first leg starts at
        // 400 and takes 700 / 300, about 2.3 s. sideLimit must be above 0.
        float duration = std::abs(to.x - from.x) / sideLimit;
        for (; time.Seconds() < duration; co_await NextFrame())
            Object().SetLocalPosition(glm::mix(from, to, time.Part(duration)));
        time.Pass(duration);
        from = to;
    }
    // Stays last, because it leads to PutAway, which stops m_fall, the routine running here.
    dropItem->RestoreItemBox(this);
}

void Spectrum_ItemBox::PutAway() {
    Disarm();
    m_fall.Stop();
    m_animation.Stop();
    FieldObject::PutAway(*s, *b);
}

void Spectrum_ItemBox::OnWornDown() {
    dropItem->RemoveItemBox(this);
}

// ---- All of them

void Spectrum_DropItem::OnCreate() {
    cat = PartOfScreen<Spectrum_Cat>(*this);
    split = PartOfScreen<Spectrum_PowerupItem_Split>(*this);
    m_boxes.Fill(Object().GetAllInChildren<Spectrum_ItemBox>(true));
}

void Spectrum_DropItem::DropItemBox() {
    Ref<Spectrum_ItemBox> box = m_boxes.Take();
    if (!box) return;
    m_last = box;
    box->Fall(cat->GetWidth());
}

void Spectrum_DropItem::RemoveItemBox(Ref<Spectrum_ItemBox> box) {
    // Read before the box goes back to the pool.
    glm::vec3 place = box->Object().LocalPosition();
    RestoreItemBox(box);
    split->SplitPowerupItems(place);
}

void Spectrum_DropItem::ExplodeItemBox() {
    if (m_last) RemoveItemBox(m_last);
}

void Spectrum_DropItem::RestoreItemBox(Ref<Spectrum_ItemBox> box) {
    // Only the latest box clears m_last, so ExplodeItemBox can't open one that has already left.
    if (box == m_last) m_last = nullptr;
    box->PutAway();
    m_boxes.GiveBack(box);
}

void Spectrum_DropItem::ClearItems() {
    for (Ref<Spectrum_ItemBox> box : m_boxes.All()) box->PutAway();
    m_boxes.Refill();
    m_last = nullptr;
}

// ---- As targets: the first box has this index, the next ones lower ones.

static constexpr int FIRST_BOX = -10;

bool Spectrum_DropItem::IsBox(int index) {
    // NONE is excluded so that a search without a result isn't taken for a box.
    return index <= FIRST_BOX && index != ShotTargets::NONE;
}

void Spectrum_DropItem::OfferBoxes(TargetSearch& search) const {
    for (size_t i = 0; i < m_boxes.All().size(); ++i) {
        glm::vec3 place = m_boxes.All()[i]->Object().LocalPosition();
        if (TargetSearch::IsInReach(place)) search.Offer(FIRST_BOX - int(i), place);
    }
}

bool Spectrum_DropItem::GetCloseDistance(int index, glm::vec3 bulletPosition, glm::vec3& direction) const {
    // Undoes the index made in OfferBoxes: box 2 is offered as -12, and -10 - (-12) = 2.
    return TargetSearch::Aim(bulletPosition, m_boxes.All().at(size_t(FIRST_BOX - index))->Object().LocalPosition(),
                             direction);
}
