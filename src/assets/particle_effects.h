#pragma once
#include "platform/scene/component.h"
#include "platform/stage/particle_system.h"

class Material;

// One effect on the timeline below, in frames.
struct EffectInfo {
    Ref<SceneObject> effectObj;  // to be copied, if there is no effect yet
    Ref<SceneObject> attachTrans;
    Ref<ParticleSystem> effect;
    int startFrame = 0;
    int endFrame = -1;  // -1: when the effect has played once
    bool isEndDestroy = false;
};
RECORD(EffectInfo, effectObj, attachTrans, effect, startFrame, endFrame, isEndDestroy)

// Starts and ends the particles of an emote's props.
class EffectController : public Component {
    COMPONENT(EffectController)
public:
    void OnStart() override;
    void OnFrame() override;

    void Play();
    void Pause() { isPlay = false; }
    void Stop();
    void Reset();  // before it can play once more

private:
    void Create(EffectInfo& entry);
    bool Prepare(EffectInfo& entry, size_t index);  // false for one that has nothing to show

    std::vector<EffectInfo> effects;
    int standardFrame = 30;  // a second
    bool isStartCreate = true;
    std::vector<size_t> listEffect;  // those still to start or to end
    float m_Time = 0;
    bool isPlay = false;
};

#define TIME_OVER_STATE_LIST(X) X(Disable, 0) X(Destroy, 1)

// Removes or hides its object after a time.
class TimeOverDestroy : public Component {
    COMPONENT(TimeOverDestroy)
public:
    ENUM_IN_CLASS(State, TIME_OVER_STATE_LIST)
    void OnStart() override { isStart |= playOnStart; }
    void OnFrame() override;
    void Play(float time);

private:
    float destoryTime = 0;
    State state = State::Destroy;
    bool isRealTime = false;  // also while the game stands still
    bool playOnStart = true;
    float m_Time = 0;
    bool isStart = false;
};

// Particles that follow the animations of the avatar: for each clip its systems (-1: none) and the frames of 1/30 s
// before each of them, both separated by commas. The first starts at once; its frames are the pause before the next
// round.
class ParticleAnimation : public Component {
    COMPONENT(ParticleAnimation)
public:
    void OnCreate() override;
    void OnStart() override;
    void PlayAni(std::string aniName);
    void NextAni();

private:
    struct Step {
        int particle;
        float delay;
    };
    std::vector<std::string> m_AniName;
    std::vector<Ref<ParticleSystem>> m_Particle;
    std::vector<std::string> m_Index;
    std::vector<std::string> m_Frame;
    std::vector<std::vector<Step>> m_Clips;
    std::vector<Step> m_Playing;
    size_t m_NowIndex = 0;
    bool m_isInit = false;
};

struct PartucleAniData {
    std::string AniName;
    float RoopFrame = 0;  // seconds until the particles start again
    Ref<SceneObject> particleRoot;
    std::vector<Ref<ParticleSystem>> particleSystem;
    std::string AddBone;  // where they are hung
    Ref<SceneObject> orignalParent;
    bool m_find = false;
};
RECORD(PartucleAniData, AniName, RoopFrame, particleRoot, particleSystem, AddBone)

// Particles of a ride that two share, hung on the bones of whoever rides.
class ParticleAnimationDualRide : public Component {
    COMPONENT(ParticleAnimationDualRide)
public:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;
    void PlayAni(std::string aniName);
    void NextAni();
    void Reset(bool isMaster);
    void Stop();

private:
    static void Play(const PartucleAniData& entry);
    static void Stop(const PartucleAniData& entry);
    bool Place(PartucleAniData& entry);

    std::vector<PartucleAniData> m_listAniData;
    std::string CurAniName;
    bool m_isFind = false;
    bool m_isMaster = false;  // belongs to the one in front
};

// Lets a skinned mesh fade away.
class MeshAlphaAnimation : public Component {
    COMPONENT(MeshAlphaAnimation)
public:
    void OnCreate() override;
    void OnFrame() override;
    void Play();
    void StartAni() { m_isStartAni = true; }

private:
    std::vector<std::shared_ptr<Material>> m_Mat;
    Color m_Color;
    float m_StartTime = 0;
    float m_PlayTime = 1;
    bool m_isStartAni = false;
};

class RenderQueueSwitch : public Component {
    COMPONENT(RenderQueueSwitch)
public:
    void OnStart() override;

private:
    int m_MatIndex = 0;
    int m_ChangeRenderQueue = 0;
};
