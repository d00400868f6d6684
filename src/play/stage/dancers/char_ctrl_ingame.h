#pragma once
#include "avatar/animation/animation_types.h"
#include "avatar/model/look_types.h"
#include "platform/scene/component.h"

class Animator;
class CharInfo;
class ClipShelf;
class DanceTable;
class FacialAni;
class HeadJudge;
enum class GAMEMODE : int;
enum class MISSION_JUDGE : int;
struct ABInfo;
struct EmotionAniInfo;
struct UserInfo;

// Moves one avatar on a stage. It has two controllers: the dances, and the generic one with the poses of the mode.
// Without a song it needs only Init() and LoadGenericAnimation.
class CharCtrl_Ingame : public Component {
    COMPONENT(CharCtrl_Ingame)
public:
    // Where a dancer stands in the routine.
    struct DancePlace {
        int nameHash = 0;
        float normalizedTime = 0;
    };

    CharCtrl_Ingame();
    ~CharCtrl_Ingame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

    // ---- Who it is. Its manager fills these before Init.
    int m_Slot = 0;
    GENDER m_Gender = GENDER::NONE;
    FIGURE m_Figure = FIGURE::NONE;
    float m_BPM = 0;
    bool m_isLeft = false;
    bool m_partnerIsAdult = false;
    bool m_isBubble = false;
    bool m_isZombie = false;
    std::shared_ptr<UserInfo> m_userInfo;
    Ref<CharInfo> m_Info;

    void SetUserInfo(std::shared_ptr<UserInfo> user) { m_userInfo = std::move(user); }
    const std::shared_ptr<UserInfo>& GetUSerInfo() const { return m_userInfo; }
    void SetCharInfo(Ref<CharInfo> info) { m_Info = info; }
    void SetGameMode(bool isBubbleMode) { m_isBubble = isBubbleMode; }
    uint32_t UID() const;
    int SlotNum() const;
    std::string NickName() const;

    // ---- Setting up
    virtual void Init(GAMEMODE mode) { Init("ClassicDance", mode); }
    virtual void Init(const std::string& animatorName, GAMEMODE mode);
    virtual void Init();  // without a controller
    virtual void Init_NPC(GAMEMODE mode);
    void InitNoneStopAnimator(const std::string& animatorName, GAMEMODE mode);
    bool AnimatorInitialized() const;

    // ---- Clips. One that can't be had counts as arrived.
    virtual void SetDance(DANCETYPE type, const std::string& clipName, int danceNum, int index);
    void LoadGenericAnimation(GAMEMODE gamemode, bool isLeft, bool isNPC);
    bool NowLoading() const;
    bool NowLoadingGeneric() const;
    float GetAniLength(const std::string& name) const;  // at the song's tempo; 0 for an unknown one
    bool ExistAniLength() const { return !m_AniLengthList.empty(); }
    void ChangeAnimationController(bool isGeneric, bool playReady);
    void ChangeSpeed();
    bool IsGeneric = false;

    // ---- Dancing
    void SetLead(float seconds);  // by which the commands to dance come before their beat
    void Dance();
    virtual void Dance(int rand);
    virtual void Dance(const std::string& danceName, bool isPlay);
    virtual void Result(bool isSuccess, int rand);
    virtual void Ready() { Ready(0); }
    void Ready(float normalizedTime);
    virtual void ResumeDance(int nameHash, float normalizedTime);
    DancePlace GetCurrentDanceInfo() const;
    int GetCurrentAnimationShortHash() const;
    bool AnimationIsReady() const;

    // ---- Its place. Both turn to where the place looks, and leave the height alone. None changes nothing.
    void StandAt(Ref<SceneObject> place);  // at once
    void WalkTo(Ref<SceneObject> place);   // in half a second

    // ---- Poses, faces and emotes
    void PlayAni(const std::string& name, bool isTrigger, bool isLoop);
    void OnAnimation(const std::string& name, bool isTrigger, const std::string& facialName, bool isLoop);
    void PlayFacialAni(std::string name, bool isLoop, float speed);
    void FacialNormal();
    void PlayEmotion(const std::string& emotionType);
    void PlayEmotionAnotherName(const std::string& emotionType, const std::string& animName);

    // ---- The mark over its head
    void HeadJudge(MISSION_JUDGE judge);
    void HeadJudge(bool isSuccess);
    void JudgeOutrage(bool isBlocked, bool isOutrage);
    void JudgeExplorer(bool isDealer, bool isSuccess, bool isHitTime);
    void JudgeExplorerRuzizoz(bool isDealer, bool isSuccess, bool isHitTime);

    // ---- Standing still
    void DisableAnimator();
    void DisableNameTag();
    void AnimatorReset();  // a slime takes its place
    void ChangeZombie(float rotation);
    void Ruzizoz_ChangeZombie();

protected:
    void UseController(const std::string& animatorName);
    void RequestClip(std::shared_ptr<ABInfo> bundle, const std::string& clipName);
    void RequestGenericClip(std::shared_ptr<ABInfo> bundle, const std::string& clipName);
    void ResetPreTrigger();
    Animator& Mover() const;
    Ref<::HeadJudge> Mark();
    Ref<FacialAni> Face();

    Ref<DanceTable> m_Table;
    std::unique_ptr<ClipShelf> m_humanoid, m_generic;
    std::string m_preTrigger;

private:
    void RequestPoses(GAMEMODE mode);
    void Start(const std::string& name, bool isTrigger);
    Routine IWaitForEmotionObj(std::string emotionType, int id, float playTime);
    void StopEmotion();
    Routine Walk(glm::vec3 to);
    void StopAniForSlime();
    bool BecomeZombie();
    void Ruzizoz_ChangeTransformObj();
    void StopAniForZombie();

    mutable Ref<Animator> m_Animator;
    bool m_isStill = false;  // for good, also with another skeleton
    Ref<::HeadJudge> m_Judge;
    Ref<FacialAni> m_FacialAni;
    std::map<std::string, float> m_AniLengthList, m_AniSpeed;
    Routine iWaitForEmotionObj, m_walk;
    float m_zombieRotation = 0;
};
