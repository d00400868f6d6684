#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/component.h"
#include "platform/scene/routine.h"

class ItemPicture;
class Label;
class TextureAsset;
class TweenAlpha;
class TweenScale;
struct ItemInfo;

// Congratulates the player on what has come of a mixture, for a few seconds. A tap shows it at once.
class Alchemy_AddResult : public Component {
    COMPONENT(Alchemy_AddResult)
public:
    void Play(const ItemInfo* item, Callback<void()> onEnd);
    void Skip();

private:
    Routine Show();
    Routine Hold();

    Callback<void()> SuccessCallback;
    Routine m_cotween;  // until the item is there

    Ref<TweenScale> m_Congrat;
    Ref<TweenAlpha> m_item;
    Ref<ItemPicture> m_picture;
    Ref<TextureAsset> m_icon;
    Ref<Label> m_name;
};
