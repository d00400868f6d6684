#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;
class Texture;
class TextureWidget;
struct ItemInfo;

// Shows the shop's new items one after another; a tap leads into the shop.
class NewItemListUI : public Component {
    COMPONENT(NewItemListUI)
public:
    void OnCreate() override;
    void OnClick();
    void ChangeItemImage();
    bool AllIconLoaded() const { return m_AllIconLoaded; }  // those that can't be had count too

private:
    struct Offer {
        const ItemInfo* info;
        std::shared_ptr<Texture> icon;
    };

    Routine LoadIcons();
    void UpdateItemInfo();

    Ref<Sprite> ItemType, ItemPriceType;
    Ref<TextureWidget> ItemImage;
    Ref<Label> ItemPriceLabel;

    std::vector<Offer> m_offers;
    size_t m_currentIndex = 0;
    bool m_isFamItem = false, m_isOnSale = false;
    bool m_AllIconLoaded = false;
};
