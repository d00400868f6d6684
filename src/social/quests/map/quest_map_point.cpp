/*
 * Shows one point of a quest map and takes its reward. Init asks the map screen whether the point
 * is next and whether it is the last, and UpdateInfomation draws from those answers. A tap marks
 * the screen as busy, listens for the result and sends the request, after a question at the last
 * point. The result ends both and, on success, lets the screen update from this point.
 */
#include "social/quests/map/quest_map_point.h"

#include "avatar/model/player_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "data/catalogue/coupon_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "social/quest_book.h"
#include "social/quests/books/quest_book_ui.h"
#include "social/quests/map/quest_map_ui.h"
#include "social/quests/reward_icon.h"

REFLECT(QuestMap_Point, Component,
        FIELDS(PrevPoint, texNormal, texClear, uITexture, rewardNextSelect, rewardParent, rewardIcon),
        METHODS(OnClickReward))

void QuestMap_Point::OnCreate() {
    // Until Init has run the point looks untaken and shows neither a mark nor a reward.
    uITexture->SetSpriteName(texNormal);
    rewardNextSelect->SetAlpha(0);
    rewardParent->Get<Widget>()->SetAlpha(0);
}

void QuestMap_Point::Init(Ref<QuestMap_UI> screen, std::shared_ptr<QuestBookQuest> quest) {
    questMapUI = screen;
    questBookQuest = std::move(quest);
    NowQuest = screen->isNowReward(*questBookQuest);
    LastQuest = screen->isMaxQuest(*questBookQuest);
    UpdateInfomation();
}

// The book's own reward lies at the last point.
RewardItem QuestMap_Point::Reward() const {
    bool isFemale = PlayerInfo::Inst()->m_Gender == GENDER::FEMALE;
    const QuestBookQuest& quest = *questBookQuest;
    const QuestBookInfo& book = *questMapUI->GetQuestBook()->info;
    const auto& types = isFemale ? book.WomanItemType : book.ManItemType;
    const auto& ids = isFemale ? book.WomanItemSeq : book.ManItemSeq;
    // The last point uses the first entry of the book's lists for the player's gender; if either
    // list is empty, it falls back to the quest's own reward.
    bool isOfBook = LastQuest && !types.empty() && !ids.empty();
    int type = isOfBook ? int(types.front()) : isFemale ? quest.Woman_itemtype : quest.Man_itemtype;
    int id = isOfBook ? ids.front() : isFemale ? quest.Woman_itemseq : quest.Man_itemseq;
    RewardItem reward{eItemType(type), id, DAY::NONE, true, true};
    auto coupon = reward.IsCoupon() ? ItemManager::Item()->GetCouponInfo(id) : nullptr;
    // A coupon's days come from its record; other rewards keep NONE.
    if (coupon) reward.day = coupon->Day;
    return reward;
}

void QuestMap_Point::UpdateInfomation() {
    // Completing the quest isn't enough: the reward stays visible until it has been received too.
    bool isTaken = questMapUI->IsComplate(*questBookQuest) && questMapUI->IsReward(*questBookQuest);
    rewardNextSelect->SetAlpha(NowQuest);
    uITexture->SetSpriteName(isTaken ? texClear : texNormal);
    rewardParent->Get<Widget>()->SetAlpha(!isTaken);
    rewardIcon->Show(Reward());
}

// ---- Taking the reward

void QuestMap_Point::OnClickReward() {
    // NowQuest dates from Init, so the screen is asked again whether this reward is still the
    // next.
    if (!questMapUI || !NowQuest || questMapUI->IsBusy() || !questMapUI->isNowReward(*questBookQuest)) return;
    LastQuest ? void(AskForLast()) : Request();
}

Routine QuestMap_Point::AskForLast() {
    if (co_await AskYesOrNo(TextEnum::QuestMap_Last_Open)) Request();
}

// Only from now on the answer can be this point's.
void QuestMap_Point::Request() {
    // Checked again because another request may have started while the question was open.
    if (questMapUI->IsBusy()) return;
    questMapUI->SetAsking(true);
    // Listening begins before the request is sent, so that even an immediate answer is heard.
    EventHub::OnQuestRewardRecive.Add(this, &QuestMap_Point::OnRewardResult);
    if (LastQuest)
        ItemManager::Func()->RequestQuestBookState(QuestBook_UI::RECEIVE, questMapUI->GetQuestBook()->idNumber, false);
    else
        PlayerInfo::Inst()->RequestQuestBookReward(uint32_t(questBookQuest->QuestOrder));
}

void QuestMap_Point::OnRewardResult(bool isSuccess) {
    // Removed on failure as well, or this point would also react to the answer for another one.
    // Ending the busy state lets the player try again.
    EventHub::OnQuestRewardRecive.Remove(this, &QuestMap_Point::OnRewardResult);
    questMapUI->SetAsking(false);
    if (!isSuccess) return;
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_ButtonType1);
    questMapUI->UpdateData(this);
}

// Grows the reward from size 1 to 2, holds it, then shrinks and fades it together. Halfway through
// the fading the size is 1.5 and the alpha 0.5.
Routine QuestMap_Point::PopReward() {
    constexpr float GROWING = 0.1f, STAYING = 0.05f, FADING = 0.15f;
    Ref<Widget> group = rewardParent->Get<Widget>();
    for (float time = 0; time < GROWING; time += Time::Delta()) {
        rewardParent->SetLocalScale(glm::vec3(1 + time / GROWING));
        co_await NextFrame();
    }
    // The loop's last step ends short of its goal, so the exact size is set here.
    rewardParent->SetLocalScale(glm::vec3(2));
    co_await Seconds(STAYING);
    for (float time = 0; time < FADING; time += Time::Delta()) {
        rewardParent->SetLocalScale(glm::vec3(2 - time / FADING));
        group->SetAlpha(1 - time / FADING);
        co_await NextFrame();
    }
    group->SetAlpha(0);
    // The size is restored once the reward is invisible, so that it has its normal size when shown
    // again.
    rewardParent->SetLocalScale(glm::vec3(1));
}
