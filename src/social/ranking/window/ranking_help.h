#pragma once
#include "platform/scene/component.h"

class TextureAsset;

// A page that explains a ranking, over the whole window. A touch closes it.
class Ranking_Help : public Component {
    COMPONENT(Ranking_Help)
public:
    void Toggle(int texture, bool hasLink);  // a row of the texture table
    void Close();
    void OnClick() { Close(); }

private:
    Ref<TextureAsset> HelpTexture;
    Ref<SceneObject> HyperLinkTexture;  // a button that leads to a page
};
