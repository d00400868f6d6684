#pragma once
#include "avatar/render/controllers/premium_accessory_controller.h"
#include "data/catalogue/item_types.h"

#define PREMIUM_ACC_ADD_ON_TYPE_LIST(X) X(NONE, 0) X(ACTION, 1)
ENUM(PremiumAccAddOnType, PREMIUM_ACC_ADD_ON_TYPE_LIST)

// Has a second row of states, "ActionWalk" beside "Walk", for while one of its items is worn as an action item.
class PremiumAccessoryController_AddOn : public PremiumAccessoryController {
    COMPONENT(PremiumAccessoryController_AddOn)
public:
    void OnStart() override;
    void Play(const Motion& motion) override;

    PremiumAccAddOnType m_type = PremiumAccAddOnType::NONE;
    std::vector<int> EmotionIds;
    std::vector<int> itemIds;
    std::vector<TABLE_TYPE> itemTableType;  // one for each
    bool InGameView = false;

private:
    bool IsAccessory() const;
    bool IsInAction() const;
};

// For crafted items with several emotes: the trigger of the second is "Emotion2".
class PremiumAccessoryController_Alchemy : public PremiumAccessoryController {
    COMPONENT(PremiumAccessoryController_Alchemy)
public:
    void OnStart() override;
    void Play(const Motion& motion) override;
    bool CheckEmotionID(int emotion) const { return !NumberOf(emotion).empty(); }

    std::vector<int> m_EmotionIDs;
    std::vector<Ref<SceneObject>> RePositonObject;  // put back at their parents

protected:
    std::string NumberOf(int emotion) const;  // empty for one that isn't its own
};

#define E_TYPE_LIST(X) X(NONE, 0) X(PART, 1) X(ACC, 2)
ENUM(E_Type, E_TYPE_LIST)

// Each of its emotes has an entry of its own too, and they play even beside a premium item.
class PremiumAccessoryController_Alchemy2 : public PremiumAccessoryController_Alchemy {
    COMPONENT(PremiumAccessoryController_Alchemy2)
public:
    void OnStart() override;
    void Play(const Motion& motion) override;

    E_Type m_type = E_Type::NONE;  // a part must be seen in games too
};

// Makes bones larger or smaller while the avatar stands or walks in a waiting room.
class PremiumAccessoryController_Scale : public PremiumAccessoryController {
    COMPONENT(PremiumAccessoryController_Scale)
public:
    void OnStart() override {}
    void OnLateFrame() override { Equip(m_isEquip); }  // over what motions say
    void OnDestroy() override;
    void Play(const Motion& motion) override;

    int ScaletableID = 0;

private:
    void Equip(bool isOn);

    std::vector<std::pair<Ref<SceneObject>, glm::vec3>> m_data;
    bool m_isEquip = false;
};
