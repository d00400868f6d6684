#pragma once
#include "platform/scene/component.h"

class BalloonStyle;
class Label;
class TextureAsset;
class TextureWidget;

// Shows beside the avatar what only a name tag wears, which the avatar of the shop hasn't: a speech balloon, and a
// brooch before the player's name.
class TryOnSamples : public Component {
    COMPONENT(TryOnSamples)
public:
    TryOnSamples();
    ~TryOnSamples() override;
    void OnCreate() override;
    void OnDestroy() override;

private:
    void OnBalloon_Shop(int id);
    void RemoveBalloon();
    Routine PlayAni();
    void OnBrooch_Shop(int id);
    void RemoveBrooch();

    Ref<TextureWidget> m_BalloonTexture;
    Ref<Label> NameLabel;
    Ref<TextureAsset> m_RankIcon;
    std::unique_ptr<BalloonStyle> m_balloon;
    Routine m_frames;
};
