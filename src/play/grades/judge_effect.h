#pragma once
#include "platform/scene/scene_object.h"
#include "play/judge_types.h"

class ParticleSystem;
class Sprite;

// The big word that grades a mission: two sprites of it, "Front" and "Back". A subclass chooses how each moves.
class JudgeEffect_Classic : public Component {
    COMPONENT(JudgeEffect_Classic)
public:
    void OnCreate() override;
    virtual void StartEffect();  // an earlier one runs on
    virtual void EndEffect();

protected:
    static constexpr float STEP = 0.01f, HOLD = 0.9f;

    virtual Routine FrontEffect() { co_return; }
    virtual Routine BackEffect() { co_return; }

    Routine Pop(float shrinkStep = STEP, float hold = HOLD, float fadeStep = STEP);
    Routine ShowAndFade(float hold);
    Routine CountAndFade();  // stands still for as long as a pop lasts
    Routine AfterGlow();
    Routine Off();

    void MakeParticles();  // the player's own kind, if the scene has loaded it
    void PlayParticles();
    void StopParticles();

    Ref<Sprite> m_Front, m_Back;
    Ref<SceneObject> m_eff;

private:
    Routine Shrink(Ref<Sprite> word, float step);
    Routine Fade(float step);

    glm::vec3 m_baseScale{1.7f}, m_minusScale{0.07f}, m_plusScale{0.05f, 0, 0};
    bool m_isShown = true;  // or the mode's own screen tells the grades
    std::vector<Ref<ParticleSystem>> m_particles;
};

class MissEffect_Classic : public JudgeEffect_Classic {
    COMPONENT(MissEffect_Classic)
protected:
    Routine FrontEffect() override { return ShowAndFade(1.4f); }
    Routine BackEffect() override { return Off(); }
};

class BadEffect_Classic : public MissEffect_Classic {
    COMPONENT(BadEffect_Classic)
};

class NormalEffect_Classic : public JudgeEffect_Classic {
    COMPONENT(NormalEffect_Classic)
protected:
    Routine FrontEffect() override { return Pop(); }
    Routine BackEffect() override { return Off(); }
};

class CoolEffect_Classic : public JudgeEffect_Classic {
    COMPONENT(CoolEffect_Classic)
protected:
    Routine FrontEffect() override { return Pop(); }
    Routine BackEffect() override { return AfterGlow(); }
};

class WowEffect_Classic : public CoolEffect_Classic {
    COMPONENT(WowEffect_Classic)
public:
    void OnStart() override { MakeParticles(); }
    void EndEffect() override;

protected:
    Routine FrontEffect() override;
};

class CustomEffect_Classic : public CoolEffect_Classic {
    COMPONENT(CustomEffect_Classic)
protected:
    Routine FrontEffect() override { return Pop(frontScaleMintime, frontScaleWaittime, frontScaleAlphatime); }

private:
    float frontScaleMintime = STEP, frontScaleWaittime = HOLD, frontScaleAlphatime = STEP;
};

// One effect for all grades of the Bubble style.
class JudgeEffect_Bubble : public JudgeEffect_Classic {
    COMPONENT(JudgeEffect_Bubble)
public:
    void OnStart() override;
    void OnDestroy() override;
    virtual void SetEffectSprite(MISSION_JUDGE _judge);  // and starts it

protected:
    Routine FrontEffect() override;
    Routine BackEffect() override { return IsTopGrade() ? AfterGlow() : Off(); }
    void ShowWord(const std::string& sprite);

    MISSION_JUDGE m_judge{};

private:
    bool IsTopGrade() const { return m_judge >= MISSION_JUDGE::ALL_COMBO; }

    bool PlayEffect = false;  // it has particles
};
