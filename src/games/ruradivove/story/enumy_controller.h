#pragma once
#include "games/ruradivove/kit/scoring.h"
#include "platform/scene/component.h"

class Animator;
class BarrierController;
class KeyNoteBaseInfo;
class Material;
class Renderer;
class StoryIngameSceneController;
class Texture;

#define ENUMY_TYPE_LIST(X) X(Monster, 0) X(Bullet, 1) X(Barrier, 2)
ENUM(EnumyType, ENUMY_TYPE_LIST)

#define RUNNER_ACTION_LIST(X) X(None, 0) X(Attack, 1) X(Defence, 2) X(Dash, 3)
ENUM(ActionType, RUNNER_ACTION_LIST)

// The rocks' pictures, for all barriers of the pool.
class EnumyDataSet : public Component {
    COMPONENT(EnumyDataSet)
public:
    std::vector<std::shared_ptr<Texture>> RockNormalTextures, RockFeverTextures;  // by the kind of rock
    std::vector<std::string> RockMaterialNames;                                   // the same, by a part of their names
    std::shared_ptr<Texture> RockParticleNormalTexture, RockParticleFeverTexture;
};

// An enemy that comes at the runner, one for each note: a monster to be struck, a bullet to be blocked or a barrier to
// be dashed through. The story has a pool of them, and hands out its notes in turn.
class EnumyController : public Component {
    COMPONENT(EnumyController)
public:
    void OnStart() override;

    void Initialize(glm::vec3 pos);  // out of sight, before a run
    using Note = std::shared_ptr<KeyNoteBaseInfo>;
    void SetState(const Note& info, const Note& nextInfo, float targetTime, bool showTime);
    // The runner strikes. None: that doesn't suit this enemy, and nothing has happened.
    JudgeType SetAction(ActionType action, float time);

    bool IsAlive() const { return m_currentHealthPoint > 0; }
    bool IsEnteredArea(glm::vec3 area, float range) const;
    glm::vec3 GetPosition() const;  // where it can be hit
    int GetScore() const;
    int GetAttackPoint() const { return m_attackPoint; }
    EnumyType GetEnumyType() const { return m_enumyType; }
    float TargetTime() const { return m_targetTime; }  // of its note, on the song's clock

    void OnFever(bool isFever);
    void SetSpeed(float speed);
    void CachingBarrierRenderer();
    void StopAnimation();

    Ref<StoryIngameSceneController> IngameCon;
    Ref<BarrierController> BarrierCon;

private:
    // The monster has two bodies, of which one is seen.
    struct Look {
        Ref<SceneObject> innerBody;  // its place decides whether it is in reach
        Ref<SceneObject> body;
        Ref<Animator> animator;
        std::vector<Ref<Renderer>> renderers;
        std::vector<std::shared_ptr<Material>> materials;

        void Find(const SceneObject& monster, Ref<SceneObject> monsterBody);
        void Show(bool isShown) const;
        void Wear(const std::shared_ptr<Texture>& picture) const;
    };
    void Play(const char* state) const;  // both, from its start
    void StopLooks() const;
    void ShowMonster(bool isShown) const;
    void ShowBarrier(bool isShown) const;
    void BecomeBarrier(const Note& info, const Note& nextInfo);

    Routine Approach();
    Routine DashThrough();
    void ThreatenRunner();
    void Arrive();
    void Hide();
    void MoveTo(float time) const;

    void Hit();
    void BreakPiece();
    void LeavePlay();
    void DefeatMonster();
    Routine PlayDefeat(float seconds);
    Routine FlyAway();
    Routine SlideAway();

    Ref<SceneObject> Monster, FeverMonster, Barrier, MonsterBody, FeverMonsterBody, MainTrans;
    Look m_normal, m_fever;
    std::vector<Ref<Renderer>> m_barrierRenderers;

    int m_attackPoint = 0;
    int m_currentHealthPoint = 0;
    int m_looksPhaseType = 1, m_currentLooksPhaseType = 1;
    int m_bulletIndex = 0;
    bool m_cutting = false;  // the barrier is being dashed through
    bool m_isInPlay = false;
    bool m_haveShowTime = false;
    bool m_isFever = false;
    float m_targetTime = 0, m_attackTime = 0, m_judgeCycle = 0, m_crashCycle = 0, m_hitingTime = 0;
    EnumyType m_enumyType = EnumyType::Monster;
    JudgeType m_judgeType = JudgeType::None;
    Routine m_mainCoroutine;
};
