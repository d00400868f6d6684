#pragma once
#include "assets/asset_use.h"
#include "platform/scene/component.h"

class TextureWidget;

// Fills the picture on its object from a bundle, and lets go of the bundle when it shows something else or ends.
class TextureAsset : public Component {
    COMPONENT(TextureAsset)
public:
    using Info = std::shared_ptr<ABInfo>;
    using Told = Callback<void(bool hasCome)>;

    // The picture that is there already, or on its way, stays. `told` hears of arrival or failure, but not of a picture
    // that another one replaces meanwhile.
    void SetTexture(Info info, Told told = {});
    void SetTexture_Icon(Info info) { SetTexture(std::move(info)); }
    void DestroyTextureAsset();
    void Remove() { DestroyTextureAsset(); }
    bool IsLoading() const { return m_use && m_use->IsPending(); }

    // Without a picture all are 0.
    int Width() const;
    int Height() const;
    float Alpha() const;
    void SetWidth(int width);
    void SetHeight(int height);
    void SetAlpha(float alpha);

    void OnDestroy() override { DestroyTextureAsset(); }

private:
    Ref<TextureWidget> Tex() const;
    bool IsPresent(const Info& info) const;
    void Arrived(AssetUse::Picture picture);

    Info m_info;  // what is shown or on its way
    std::unique_ptr<AssetUse> m_use;
    Told m_told;
};
