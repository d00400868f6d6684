/*
 * Declares a reward slot, the list that fills and selects such slots, and the popup that the list
 * opens with the selected slot's item.
 */
#pragma once
#include "core/widgets/custom_wrap.h"

class ItemPicture;
class Label;
class QuestBookRewardPopup;
class Sprite;
struct ItemInfo;

// One thing that a quest book brings. A tap tells what it is.
class QuestBookReward : public Component {
    COMPONENT(QuestBookReward)
public:
    // None empties and hides the slot; any call also ends its selection.
    void SetReward(const ItemInfo* item);
    void SetActive(bool isActive);
    void OnClick();
    void SelectToggle();
    const ItemInfo* GetItemInfo() const { return itemInfo; }

private:
    Ref<ItemPicture> itemIcon;
    Ref<Sprite> highlight;
    // Not owned: the item must outlive its use in the slot.
    const ItemInfo* itemInfo = nullptr;
    bool selected = false;
};

// At most one slot is selected at a time, and new rewards begin with none.
class QuestBookRewardWrap : public CustomWrap {
    COMPONENT(QuestBookRewardWrap)
public:
    void SetItemInfo(std::vector<const ItemInfo*> items);
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;
    void Reset() override;
    void SelectReward(Ref<QuestBookReward> slot);

private:
    // Scrolling starts with more rewards than this, so with the fifth.
    static constexpr int SCROLL_MIN = 4;
    Routine Redraw();

    Ref<QuestBookRewardPopup> popup;
    std::vector<const ItemInfo*> itemInfoList;
    // Used to turn off the former slot when another is tapped.
    Ref<QuestBookReward> selectedReward;
    Routine m_redrawing;
};

// Name and description of a reward, beside it.
class QuestBookRewardPopup : public Component {
    COMPONENT(QuestBookRewardPopup)
public:
    void SetRewardItem(const ItemInfo& item, glm::vec3 position);
    void OnClick() { Close(); }
    void Close();

private:
    Ref<Sprite> m_ground;
    Ref<Label> rewardItemName, rewardItemDescription;
};
