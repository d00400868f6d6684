#include "core/widgets/texture_asset.h"

#include "assets/asset_bundle_loader.h"
#include "platform/ui/sprite.h"

REFLECT(TextureAsset, Component, METHODS(Remove))

Ref<TextureWidget> TextureAsset::Tex() const {
    return Object().Get<TextureWidget>();
}

// Lists fill their rows again and again: a picture that stays doesn't blink.
bool TextureAsset::IsPresent(const Info& info) const {
    const Info& present = IsLoading() ? m_LoadingInfo : m_NowInfo;
    return info && present && info->AssetName == present->AssetName && info->Path == present->Path;
}

void TextureAsset::SetTexture(Info info, Told told) {
    if (IsPresent(info)) {
        m_told = std::move(told);
        if (!IsLoading()) std::exchange(m_told, {})(true);
        return;
    }
    DestroyTextureAsset();
    if (!info) return told(false);
    AssetBundleLoader& loader = *AssetBundleLoader::Inst();
    m_LoadingInfo = info;
    m_told = std::move(told);
    m_ID = loader.ID();
    auto failed = [this, id = m_ID] {
        if (m_ID != id) return;
        m_ID = -1;
        m_LoadingInfo = nullptr;
        std::exchange(m_told, {})(false);
    };
    loader.LoadTexture(info, "", m_ID, {this, &TextureAsset::Arrived}, {this, failed});
}

void TextureAsset::Arrived(std::shared_ptr<Texture> texture, std::string, int) {
    m_ID = -1;
    m_NowInfo = std::exchange(m_LoadingInfo, nullptr);
    if (Tex()) Tex()->SetTexture(texture);
    std::exchange(m_told, {})(texture != nullptr);
}

void TextureAsset::DestroyTextureAsset() {
    m_told = {};
    if (m_ID >= 0) {
        AssetBundleLoader::Inst()->SetUnload(m_ID);
        m_ID = -1;
        m_LoadingInfo = nullptr;
    } else if (m_NowInfo) {
        if (Tex()) Tex()->SetTexture(nullptr);
        AssetBundleLoader::Inst()->UnloadAsset(std::exchange(m_NowInfo, nullptr));
    }
}

int TextureAsset::Width() const {
    return Tex() ? Tex()->Width() : 0;
}
int TextureAsset::Height() const {
    return Tex() ? Tex()->Height() : 0;
}
float TextureAsset::Alpha() const {
    return Tex() ? Tex()->Alpha() : 0;
}
void TextureAsset::SetWidth(int width) {
    if (Tex()) Tex()->SetWidth(width);
}
void TextureAsset::SetHeight(int height) {
    if (Tex()) Tex()->SetHeight(height);
}
void TextureAsset::SetAlpha(float alpha) {
    if (Tex()) Tex()->SetAlpha(alpha);
}
