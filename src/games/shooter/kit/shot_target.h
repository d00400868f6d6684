#pragma once
#include "platform/physics/collider2d.h"
#include "platform/scene/component.h"

class Sprite;
class Spectrum_Cat;
class Spectrum_Score;

// Something that the cat's shots wear down and that hurts the cat: bullets, monsters, the boss, the targets of
// patterns. Every hit costs the same, whatever shot it was. The big area shot hits again and again while it lies over
// the target.
class ShotTarget : public Component, public ContactListener2D {
    COMPONENT(ShotTarget)
public:
    static constexpr int HIT = 100;

    void OnCreate() override;  // an override begins with this one

    // Ready to be hit, and to hurt the cat with `power`. Unbeatable, it takes no hits.
    void Arm(int hp, int power, int score, bool isUnbeatable = false);
    void Disarm();  // nothing touches it any more, and its flash and ticks end
    bool IsArmed() const { return m_isArmed; }
    bool IsUnbeatable() const { return m_isUnbeatable; }
    int HitPoints() const { return m_hp; }
    int Power() const { return m_power; }

    void OnTriggerEnter2D(Collider2D& other) override;
    void OnTriggerExit2D(Collider2D& other) override;

protected:
    // It is never destroyed: when it is worn down it is whole again, and it pays for every hit instead of its end.
    virtual bool IsRefilled() const { return false; }
    virtual bool Flashes() const { return true; }
    virtual bool IsTicked() const { return true; }  // or the area shot hits it but once, as others do
    virtual void OnHit() {}                         // before anything comes of the hit
    virtual void OnWornDown() {}                    // disarms it, unless it is refilled

    Ref<Sprite> m_flashing;  // its own sprite, unless set
    Ref<Spectrum_Cat> m_cat;
    Ref<Spectrum_Score> m_scoreboard;

private:
    bool TakeHit();  // whether it goes on
    Routine Flash();
    Routine TakeTicks();

    int m_hp = 0, m_fullHp = 0, m_power = 0, m_score = 0;
    bool m_isArmed = false;
    bool m_isUnbeatable = false;
    Routine m_flash, m_ticks;
};
