/*
 * Gathers the clips of a new override controller while the previous one can still play.
 * BeginController sets the held bundles aside, Load fills one slot at a time, and
 * CompleteController covers the slots that are left and hands the controller over; only after that
 * may the retired bundles be released. Put changes a clip alone, whereas Empty also drops its
 * bundle.
 */
#include "avatar/animation/controllers/clip_slots.h"

#include "platform/stage/animator_controller.h"

REFLECT(ClipSlots, AnimationPart)

void ClipSlots::BeginController(const std::string& basePath) {
    m_loading.reset();
    for (auto& [slot, held] : std::exchange(m_held, {})) m_retired.push_back(std::move(held));
    m_controller = std::make_shared<AnimatorOverride>(LoadAsset<const AnimatorController>(basePath));
    if (m_controller->Base()) m_controller->SetName(m_controller->Base()->Name());
}

std::shared_ptr<AnimatorOverride> ClipSlots::CompleteController() {
    if (!m_controller->Base()) return m_controller;
    for (const auto& placeholder : m_controller->Base()->Slots())
        if (m_controller->GetClip(placeholder->Name()) == placeholder) Empty(placeholder->Name());
    return m_controller;
}

Routine ClipSlots::Load(std::string slot, std::shared_ptr<ABInfo> address) {
    m_loadingSlot = slot;
    m_loading = std::make_unique<AssetUse>();
    Ref<AssetUse> load = m_loading.get();
    load->LoadClip(address, {this, [this, slot](std::shared_ptr<AnimationClip> clip) {
                                 Put(slot, clip);
                                 // The new bundle takes its place only after Put, so the one it
                                 // replaces is not dropped while the controller still refers to
                                 // its clip.
                                 m_held[slot] = std::move(m_loading);
                             }});
    co_await Until([load] { return !load || !load->IsPending(); });
}

void ClipSlots::CancelLoad(const std::string& slot) {
    if (m_loadingSlot == slot) m_loading.reset();
}

void ClipSlots::Put(const std::string& slot, std::shared_ptr<AnimationClip> clip) {
    if (!m_controller) return;
    m_controller->SetClip(slot, clip || slot == "Stand1" ? std::move(clip) : m_controller->GetClip("Stand1"));
}

void ClipSlots::Empty(const std::string& slot) {
    Put(slot, nullptr);
    m_held.erase(slot);
}
