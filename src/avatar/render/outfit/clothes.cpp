/*
 * Dresses the avatar in single parts or in one set that covers several of them. ChangePart and
 * EquipSet look an id up and pass the item to PutOn, which records it as the wish, files its
 * motions and loads; WearPart or WearSet then puts the model on. When a load fails, KeepOldPart
 * goes back to the worn part or the default, and StandInFor fills the places that the set covers.
 * The face goes to m_avatar.face and has no slot in m_parts. TakeOff keeps the wishes for
 * PutOnAgain.
 */
#include "avatar/render/outfit/clothes.h"

#include "avatar/model/char_info.h"
#include "avatar/model/figure_char.h"
#include "avatar/render/avatar_pieces.h"
#include "core/rules/helper.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"

namespace {

const PartsInfo* DefaultPart(FIGURE figure, PARTS_TYPE type) {
    std::shared_ptr<FigureChar> look = ItemManager::Item()->GetDefaultFigureInfo(figure);
    return look ? ItemManager::Item()->GetPartsItem(look->Part(type)) : nullptr;
}

}  // namespace

// ---- Parts

void Clothes::ChangePart(PARTS_TYPE type, int id) {
    if (id == -1) return RemovePart(type);
    bool isFace = type == PARTS_TYPE::PART_FACE;
    // For the face 0 means no change; other parts look it up like any id.
    if (isFace && id == 0) return;
    // An unknown id leaves the avatar dressed: a part falls back to what is worn or to the
    // default, and the face takes the default only if it has no model.
    if (const PartsInfo* item = ItemManager::Item()->GetPartsItem(id))
        PutOn(type, *item);
    else if (!isFace)
        KeepOldPart(type);
    else if (!m_avatar.face.Object())
        PutOnDefault(type, nullptr);
}

void Clothes::PutOn(PARTS_TYPE type, const PartsInfo& item) {
    if (type == PARTS_TYPE::PART_FACE) return m_avatar.face.PutOn(item);
    ModelSlot& slot = m_parts[type];
    if (slot.wish == &item && (slot.Coming() || slot.WornItem() == &item)) return;
    slot.wish = &item;
    slot.Cancel();
    m_avatar.motions.FilePart(item);
    // Without a body the wish waits for PutOnAgain.
    if (slot.WornItem() == &item || !Body()) return;
    // Same model, other item: only the dyes change.
    if (slot.Worn() && slot.WornItem()->m_assetName == item.m_assetName)
        return m_avatar.fitter.Redye(*slot.Worn(), item, false);
    slot.Load(ModelSlot::Order::Of(item), {this, [this, type] { WearPart(type); }},
              {this, [this, type] { KeepOldPart(type); }});
}

void Clothes::WearPart(PARTS_TYPE type) {
    ModelSlot& slot = m_parts[type];
    if (!Body()) return slot.Cancel();
    m_avatar.fitter.TakeOff(slot);
    HeldModel& part = slot.Wear();
    ModelFitter::Fit fit = ModelFitter::Fit::Of(*part.item);
    fit.role = {MotionLists::OrderOf(type), false};
    m_avatar.fitter.FitBoned(*part.object, fit);
    m_avatar.fitter.AddParticle(part);
    EventHub::EndLoadingObject();
}

void Clothes::KeepOldPart(PARTS_TYPE type) {
    ModelSlot& slot = m_parts[type];
    const EquipInfo* failed = std::exchange(slot.wish, nullptr);
    // Asked before Cancel clears it. A wish that wasn't coming any more is passed on, so
    // PutOnDefault won't ask for it again; a default that can't load would otherwise be tried
    // without end.
    bool wasComing = slot.Coming();
    slot.Cancel();
    m_avatar.motions.Remove(failed);
    // The wish is empty now, so PutOn files the motions again and stops at the worn item.
    if (slot.Worn())
        PutOn(type, static_cast<const PartsInfo&>(*slot.WornItem()));
    else
        PutOnDefault(type, wasComing ? nullptr : failed);
}

void Clothes::PutOnDefault(PARTS_TYPE type, const EquipInfo* failed) {
    const PartsInfo* item = DefaultPart(m_avatar.body.Figure(), type);
    if (item && item != failed) PutOn(type, *item);
}

void Clothes::RemovePart(PARTS_TYPE type) {
    if (type == PARTS_TYPE::PART_FACE) return m_avatar.face.Remove();
    ModelSlot& slot = m_parts[type];
    m_avatar.motions.Remove(std::exchange(slot.wish, nullptr));
    slot.Cancel();
    m_avatar.fitter.TakeOff(slot);
}

