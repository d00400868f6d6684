#include "social/quests/reward_icon.h"

#include "avatar/model/player_info.h"
#include "data/catalogue/coupon_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/label.h"
#include "shop/items/item_picture.h"
#include "social/quests/discount_coupon_event.h"
#include "social/social_records.h"

REFLECT(RewardIcon, Component, FIELDS(m_picture, m_amount, m_coupon))

RewardItem RewardItem::OfQuest(const QuestInfo& quest) {
    if (PlayerInfo::Inst()->m_Gender == GENDER::MALE)
        return {quest.Male_ItemType, quest.Male_ItemSeq, DAY(quest.Male_Owner)};
    return {quest.Female_ItemType, quest.Female_ItemSeq, DAY(quest.Female_Owner)};
}

RewardItem RewardItem::OfLesson(const QuestInfo& quest) {
    RewardItem mens{quest.Male_ItemType, quest.Male_ItemSeq};
    return mens.IsAmount() ? mens : OfQuest(quest);
}

bool RewardItem::IsAmount() const {
    return type == eItemType::Item_Beat || type == eItemType::Item_Exp || type == eItemType::Item_Cash;
}

bool RewardItem::IsCoupon() const {
    return type == eItemType::Item_Coupon || type == eItemType::Item_Coupon_ALL;
}

void RewardIcon::Show(const RewardItem& reward) {
    m_picture->Show(reward.type, reward.seq);
    if (m_amount) m_amount->SetText(reward.IsAmount() ? std::to_string(reward.seq) : "");
    m_coupon->Display(false);
    auto coupon = reward.IsCoupon() ? ItemManager::Item()->GetCouponInfo(reward.seq) : nullptr;
    bool hasPeriod = reward.day >= DAY::Day1 && reward.day <= DAY::UNLIMITED;
    if (!coupon || (!hasPeriod && !reward.showsAnyCoupon)) return;
    m_coupon->SetInfo(*coupon, reward.day);
    if (reward.showsPeriod && coupon->Day != DAY::NONE) m_coupon->ShowPeriod(coupon->Day);
}

void RewardIcon::ShowAmount(bool isShown) {
    m_amount->SetAlpha(isShown);
}
