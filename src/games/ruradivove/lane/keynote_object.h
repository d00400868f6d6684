#pragma once
#include "platform/scene/component.h"

class Material;
class Renderer;
class Texture;

// A note on its way down a lane. Long ones draw a body behind them.
class KeynoteObject : public Component {
    COMPONENT(KeynoteObject)
public:
    void OnCreate() override;

    void SetBar(float width);
    void SetLong(float length);
    void SetTexture(std::shared_ptr<Texture> bar, std::shared_ptr<Texture> icon);
    void SetMaterialAlpha(float alpha);

private:
    Ref<Renderer> Bar, Icon;
    Ref<SceneObject> Long;  // lies along the lane with its y axis
    std::shared_ptr<Material> BarMat, IconMat;
};
