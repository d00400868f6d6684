#pragma once
#include "platform/scene/scene_object.h"
#include "social/daily_challenge_state.h"

class Button;
class Label;
class Sprite;
class TextureAsset;
struct ChallengeReward;
struct DailyChallengeInfo;

// A stage of the day: its DJ, its song, and a button that starts it, tries it again, or tells that it is done or to
// come.
class DailyChallengeSlot : public Component {
    COMPONENT(DailyChallengeSlot)
public:
    void SetInfo(std::shared_ptr<DailyChallengeInfo> info);
    void SetState(DailyChallenge_State state);
    void ClickButton();

private:
    std::shared_ptr<DailyChallengeInfo> m_Info;
    DailyChallenge_State m_State = DailyChallenge_State::NONE;
    Ref<TextureAsset> m_DJChar;
    Ref<SceneObject> m_passed, m_free;  // beaten; there is nobody to beat
    Ref<Label> m_name, m_song;
    Ref<Button> m_Button;
};

// What all five bring, greyed once the player has it.
class DailyChallengeRewardSlot : public Component {
    COMPONENT(DailyChallengeRewardSlot)
public:
    void SetInfo(const ChallengeReward* reward);  // none: it stays as it is

private:
    Ref<Sprite> m_rewardIcon;
};

// The lobby's window of the daily challenge. The manager fetches the stages and opens it.
class DailyChallengeUI : public Component {
    COMPONENT(DailyChallengeUI)
public:
    void OnStart() override;

    void SetInfo();
    void Challenge();  // the present stage
    void Retry();      // asks for another try first
    void Close();

private:
    void ShowDay(int challengeType);
    void SlotSetting();
    Routine Begin();
    Routine AskForRetry();
    Routine PassStage();
    void LeadBack();
    void TimeOver();
    Routine TellTimeOver();

    Ref<Sprite> m_ModeSprite, m_DifficultySprite;
    std::vector<Ref<DailyChallengeSlot>> m_Slot;  // by stage
    Ref<DailyChallengeRewardSlot> m_RewardSlot;
    Routine m_step;  // what the player has begun
};
