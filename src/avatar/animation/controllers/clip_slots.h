#pragma once
#include "assets/asset_use.h"
#include "avatar/animation/driver/animation_part.h"

class AnimatorOverride;

// The avatar's newest controller and the bundles of its clips. A slot holds one bundle, until another clip or another
// controller takes its place. A slot without a clip shows the first idle: never the skeleton's rest pose.
class ClipSlots : public AnimationPart {
    COMPONENT(ClipSlots)
public:
    // The old controller plays on until the new one is complete, and its bundles are held so long: those that both
    // use are never unloaded in between.
    void BeginController(const std::string& basePath);
    std::shared_ptr<AnimatorOverride> CompleteController();
    void ReleaseOldController() { m_retired.clear(); }
    const std::shared_ptr<AnimatorOverride>& Controller() const { return m_controller; }

    // One load at a time: it takes the place of one that is under way. So does the beginning of a controller.
    Routine Load(std::string slot, std::shared_ptr<ABInfo> address);
    void CancelLoad(const std::string& slot);

    void Put(const std::string& slot, std::shared_ptr<AnimationClip> clip);  // whose bundle somebody else holds
    void Empty(const std::string& slot);

private:
    std::shared_ptr<AnimatorOverride> m_controller;
    std::map<std::string, std::unique_ptr<AssetUse>> m_held;
    std::vector<std::unique_ptr<AssetUse>> m_retired;
    std::unique_ptr<AssetUse> m_loading;
    std::string m_loadingSlot;
};
