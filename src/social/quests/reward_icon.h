#pragma once
#include "data/catalogue/item_types.h"
#include "platform/scene/component.h"

class DiscountCoupon_Event;
class ItemPicture;
class Label;
struct QuestInfo;

// Something that a table promises the player.
struct RewardItem {
    eItemType type{};
    int seq = 0;                  // which item; of money and experience how much
    DAY day{};                    // how long a coupon lasts
    bool showsAnyCoupon = false;  // its badge, also when that is not told
    bool showsPeriod = false;     // that a coupon is for, in place of its rate

    static RewardItem OfQuest(const QuestInfo& quest);  // by the player's gender
    // The same, but beat, cash and experience are the men's for everybody.
    static RewardItem OfLesson(const QuestInfo& quest);
    bool IsAmount() const;
    bool IsCoupon() const;
};

// Shows a reward: its icon on the card of its kind, with its amount or its coupon's badge. The part is
// social/quests/reward.
class RewardIcon : public Component {
    COMPONENT(RewardIcon)
public:
    void Show(const RewardItem& reward);
    void ShowAmount(bool isShown);

private:
    Ref<ItemPicture> m_picture;
    Ref<Label> m_amount;
    Ref<DiscountCoupon_Event> m_coupon;
};
