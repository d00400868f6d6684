#pragma once
#include "platform/scene/component.h"

class Button;
class ItemPicture;
class Label;
class Sprite;
struct PetData;

// What a pet's card tells: its name and age, its needs, what it brings, and which of its buttons are still locked.
class PetCard : public Component {
    COMPONENT(PetCard)
public:
    void Show(const PetData& pet);

private:
    void ShowNeeds(const PetData& pet);
    void ShowBonuses(const PetData& pet);
    void ShowReward(const PetData& pet);
    void ShowAlarm(const PetData& pet);
    void ShowLocks(const PetData& pet);

    Ref<Label> m_labelCheracterName, m_labelInfoExp, m_labelInfoFeed, m_labelInfoBathe, m_labelInfoDate;
    Ref<Sprite> m_PrograssInfoExp;
    std::vector<Ref<Label>> m_labelBuffs;       // in the order of PetBoost::All
    std::vector<Ref<SceneObject>> m_buffMarks;  // of those that may be boosted now
    Ref<Button> m_spriteEvent;                  // an evolution or a reward is due
    Ref<ItemPicture> m_LoveRewardIcon;
    Ref<SceneObject> m_styleinglock, m_paperDrawLock;
    Ref<SceneObject> m_playLock, m_playLock2, m_hungryLock, m_outsideLock;  // it can't play now; and why
};
