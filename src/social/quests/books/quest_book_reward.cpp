/*
 * Shows the rewards of a quest book as a list of slots with one popup for the tapped one.
 * SetItemInfo drops the old selection, closes the popup and redraws the slots at the end of the
 * frame. A tap goes from the slot to the list, which moves the highlight and gives the slot's item
 * and position to the popup.
 */
#include "social/quests/books/quest_book_reward.h"

#include "data/catalogue/item_records.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/items/item_picture.h"

REFLECT(QuestBookReward, Component, FIELDS(itemIcon, highlight), METHODS(OnClick))
REFLECT(QuestBookRewardWrap, CustomWrap, FIELDS(popup))
REFLECT(QuestBookRewardPopup, Component, FIELDS(m_ground, rewardItemName, rewardItemDescription), METHODS(OnClick))

// ---- One of them

void QuestBookReward::SetReward(const ItemInfo* item) {
    itemInfo = item;
    selected = false;
    highlight->SetAlpha(0);
    // Without an item the slot only turns invisible by its alpha; OnClick therefore checks the
    // item as well.
    SetActive(item);
    if (item) itemIcon->Show(item);
}

void QuestBookReward::SetActive(bool isActive) {
    Object().Get<Widget>()->SetAlpha(isActive);
}

void QuestBookReward::OnClick() {
    if (itemInfo) Object().GetInParents<QuestBookRewardWrap>(true)->SelectReward(this);
}

void QuestBookReward::SelectToggle() {
    selected = !selected;
    highlight->SetAlpha(selected);
}

// ---- The list

void QuestBookRewardWrap::SetItemInfo(std::vector<const ItemInfo*> items) {
    int count = int(items.size());
    itemInfoList = std::move(items);
    // The old slot isn't toggled here, since SetReward clears its highlight when it is filled
    // again.
    selectedReward = nullptr;
    popup->Close();
    // Three rewards give the range 0 to 4 and ten give 0 to 9; slots past the last reward get none
    // and hide.
    SetRange(0, std::max(count - 1, SCROLL_MIN));
    SetScrollable(count > SCROLL_MIN);
    Reset();
}

void QuestBookRewardWrap::Reset() {
    if (Object().IsActive()) m_redrawing = Redraw();
}

Routine QuestBookRewardWrap::Redraw() {
    co_await EndOfFrame();
    ReLoad();
}

void QuestBookRewardWrap::InitItem(SceneObject& row, int, int realIndex) {
    size_t index = size_t(std::abs(realIndex));
    row.Get<QuestBookReward>()->SetReward(index < itemInfoList.size() ? itemInfoList[index] : nullptr);
}

void QuestBookRewardWrap::SelectReward(Ref<QuestBookReward> slot) {
    // A second tap on the same slot turns it off and on again, so it stays selected.
    if (selectedReward) selectedReward->SelectToggle();
    selectedReward = slot;
    slot->SelectToggle();
    // The item can be dereferenced because OnClick passes on only slots that have one.
    popup->SetRewardItem(*slot->GetItemInfo(), slot->Object().Position());
}

// ---- What it is

void QuestBookRewardPopup::SetRewardItem(const ItemInfo& item, glm::vec3 position) {
    constexpr float WIDTH = 316, RIGHT_END = 630;
    constexpr int FULL = 170, ONLY_NAME = 68;
    Object().SetActive(true);
    rewardItemName->SetText(item.ItemName);
    rewardItemDescription->SetText(item.Description);
    // Without a description the ground is 68 high and the name sits at 35; with one they are 170
    // and 137.
    int height = rewardItemDescription->Text().empty() ? ONLY_NAME : FULL;
    m_ground->SetHeight(height);
    rewardItemName->Object().SetLocalPosition({0, height - 33, 0});
    Object().SetPosition(position);
    // The position is set in world space, then read back as local to hold x at 314 or less, so
    // that a width of 316 ends at 630.
    glm::vec3 place = Object().LocalPosition();
    Object().SetLocalPosition({std::min(place.x, RIGHT_END - WIDTH), place.y, place.z});
}

void QuestBookRewardPopup::Close() {
    Object().SetActive(false);
}
