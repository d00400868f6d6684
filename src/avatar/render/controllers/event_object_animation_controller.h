#pragma once
#include "platform/scene/scene_object.h"
#include "platform/stage/particle_system.h"

class Animator;
class CharRnd;

struct EventObjData {
    float EntryTime = 0;  // how long they stay
    std::vector<Ref<SceneObject>> Listobj;
    Ref<ParticleSystem> paticle;  // when their turn comes
};
RECORD(EventObjData, EntryTime, Listobj, paticle)

// Shows groups of an item's objects in turn, for as long as the avatar stands, walks or emotes.
class EventObjectAnimationController : public Component {
    COMPONENT(EventObjectAnimationController)
public:
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

    virtual void Initialize(Ref<CharRnd> rnd) { m_rnd = rnd; }
    virtual void PlayAnimation(const std::string& name);
    void OnAppearEnd();

    Ref<Animator> m_animator;
    std::vector<EventObjData> m_list;
    std::vector<std::string> m_PlayAniname;  // what the names of its motions contain

private:
    static constexpr int NO_GROUP = -1;
    void ActiveObject(int group);
    void TakeTurn(int group);

    Ref<CharRnd> m_rnd;
    int index = 0;
    float m_gap = 0;  // until the next turn; 0: there is none
    float m_delay = 0;
    std::string m_aniName;
};
