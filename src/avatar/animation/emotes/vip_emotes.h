#pragma once
#include "avatar/animation/driver/animation_part.h"
#include "platform/scene/callback.h"

class CharInfo;
struct EmotionAniInfo;
struct VipSlotData;

// A spectator on a seat of a VIP room: the avatar sits there and plays the seat's two motions until it leaves.
class VipEmotes : public AnimationPart {
    COMPONENT(VipEmotes)
public:
    void OnCreate() override;
    void Prepare(std::vector<std::string> names, Callback<void(int, int)> onPlay, bool isRandom);
    bool IsSet() const;
    void Start(std::vector<int> emotionIDs, Callback<void(uint32_t)> onSetUp);
    void Restart();
    void End();
    void Pause();  // another motion takes over; the avatar stays on its seat

    void NextEmotionPlay();  // a timer

private:
    Routine Load();
    Routine LoadMotions();
    void SetUp(int index, bool isHidden);
    Routine Play(std::shared_ptr<EmotionAniInfo> row);
    void ReportSetUp();
    std::shared_ptr<EmotionAniInfo> RowOf(int index) const;
    void FindSeat();
    void Sit();
    void GetUp();
    void AvatarIsShown(CharInfo* avatar);
    void ShowFaceOnScreen();
    bool HidesRide() const;

    std::vector<std::string> m_names;
    std::vector<int> m_emotionIDs;
    int m_playingID = 0;  // the first of these, while they play
    int m_slot = 0;
    int m_index = 0;
    bool m_isRandom = false;
    std::shared_ptr<VipSlotData> m_seat;
    Callback<void(int, int)> m_onPlay;
    Callback<void(uint32_t)> m_onSetUp;
    Routine m_loading, m_playing;
};
