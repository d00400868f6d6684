#pragma once
#include "platform/scene/scene_object.h"
#include "shop/crafting/smelting.h"

class ItemPicture;
class Label;
class Panel;
class ProgressBar;
class Sprite;
class TweenScale;
struct ABInfo;

// The show before an item is made: it is hammered, the faster the more the player taps, and then comes to light.
// Players who have switched the crafting animation off only see the latter.
class Blacksmith : public Component {
    COMPONENT(Blacksmith)
public:
    void OnDestroy() override { FadeMusicIn(); }

    Routine ShowBlacksmith(std::shared_ptr<ABInfo> icon, bool isSmallIcon);  // until the player has seen the item
    void CloseBlacksmith();
    void Smelt() { m_smelting.Tap(); }

private:
    Routine Progress();
    Routine Hammer();
    Routine Reveal(bool isWholeShow);
    void ShowStage();
    void FadeMusicIn();
    static void PlayRandomHitSE();

    Ref<SceneObject> m_work;  // all that goes with the hammering
    Ref<ProgressBar> m_bar;
    Ref<Label> StateLabel, PercentLabel;
    Ref<TweenScale> m_stateTween;
    Ref<Sprite> AnimationSprite;
    Ref<TweenScale> CongratTweenScale;
    Ref<Panel> ItemImage;
    Ref<ItemPicture> m_picture;

    Smelting m_smelting;
    bool m_isMusicLow = false;
    Routine m_progress;
};
