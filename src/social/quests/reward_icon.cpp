/*
 * Works out which reward a quest gives this player and draws it. The RewardItem functions choose
 * the table's columns and sort the kinds, and RewardIcon::Show uses them to decide between an
 * amount, a coupon badge and the bare picture.
 */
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
    using enum eItemType;
    // For these three kinds the men's entry is returned without a period. Any other kind falls
    // back on the gender's own columns.
    RewardItem mens{quest.Male_ItemType, quest.Male_ItemSeq};
    bool isForAll = mens.type == Item_Beat || mens.type == Item_Exp || mens.type == Item_Cash;
    return isForAll ? mens : OfQuest(quest);
}

bool RewardItem::IsAmount() const {
    using enum eItemType;
    // Relies on the order of eItemType: a kind added between item_BonusCash and Item_Gold would
    // show its seq as an amount.
    return type == Item_Beat || type == Item_Exp || (type >= item_BonusCash && type <= Item_Gold);
}

bool RewardItem::IsCoupon() const {
    return type == eItemType::Item_Coupon || type == eItemType::Item_Coupon_ALL;
}

void RewardIcon::Show(const RewardItem& reward) {
    m_picture->Show(reward.type, reward.seq);
    if (m_amount) m_amount->SetText(reward.IsAmount() ? std::to_string(reward.seq) : "");
    // Hidden first, so that an icon used again does not keep the badge of its former reward.
    m_coupon->Display(false);
    auto coupon = reward.IsCoupon() ? ItemManager::Item()->GetCouponInfo(reward.seq) : nullptr;
    bool hasPeriod = reward.day >= DAY::Day1 && reward.day <= DAY::UNLIMITED;
    if (!coupon || (!hasPeriod && !reward.showsAnyCoupon)) return;
    m_coupon->SetInfo(*coupon, reward.day);
    // This period comes from the coupon's own record, not from reward.day.
    if (reward.showsPeriod && coupon->Day != DAY::NONE) m_coupon->ShowPeriod(coupon->Day);
}

void RewardIcon::ShowAmount(bool isShown) {
    m_amount->SetAlpha(isShown);
}
