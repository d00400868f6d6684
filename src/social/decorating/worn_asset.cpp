/*
 * Keeps two asset uses for one place: m_shown for what is displayed and m_coming for what is being
 * loaded. Begin filters out requests with nothing to do and opens a new use, and Arrived moves it
 * over the old one, which ends the old one's life.
 */
#include "social/decorating/worn_asset.h"

#include "assets/address_records.h"
#include "platform/ui/sprite.h"

AssetUse* WornAsset::Begin(const Address& address) {
    if (!address || (m_address && m_address->AssetName == address->AssetName)) return nullptr;
    m_address = address;
    // Replaces a load that has not arrived yet, so the latest address wins.
    m_coming = std::make_unique<AssetUse>();
    return m_coming.get();
}

void WornAsset::Arrived() {
    m_shown = std::move(m_coming);
}

void WornAsset::ShowPicture(Address address, Ref<TextureWidget> place) {
    AssetUse* use = Begin(address);
    if (!use) return;
    use->LoadTexture(address, {this, [this, place](AssetUse::Picture picture) {
                                   // Placing comes before Arrived, so the old use is held until
                                   // its successor is in place.
                                   if (place) place->SetTexture(std::move(picture));
                                   Arrived();
                               }});
}

void WornAsset::ShowModel(Address address, Callback<void(Ref<SceneObject>)> place) {
    AssetUse* use = Begin(address);
    if (!use) return;
    use->LoadModel(address, AssetUse::Source::Scrambled, {this, [this, place](Ref<SceneObject> copy) {
                                                              place(copy);
                                                              Arrived();
                                                          }});
}

void WornAsset::Clear() {
    m_coming.reset();
    m_shown.reset();
    m_address = nullptr;
}
