/*
 * Keeps the motion files that worn items bring, at most one entry per AnimationOrder, and answers
 * which of them apply. The filing methods turn an item's record into a list by motion and hand it
 * to File, which replaces an entry of the same order. Remove finds entries by the address of their
 * record and empties their places without moving the others. Winning looks for the highest order,
 * while Premium and Crafted ask only for orders of their own kind.
 */
#include "avatar/render/controllers/motion_lists.h"

#include "core/rules/custom_function_looks.h"
#include "data/catalogue/item_records.h"

namespace {

using Slot = ACCESSORY_TYPE;
using Order = AnimationOrder;
// clang-format off
constexpr std::pair<Slot, Order> ORDERS_OF_SLOTS[] = {
    {Slot::ARM_ARM, Order::Arm_Arm},           {Slot::LEG_LEG, Order::Acc_Leg},
    {Slot::ARM_HAND, Order::Acc_Hand},         {Slot::LEG_THIGH_LEFT, Order::Leg_Thigh_Left},
    {Slot::ARM_LEFT, Order::Arm_Left},         {Slot::PET, Order::Pet},
    {Slot::ARM_RIGHT, Order::Arm_Right},       {Slot::RARE_1, Order::Rare_1},
    {Slot::BACK_BACK, Order::Acc_Back},        {Slot::RARE_2, Order::Rare_2},
    {Slot::BACK_WING, Order::Acc_Wing},        {Slot::RIDING, Order::Acc_Ride},
    {Slot::CHEST_CHEST, Order::Chest_Chest},   {Slot::DUALRIDING, Order::Acc_Ride},
    {Slot::CHEST_BELLY, Order::Chest_Belly},   {Slot::WAIST_WAIST, Order::Acc_Waist},
    {Slot::CHEST_NECK, Order::Chest_Neck},     {Slot::EFFECT, Order::Effect},
    {Slot::BALLOON, Order::Balloon},           {Slot::FOLLOW_TOP, Order::Follow_Top},
    {Slot::FACE_EAR, Order::Face_Ear},         {Slot::FOLLOW_RIGHT, Order::Follow_Right},
    {Slot::FACE_EYE, Order::Face_Eye},         {Slot::FOLLOW_LEFT, Order::Follow_Left},
    {Slot::FACE_MOUTH, Order::Face_Mouth},     {Slot::LEG_ANKLE_LEFT, Order::Leg_Ankle_Left},
    {Slot::FACE_NOSE, Order::Face_Nose},       {Slot::FACE_AIR, Order::Face_Air},
    {Slot::HEAD_HEAD, Order::Acc_Head},        {Slot::BROOCH, Order::Brooch},
    {Slot::HEAD_TOP, Order::Head_Top},         {Slot::EVENT, Order::Event},
    {Slot::SPECIAL, Order::Special}};
// clang-format on

AnimationList ListOf(const EquipInfo& item) {
    // Must stand in the order of ItemMotionSlots, as the loop pairs the two by index; a slot added
    // there needs its file here, or the loop reads past the end. A motion without a file gets no
    // key, which the contains checks below rely on.
    const SharedText* files[] = {&item.AniFileNameIdle,   &item.AniFileNameIdle2, &item.AniFileNameIdle3,
                                 &item.AniFileNameWalk,   &item.AniFileNameBegin, &item.AniFileNameEnd,
                                 &item.AniFileNameSpecial};
    AnimationList list;
    for (size_t i = 0; i < ItemMotionSlots.size(); ++i)
        if (!files[i]->empty()) list[ItemMotionSlots[i]] = files[i]->str();
    return list;
}

}  // namespace

AnimationOrder MotionLists::OrderOf(PARTS_TYPE type) {
    switch (type) {
        case PARTS_TYPE::PART_HAIR:
            return AnimationOrder::Part_Hair;
        case PARTS_TYPE::PART_TUNIC:
            return AnimationOrder::Part_Tunic;
        case PARTS_TYPE::PART_PANTS:
            return AnimationOrder::Part_Pants;
        case PARTS_TYPE::PART_SHOES:
            return AnimationOrder::Part_Shoes;
        default:
            return AnimationOrder::None;
    }
}

AnimationOrder MotionLists::OrderOf(const AccessoryInfo& item) {
    // Premium is asked before the slot, so a premium ride is filed as premium and not under
    // Acc_Ride.
    if (item.Premium == 1) return AnimationOrder::Acc_PremiumTrigger;
    if (item.Premium == 2) return AnimationOrder::Acc_PremiumPlay;
    for (auto [slot, order] : ORDERS_OF_SLOTS)
        if (slot == item.Type) return order;
    return AnimationOrder::None;
}

// ---- Filing

