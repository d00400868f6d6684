#pragma once
#include "platform/scene/scene_object.h"

class QuestMap_UI;
class RewardIcon;
class Sprite;
struct QuestBookQuest;
struct RewardItem;

// A point of the map with the reward of its quest. A tap takes the reward when its turn has come.
class QuestMap_Point : public Component {
    COMPONENT(QuestMap_Point)
public:
    void OnCreate() override;
    void Init(Ref<QuestMap_UI> screen, std::shared_ptr<QuestBookQuest> quest);
    void OnClickReward();
    Routine PopReward();  // it grows and fades

    std::vector<glm::vec3> PrevPoint;  // the two places that draw the way here into a curve
    bool NowQuest = false, LastQuest = false;

private:
    void UpdateInfomation();
    RewardItem Reward() const;
    Routine AskForLast();
    void Request();
    void OnRewardResult(bool isSuccess);

    std::string texNormal, texClear;  // before and after; empty for a point without a picture
    Ref<Sprite> uITexture, rewardNextSelect;
    Ref<SceneObject> rewardParent;
    Ref<RewardIcon> rewardIcon;
    std::shared_ptr<QuestBookQuest> questBookQuest;
    Ref<QuestMap_UI> questMapUI;
};
