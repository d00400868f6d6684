#include "social/quests/reward_icon.h"

#include "assets/address_records.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/coupon_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/quests/discount_coupon_event.h"
#include "social/social_records.h"

REFLECT(RewardIcon, Component, FIELDS(m_ground, m_plainGround, m_picture, m_amount, m_coupon))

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

static std::shared_ptr<CouponTableInfo> CouponOf(const RewardItem& reward) {
    return reward.IsCoupon() ? ItemManager::Item()->GetCouponInfo(reward.seq) : nullptr;
}

void RewardIcon::Show(const RewardItem& reward) {
    if (m_ground) ShowGround(reward);
    ShowPicture(reward);
    if (m_amount) m_amount->SetText(reward.IsAmount() ? std::to_string(reward.seq) : "");
    m_coupon->Display(false);
    std::shared_ptr<CouponTableInfo> coupon = CouponOf(reward);
    bool hasPeriod = reward.day >= DAY::Day1 && reward.day <= DAY::UNLIMITED;
    if (coupon && (hasPeriod || reward.showsAnyCoupon)) m_coupon->SetInfo(*coupon, reward.day);
}

void RewardIcon::ShowAmount(bool isShown) {
    m_amount->SetAlpha(isShown);
}

void RewardIcon::ShowGround(const RewardItem& reward) {
    m_ground->SetSpriteName(m_plainGround);
    if (std::shared_ptr<CouponTableInfo> coupon = CouponOf(reward))
        m_ground->SetSpriteName(coupon->Day != DAY::NONE ? "item_popup_change_slot_base"
                                                         : "item_popup_coupon_slot_base");
    else if (!reward.IsAmount() && !reward.IsCoupon())
        CustomFunction::SetItemTypeSprite(ItemManager::Item()->GetItemInfo(reward.type, reward.seq), m_ground);
}

// Lists fill their rows again and again: a picture that stays doesn't blink.
void RewardIcon::ShowPicture(const RewardItem& reward) {
    std::shared_ptr<ABInfo> icon = ItemManager::Item()->GetIconABInfo(reward.type, reward.seq);
    std::string asset = icon ? std::string(icon->AssetName) : "";
    m_picture->SetAlpha(icon != nullptr);
    if (std::exchange(m_shownAsset, asset) != asset) m_picture->SetTexture(icon);
}
