#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;
class TextureAsset;
struct Paperdraw;

// What a draw or a new board costs: an amount of a currency, or of a general item.
struct DrawPrice {
    bool isItem = false;
    int type = 0;  // a PRICE_TYPE, or the item's id
    int amount = 0;

    static DrawPrice OfDraw(const Paperdraw& board, int nextPriceType, int nextPriceCount);
    static DrawPrice OfReset(const Paperdraw& board);
    int64_t Owned() const;  // by the player; 0 of what there is none
    std::string Name() const;
    bool IsForFams() const;  // paid from a fam's purse
};

// An icon of what it is paid in, beside an amount.
class DrawPriceView : public Component {
    COMPONENT(DrawPriceView)
public:
    void Show(const DrawPrice& price) { Show(price, price.amount); }
    void Show(const DrawPrice& price, int64_t amount);

private:
    Ref<Sprite> m_currency;
    Ref<TextureAsset> m_item;
    Ref<Label> m_count;
};
