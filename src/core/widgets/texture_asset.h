#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/component.h"

class Texture;
class TextureWidget;
struct ABInfo;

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
    bool IsLoading() const { return m_ID >= 0; }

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
    void Arrived(std::shared_ptr<Texture> texture, std::string name, int id);

    int m_ID = -1;  // the load that is on its way
    Info m_LoadingInfo, m_NowInfo;
    Told m_told;
};
