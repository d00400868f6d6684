#pragma once
#include "platform/scene/component.h"

class ItemPicture;
class Label;
class MoveLabel;
class Sprite;
struct ItemInfo;

// The prize of a punching room, with what it costs: the template lobby/rooms/prize.
class PrizeView : public Component {
    COMPONENT(PrizeView)
public:
    void Show(const ItemInfo& item, int price);

private:
    Ref<MoveLabel> ItemNameLabel;
    Ref<Label> ItemPriceLabel;
    Ref<Sprite> ItemPriceTypeSprite;
    Ref<ItemPicture> m_picture;
};
