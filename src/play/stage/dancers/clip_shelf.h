#pragma once
#include "assets/asset_use.h"

class AnimatorOverride;

// One controller of a dancer and the clips that are loaded into it. They are held as long as it lasts.
class ClipShelf : public Lifetime {
public:
    ClipShelf();

    void SetBase(const std::string& path);  // of a built-in controller
    // Where the clip can't be had, or there is no bundle, the slot keeps its placeholder.
    void Request(std::shared_ptr<ABInfo> bundle, const std::string& slot);
    bool IsLoading() const;
    const std::shared_ptr<AnimatorOverride>& Controller() const { return m_controller; }

private:
    std::shared_ptr<AnimatorOverride> m_controller;
    std::vector<std::unique_ptr<AssetUse>> m_uses;
};
