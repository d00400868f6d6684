#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/component.h"

class BoastButton;
class Button;
class ItemPicture;
class Label;
class TweenRotation;
struct ItemInfo;

// What an item has become. The player can tell everybody of a rare colour.
class DyeingComplatePanel : public Component {
    COMPONENT(DyeingComplatePanel)
public:
    void Play(const ItemInfo& info, bool isSurprise, Callback<void()> onEnd);
    void ClickBroadCast();
    void ClickConfirm() { m_onEnd(); }

private:
    const ItemInfo* m_info = nullptr;
    Callback<void()> m_onEnd;
    Ref<ItemPicture> m_picture;
    Ref<Label> m_LabelItemName;
    Ref<TweenRotation> m_RotTween;
    Ref<BoastButton> m_buttonBoadCast;
};
