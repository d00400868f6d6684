#pragma once
#include "platform/scene/component.h"
#include "platform/scene/enums.h"

class Animator;
class CharRnd;
class SkinnedRenderer;

// Makes an item's own animator follow the avatar: the names of the avatar's motions are its triggers.
class MeshAnimationController : public Component {
    COMPONENT(MeshAnimationController)
public:
    void OnCreate() override;
    void OnDisable() override { m_lastTrigger.clear(); }
    void OnDestroy() override;

    virtual void Init(Ref<CharRnd> charRndMgr) { m_charRndMgr = charRndMgr; }
    virtual void Play(const std::string& name, int emotionId);
    virtual void Play(const std::string& name) { PlayIfNew(name); }
    void Play_Immediately(const std::string& name);  // without blending
    void Stop();
    void Rebind();

    bool IsEmotionIdPlay() const { return m_emotionId != 0; }
    bool isInitialized() const;
    bool IsAboutToMove() const;  // its animator runs, but has shown no pose yet

    bool SingleAnimation = false;  // it has one clip, which it plays once
    bool SingleAnimationPlayed = false;

protected:
    bool CanPlay(const std::string& name) const;
    void Fire(const std::string& name);
    void Remember(const std::string& name);

    Ref<Animator> m_animator;
    Ref<CharRnd> m_charRndMgr;
    std::string m_lastTrigger;
    int m_emotionId = 0;  // the one emote that it answers; 0: any

private:
    void PlayIfNew(const std::string& name);
};

#define MESH_FUNC_TYPE_LIST(X) X(NONE, 0) X(FIX_MESH_HIDE, 1) X(FIX_HIDE_AND_INGAME_HIDE, 2)
ENUM(MeshFuncType, MESH_FUNC_TYPE_LIST)

// For items that would be in the way of a pose, an emote or a ride, and some of a dance too: they vanish meanwhile.
class MeshAnimationController_Func : public MeshAnimationController {
    COMPONENT(MeshAnimationController_Func)
public:
    using TYPE = MeshFuncType;

    void OnCreate() override;
    void Init(Ref<CharRnd> charRndMgr) override;
    void Play(const std::string& name, int emotionId) override;
    void Play(const std::string& name) override;

private:
    bool IsInTheWay() const;
    void ShowMeshes(bool isShown);
    void ShowMeshesByTrigger();

    TYPE m_funcType = TYPE::NONE;
    std::vector<Ref<SkinnedRenderer>> meshRenderer;
};
