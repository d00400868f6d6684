#pragma once
#include "core/screens/soft_key.h"

class TextureAsset;

// A page that explains a ranking, over the whole window. A touch closes it.
class Ranking_Help : public Component, public IBack {
    COMPONENT(Ranking_Help)
public:
    void Toggle(int texture, bool hasLink);  // a row of the texture table
    void Close();
    void OnClick() { Close(); }
    bool BackClose() override;

private:
    Ref<TextureAsset> HelpTexture;
    Ref<SceneObject> HyperLinkTexture;  // a button that leads to a page
};