// ---- The set

void Clothes::EquipSet(int id) {
    const SetInfo* item = ItemManager::Item()->GetSetItem(id);
    // An unknown id leaves the present set on.
    if (!item || (item == m_set.wish && (m_set.Coming() || m_set.Worn()))) return;
    RemoveSet();
    PutOn(*item);
}

void Clothes::PutOn(const SetInfo& item) {
    m_set.wish = &item;
    m_avatar.motions.FileCrafted(AnimationOrder::Set, item);
    if (!Body()) return;
    m_set.Load(ModelSlot::Order::Of(item), {this, &Clothes::WearSet}, {this, [this, &item] { StandInFor(item); }});
}

void Clothes::WearSet() {
    if (!Body()) return m_set.Cancel();
    HeldModel& set = m_set.Wear();
    SET_TYPE type = static_cast<const SetInfo&>(*set.item).Type;
    // Only now, with the set there, do the covered parts go. Their wishes go too, so PutOnAgain
    // doesn't load them under the set.
    for (PARTS_TYPE part : BODY_PARTS)
        if (Helper::IsContainSetParts(part, type)) RemovePart(part);
    ModelFitter::Fit fit = ModelFitter::Fit::Of(*set.item);
    fit.hasShoes = Helper::IsContainSetParts(PARTS_TYPE::PART_SHOES, type);
    // A set with shoes keeps the role that Fit::Of gives.
    if (!fit.hasShoes) fit.role = {AnimationOrder::Set, false};
    m_avatar.fitter.FitBoned(*set.object, fit);
    m_avatar.fitter.AddParticle(set);
    EventHub::EndLoadingObject();
}

// The parts that it covers were taken off for it.
void Clothes::StandInFor(const SetInfo& item) {
    RemoveSet();
    FigureChar underneath = Info() ? Info()->GetFigureChar() : FigureChar();
    for (PARTS_TYPE part : BODY_PARTS) {
        if (!Helper::IsContainSetParts(part, item.Type)) continue;
        // An id of 0 or less stands for no choice and brings the default.
        underneath.Part(part) > 0 ? ChangePart(part, underneath.Part(part)) : PutOnDefault(part, nullptr);
    }
}

void Clothes::RemoveSet() {
    // Brings back none of the parts that WearSet removed.
    m_avatar.motions.Remove(std::exchange(m_set.wish, nullptr));
    m_set.Cancel();
    m_avatar.fitter.TakeOff(m_set);
}

// ---- All of them

void Clothes::CancelLoads() {
    for (auto& [type, slot] : m_parts) slot.Cancel();
    m_set.Cancel();
}

void Clothes::TakeOff() {
    CancelLoads();
    for (auto& [type, slot] : m_parts) m_avatar.fitter.TakeOff(slot);
    m_avatar.fitter.TakeOff(m_set);
}

void Clothes::PutOnAgain() {
    if (m_set.wish) PutOn(static_cast<const SetInfo&>(*m_set.wish));
    for (auto& [type, slot] : m_parts)
        if (slot.wish) PutOn(type, static_cast<const PartsInfo&>(*slot.wish));
}

void Clothes::Clear() {
    for (PARTS_TYPE part : BODY_PARTS) RemovePart(part);
    RemoveSet();
}

Ref<SceneObject> Clothes::Object(PARTS_TYPE type) const {
    auto found = m_parts.find(type);
    return found == m_parts.end() ? nullptr : found->second.Object();
}

std::vector<Ref<SceneObject>> Clothes::Objects() const {
    // The set's object may be null, like those of empty slots; the erase below drops them.
    std::vector<Ref<SceneObject>> objects{m_set.Object()};
    for (const auto& [type, slot] : m_parts) objects.push_back(slot.Object());
    std::erase(objects, nullptr);
    return objects;
}

std::vector<const HeldModel*> Clothes::ComingParts() const {
    // The set isn't listed here, though IsLoading counts it.
    std::vector<const HeldModel*> coming;
    for (const auto& [type, slot] : m_parts)
        if (slot.Coming()) coming.push_back(slot.Coming());
    return coming;
}

bool Clothes::IsLoading() const {
    return m_set.Coming() || std::ranges::any_of(m_parts, [](const auto& part) { return part.second.IsLoading(); });
}
