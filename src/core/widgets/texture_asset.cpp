/*
 * Loads a texture through an AssetUse and puts it on the object's TextureWidget. SetTexture keeps
 * a matching picture, or drops the old one and starts a load whose end comes back in Arrived;
 * m_told holds the caller's callback until then.
 */
#include "core/widgets/texture_asset.h"

#include "assets/address_records.h"
#include "platform/ui/sprite.h"

REFLECT(TextureAsset, Component, METHODS(Remove))

Ref<TextureWidget> TextureAsset::Tex() const {
    return Object().Get<TextureWidget>();
}

// Lists fill their rows again and again: a picture that stays doesn't blink.
bool TextureAsset::IsPresent(const Info& info) const {
    return info && m_use && info->AssetName == m_info->AssetName && info->Path == m_info->Path;
}

void TextureAsset::SetTexture(Info info, Told told) {
    if (IsPresent(info)) {
        m_told = std::move(told);
        // m_told is emptied before the call, so a callback that asks for another picture here
        // doesn't lose its new one.
        if (!IsLoading()) std::exchange(m_told, {})(true);
        return;
    }
    DestroyTextureAsset();
    if (!info) return told(false);
    m_info = info;
    m_told = std::move(told);
    m_use = std::make_unique<AssetUse>();
    m_use->LoadTexture(info, {this, &TextureAsset::Arrived});
}

void TextureAsset::Arrived(AssetUse::Picture picture) {
    // Without m_use, IsPresent answers no, so asking for the same picture again starts a new load.
    if (!picture)
        m_use.reset();
    else if (Tex())
        Tex()->SetTexture(picture);
    std::exchange(m_told, {})(picture != nullptr);
}

void TextureAsset::DestroyTextureAsset() {
    m_told = {};
    if (m_use && !IsLoading() && Tex()) Tex()->SetTexture(nullptr);
    m_use.reset();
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
