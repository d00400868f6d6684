#pragma once
#include "assets/asset_use.h"

class TextureWidget;

// One place of a page that shows a decoration. What is there stays until the next one has come, and is let go of then.
class WornAsset : public Lifetime {
public:
    using Address = AssetUse::Address;

    // What is shown or on its way already is not loaded again.
    void ShowPicture(Address address, Ref<TextureWidget> place);
    void ShowModel(Address address, Callback<void(Ref<SceneObject> copy)> place);  // none when it can't be had
    bool IsComing() const { return m_coming != nullptr; }
    void Clear();  // the picture or copy itself is its holder's

private:
    AssetUse* Begin(const Address& address);  // none: there is nothing to do
    void Arrived();

    Address m_address;
    std::unique_ptr<AssetUse> m_shown, m_coming;
};
