#pragma once
#include "platform/scene/scene_object.h"

class Sprite;
class Widget;

// How much damage a hit has done to a boss: the number pops in, stays for a second, then rises and fades. A new one takes
// its place. Damage is never below 10 here, and what has too many digits shows the highest number that fits.
class DamageNumberChild : public Component {
    COMPONENT(DamageNumberChild)
public:
    void OnStart() override;
    void OnFrame() override;

    void OnDamage(uint32_t damage) { Show(damage); }
    bool IsShowing() const { return m_damaged; }

protected:
    virtual std::vector<Ref<Sprite>> Digits() const;  // the last one first
    virtual std::string DigitPicture(int digit) const;
    virtual void OnLaidOut(float shift) {}  // the number's own, to the right
    virtual void OnFaded(float alpha) {}    // pops in, and fades
    void Show(uint32_t damage);

    Ref<Widget> DamageWidget;
    Ref<SceneObject> DamageWidgetTransform, MinusTransform;
    Ref<Sprite> Unit, Ten, Hundred, Thousand, TenThousand;

private:
    void SetScale(float scale);

    float m_damagedTime = 0;
    bool m_damaged = false;
};

// With a sixth digit, for the damage of a hit time.
class HitDamageNumberChild : public DamageNumberChild {
    COMPONENT(HitDamageNumberChild)
public:
    void OnHitTimeDamage(uint32_t damage) { Show(damage); }

protected:
    std::vector<Ref<Sprite>> Digits() const override;
    std::string DigitPicture(int digit) const override;

private:
    Ref<Sprite> HundredThousand;
};
