#pragma once
#include "avatar/animation/animation_types.h"
#include "platform/scene/callback.h"
#include "platform/scene/component.h"

class Char_WaitingRoom;
class Ride_FacialAni;
enum class EMOTION_TYPE : int;
enum class FIGURE : int;

// Animates one avatar; it stands beside the avatar's CharInfo and CharRnd. This is the front that the game talks to,
// and the flags that it watches. The work is done by small components that this one adds (README.md lists them).
class CharAni : public Component {
    COMPONENT(CharAni)
public:
    void OnDestroy() override;

    // ---- Body and ride
    void SetBody(Ref<SceneObject> body, FIGURE figure);
    void SetFigure(FIGURE figure) { m_Figure = figure; }
    FIGURE GetFigure() const { return m_Figure; }
    void SetRideObject(Ref<SceneObject> rideBody);  // none: on foot
    void SetRideObjectActive(bool isActive);
    void SetRideName(const std::string& rideName);  // by which the rider's faces are found
    void UnsetRideName();
    void SetRideFacialAni(Ref<Ride_FacialAni> face);
    void ResetBodyRotation();
    void PlayMainAnimatorSpeed(float speed);
    void StopAnimation();
    void StopAnimation_Ride();
    void Rebind();
    void Rebind_Ride();
    bool AnimatorIsInitialized() const;

    // ---- The controller. It is built anew when the list or the figure has changed, or after ReLoadAnimation.
    void SetAnimationController(AnimationOrder order, const AnimationList& aniList);
    void ReLoadAnimation() { m_ReLoadAni = true; }
    void SetAnimation(bool isChange);  // after a change of look: idles or walks on
    void ChangeNowState();

    // ---- Idle, walk, and the other basic states
    void PlayAni(AniState aniState, bool isTrigger, bool isOn);
    void SetStandAnimation(EStandType type) { m_IdleArrayType = type; }  // from the next idle on
    void SetImmediatelyStandAnimation(EStandType type = EStandType::Default);
    float GetWalkEndTime(bool isUseBlending) const;  // how long the avatar glides on after a stop
    void PlayFacialAni(const std::string& animationString, bool isLoop);

    // Items that follow the avatar's motions hear the name of every state that it plays. One listener for each owner.
    void AddAniMehod(Ref<Component> owner, Callback<void(std::string)> listener);
    void RemoveAniMethod(Ref<Component> owner);

    // ---- Emotes. The latest request wins.
    // Alone. With isloadView 1, a balloon and a waiting motion bridge a download.
    void PlayAni(int emotionID, EMOTION_TYPE type, const std::string& nickName, int isloadView);
    // An item's emote between two avatars.
    void PlayPairAni(int emotionID, EMOTION_TYPE type, const std::string& nickName, bool isSender);
    // In a group.
    void PlayAni(int groupID, int posIndex);
    // As a couple; `ids` are the uids of sender and receiver.
    void PlayAni(int emotionID, FIGURE target, bool isSender, std::vector<uint32_t> ids);
    // By name. It lasts blendingTime x its play time; with isRetain the avatar keeps the last pose.
    void PlayEmotion(const std::string& emotionName, int objType = -1, float blendingTime = 0.95f, bool isRebind = true,
                     bool isLoop = false, bool isFacialAniLoop = false, bool isRetain = false);
    void SetReservationEmotion(const std::string& emotionName, bool isRebind, bool isLoop);  // follows the current one
    void SetEmotionEndDir();           // at the end the avatar turns back, as CharCtrl remembers
    void HoldTouchUntilEmotionEnds();  // or is cut off; after the request
    void EndEmotion();
    void ForceEndemotion();
    void UpdateActionItem();
    // Each member of a group is told to wait before its request, and to play once none of them IsPreparingEmotion.
    void GroupEmotionWait();
    bool IsPreparingEmotion() const;
    void GroupEmotionPlay();

    // ---- A seat of a VIP room. `onPlay` hears the slot and the motion's index at each start.
    void SetVIPEmotionInfo(std::vector<std::string> anitypes, Callback<void(int, int)> onPlay, bool isRandom);
    bool CheckSetVip() const;
    void PlayVIPEmotionAniInfoPlay(std::vector<int> emotionIDs, Callback<void(uint32_t)> emotionComplet);
    void ResetVIPEmotionAni();
    void EndVIPEmotionAniInfoPlay();

    // ---- The show of rare accessories. PlayAni(AniState::Rare) starts it once isReadyRareAni has dropped.
    void Ready_RareAni(const std::string& rare1, const std::string& rare2);
    void StopRareAni();
    void ResetRare() { StopRareAni(); }

    // ---- Shared rides
    void SetAnimationDualRide(const AnimationList& aniList, const std::string& rideName, DualRideAniType type);
    void SetDualRideAni_Master(Ref<CharAni> passenger, const std::string& rideName, DualRideAniType type,
                               Ref<Char_WaitingRoom> charWaitingroom, uint32_t slot);
    void SetDualRideAni_Slave(const std::string& rideName, DualRideAniType type, uint32_t slot);
    void UnloadDualRideAni(uint32_t slot, bool isAllSlotsReset);

    // ---- The pose of the couple page. PlayAni(AniState::CouplePage) starts it.
    void SetCoupleInfo(FIGURE figure, FIGURE target, bool isSender, int poseID);

    // ---- What others watch
    FIGURE m_Figure{};
    AniState m_AniState = AniState::None;
    EStandType m_IdleArrayType = EStandType::Default;
    AnimationOrder m_order = AnimationOrder::None;  // of the list that the controller was built from
    bool m_changedFigure = false;
    bool m_ReLoadAni = false;
    bool m_nowChangingAnimation = false;  // a controller is being built
    bool DualRideAniLoading = false;      // that of a shared ride
    bool m_isDual = false;                // master or passenger of a shared ride
    bool FailAnimationLoading = false;    // a couple's pose or emote has no rows

    bool isLoadingEmotion = false;  // outside the Yut game it drops as soon as the request is taken
    bool IsPlayEmotion = false;
    bool isEndEmotion = true;
    bool isGroupAnimationState = false;  // in a group's or a couple's emote
    float currentAnimTime = 0;
    std::string currentEmotionName;
    Ref<SceneObject> EmotionSlaveBody;  // the partner to whom a premium accessory moves

    bool isReadyRareAni = false;  // while it loads
    bool isPlayRareAni = false;
    bool isPlayRareAni_2 = false;  // the same, until all that the show hid is back

    bool IsLoadVipAnimation = false;
    bool m_isVipEmotionFirstLoad = false;  // the first motion of the seat has been shown

private:
    template <class T>
    T& Part() const;
};

// For a component of something worn: it listens to the avatar above it, if there is one, for as long as it lives.
void FollowAvatarsMotions(Ref<Component> item, Callback<void(std::string)> listener);
