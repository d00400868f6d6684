#pragma once
#include "games/shooter/kit/pool.h"
#include "games/shooter/kit/shot_target.h"
#include "games/shooter/patterns/spectrum_pattern.h"

class FallingPattern;

// Falls through the field, until it leaves it, has touched the cat or is shot down.
class FallingTarget : public ShotTarget {
    COMPONENT(FallingTarget)
public:
    void OnCreate() override;
    void OnTriggerEnter2D(Collider2D& other) override;

    void Fall(glm::vec3 from, float speed, float angle = 0, float spin = 0);  // units and degrees a second
    void Bright();                                                            // it answers a note
    void PutAway();

protected:
    bool Flashes() const override { return false; }
    bool IsTicked() const override { return false; }
    void OnWornDown() override { Leave(); }
    virtual Routine Flare() = 0;
    virtual void Hide();

    Ref<Sprite> m_picture;
    Ref<Collider2D> m_collider;
    Ref<FallingPattern> m_pattern;

private:
    void Leave();
    Routine Drop(glm::vec3 from, float speed, float angle, float spin);

    Routine m_fall, m_flare;
};

// A pattern that lets things fall at a steady pace.
class FallingPattern : public Spectrum_Pattern {
    COMPONENT(FallingPattern)
public:
    void OnCreate() override;
    void PlayPattern(KeyNoteRecord) override;
    void TakeBack() override;
    void Restore(Ref<FallingTarget> target);

protected:
    virtual void Release(FallingTarget& target) = 0;  // lets it fall from somewhere
    Routine DropAll(float interval);
    bool AreAllBack() const { return m_flying.empty(); }

private:
    SpectrumPool<FallingTarget> m_targets;
    std::vector<Ref<FallingTarget>> m_flying;
};
