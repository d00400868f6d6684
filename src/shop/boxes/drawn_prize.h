#pragma once
#include "platform/scene/scene_object.h"

class Button;
class DrawPrizeView;
class Label;
class RandomDraw;
class TextureAsset;

// What a draw has brought, in its light, and on what terms there is another one.
class DrawnPrize : public Component {
    COMPONENT(DrawnPrize)
public:
    void Hide();
    void Show(const RandomDraw& draw);
    void ShowTerms(const RandomDraw& draw);
    bool IsLoading() const;

private:
    Ref<DrawPrizeView> m_prize;
    Ref<TextureAsset> m_prizeIcon;
    Ref<Label> m_prizeName;
    Ref<SceneObject> m_Aura;
    Ref<Label> m_CoinLabel, m_NowDrawCountLabel;
    Ref<Button> m_RetryButton;
};
