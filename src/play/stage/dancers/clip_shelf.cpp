/*
 * Loads clips into the named slots of one override controller and keeps a use for each request, by
 * which IsLoading can tell whether one is still pending.
 */
#include "play/stage/dancers/clip_shelf.h"

#include "platform/stage/animator_controller.h"

ClipShelf::ClipShelf() : m_controller(std::make_shared<AnimatorOverride>()) {}

void ClipShelf::SetBase(const std::string& path) {
    m_controller->SetBase(LoadAsset<const AnimatorController>(path));
}

void ClipShelf::Request(std::shared_ptr<ABInfo> bundle, const std::string& slot) {
    // Leaves no use behind, so IsLoading doesn't wait for it.
    if (!bundle) return;
    auto install = [this, slot](std::shared_ptr<AnimationClip> clip) { m_controller->SetClip(slot, std::move(clip)); };
    m_uses.emplace_back(std::make_unique<AssetUse>())->LoadClip(std::move(bundle), {this, install});
}

bool ClipShelf::IsLoading() const {
    return std::ranges::any_of(m_uses, [](const auto& use) { return use->IsPending(); });
}
