#pragma once
#include "avatar/model/look_types.h"
#include "platform/scene/component.h"

class ItemPicture;
class Label;
class RewardIcon;
struct DealerGacha_CellData;
struct PaperdrawReward;

// What a player of one gender finds under a card: a kind of item or currency, which one or how much, and for how long.
struct DrawPrize {
    static constexpr int FAIL = 6, RETRY = 7;  // in place of how long: nothing, and another draw

    int type = 0, number = 0, owner = 0;
    bool operator==(const DrawPrize&) const = default;

    static DrawPrize Of(const DealerGacha_CellData& cell, GENDER gender);
    static DrawPrize Of(const PaperdrawReward& reward, GENDER gender);
    bool IsCurrency() const { return type == 0 || (type >= 101 && type <= 109); }
    bool IsBlank() const { return owner == FAIL || owner == RETRY; }
    std::string Name() const;
};

// Shows it: its icon on the ground of its kind, with an amount or a coupon's badge.
class DrawPrizeView : public Component {
    COMPONENT(DrawPrizeView)
public:
    void Show(const DrawPrize& prize, bool isFromBox = false);

private:
    Ref<ItemPicture> m_picture;
    Ref<RewardIcon> m_reward;
    Ref<Label> m_priceCount;
};
