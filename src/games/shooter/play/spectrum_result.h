#pragma once
#include "platform/scene/scene_object.h"

class BossFight;
class Spectrum_Cat;
class Sprite;

// The end of a game: the cat or the boss bursts, and a banner tells how it went.
class Spectrum_Result : public Component {
    COMPONENT(Spectrum_Result)
public:
    void OnCreate() override;

    // Each ends when its banner has gone.
    Routine PlayerCrush(bool isEndureMode);
    Routine BossCrush();
    void Hide();

private:
    Routine Crush(bool isCat);
    void ShowCrush(float frame, bool isCat);
    void SetBody(bool isCat, float scale, float alpha);
    void ShowBanner(bool isClear);
    void PlaceBanner(float y, float scale, float angle, float alpha);

    Ref<SceneObject> crushEffectTransform;
    Ref<Sprite> effect1Sprite, effect2Sprite, resultSprite;
    std::vector<std::string> resultSpriteNames;  // clear, game over
    Ref<Spectrum_Cat> cat;
    Ref<BossFight> boss;
};