void MotionLists::FilePart(const PartsInfo& item) {
    AnimationOrder order = OrderOf(item.Type);
    if (order == AnimationOrder::None) return;
    // Clothes without an idle bring no motions, even if they name a walk, and they clear what was
    // filed under their order before.
    if (item.AniFileNameIdle.empty()) {
        if (const Entry* earlier = Find(order)) Remove(earlier->item);
        return;
    }
    AnimationList list = ListOf(item);
    // An empty name still makes a key, so Winning won't fill in "Walk" from another item.
    list["Walk"] = item.AniFileNameWalk.str();  // clothes that have an idle bring the walk of its family, named or not
    File({order, &item, std::move(list)});
}

void MotionLists::FileAccessory(const AccessoryInfo& item) {
    if (item.AniFileNameIdle.empty() && item.AniFileNameSpecial.empty()) return;
    AnimationOrder order = OrderOf(item);
    if (order != AnimationOrder::None || item.Premium != 0) File({order, &item, ListOf(item)});
}

void MotionLists::FileCrafted(AnimationOrder order, const EquipInfo& item) {
    AnimationList list = ListOf(item);
    const Entry* earlier = Find(order);
    // Gives way to an entry that is there already, unless that one has a "SpecialEmotion"; then it
    // is replaced.
    if (!list.empty() && (!earlier || earlier->list.contains("SpecialEmotion"))) File({order, &item, std::move(list)});
}

void MotionLists::File(Entry entry) {
    auto place =
        std::ranges::find_if(m_entries, [&](const auto& other) { return other && other->order == entry.order; });
    if (place != m_entries.end()) {
        place->emplace(std::move(entry));
    } else if (m_freePlaces.empty()) {
        m_entries.emplace_back(std::move(entry));
    } else {
        // If places 1 and 3 were emptied in that order, the next new entry goes to 3 and the one
        // after it to 1.
        m_entries[m_freePlaces.back()].emplace(std::move(entry));
        m_freePlaces.pop_back();
    }
}

void MotionLists::Remove(const EquipInfo* item) {
    for (size_t place = 0; place < m_entries.size(); ++place) {
        // The search goes on after a match, as FileCrafted can file one item under several orders.
        if (!m_entries[place] || m_entries[place]->item != item) continue;
        m_entries[place].reset();
        m_freePlaces.push_back(place);
    }
}

void MotionLists::Clear() {
    m_entries.clear();
    // Free places left over would point past the end of the emptied m_entries.
    m_freePlaces.clear();
}

// ---- Asking

const MotionLists::Entry* MotionLists::Find(AnimationOrder order) const {
    for (const std::optional<Entry>& entry : m_entries)
        if (entry && entry->order == order) return &*entry;
    return nullptr;
}

AnimationList MotionLists::Of(AnimationOrder order) const {
    const Entry* entry = Find(order);
    return entry ? entry->list : AnimationList();
}

AnimationList MotionLists::Winning(AnimationOrder& order) const {
    order = AnimationOrder::None;
    const Entry* lastWithIdle = nullptr;
    for (const std::optional<Entry>& entry : m_entries) {
        // Only an entry that outranks those before it counts, for the idle too, so places matter.
        // Order 3 with an idle in place 0 and order 7 without one in place 1 give 7's list with
        // 3's motions added; the other way round, 3 is passed over and nothing is added.
        if (!entry || entry->order <= order) continue;
        order = entry->order;
        if (entry->list.contains("Stand1")) lastWithIdle = &*entry;
    }
    if (order == AnimationOrder::None) return {};
    // The winner's own files stay, as emplace adds only the motions that it lacks.
    AnimationList list = Of(order);
    if (lastWithIdle)
        for (const auto& [motion, file] : lastWithIdle->list) list.emplace(motion, file);
    return list;
}

AnimationList MotionLists::Premium() const {
    return Of(Has(AnimationOrder::Acc_PremiumTrigger) ? AnimationOrder::Acc_PremiumTrigger
                                                      : AnimationOrder::Acc_PremiumPlay);
}

AnimationList MotionLists::Crafted() const {
    AnimationList crafted;
    for (const std::optional<Entry>& entry : m_entries) {
        if (!entry || !CustomFunction::IsAnimationAlchemy(entry->order)) continue;
        const AnimationList& list = entry->list;
        // An entry with an idle is left out. Of several without one, the last in place gives the
        // "SpecialEmotion".
        bool hasIdle = list.contains("Stand1") || list.contains("Stand2") || list.contains("Stand3");
        if (!hasIdle && list.contains("SpecialEmotion")) crafted["SpecialEmotion"] = list.at("SpecialEmotion");
    }
    return crafted;
}
