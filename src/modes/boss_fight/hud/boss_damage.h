#pragma once
#include "modes/hit_time/damage_number_child.h"

// The local player's damage: larger, on a ground of its own, and at times with a flash behind it.
class OwnDamageNumber : public DamageNumberChild {
    COMPONENT(OwnDamageNumber)
public:
    void Focus() { m_hasFocus = true; }  // until this number is gone

protected:
    std::string DigitPicture(int digit) const override;
    void OnLaidOut(float shift) override;
    void OnFaded(float alpha) override;

private:
    Ref<SceneObject> m_ground;
    Ref<Sprite> m_focus;
    bool m_hasFocus = false;
};

// The damage that all do to a boss. Those of the others come one after the other.
class BossDamage : public Component {
    COMPONENT(BossDamage)
public:
    void OnFrame() override;

    OwnDamageNumber& Own() const { return *m_own; }
    void ShowOther(int slot, uint32_t damage);

private:
    void Show(int slot, uint32_t damage);

    Ref<OwnDamageNumber> m_own;
    std::vector<Ref<DamageNumberChild>> m_others;  // by slot
    std::deque<std::pair<int, uint32_t>> m_waiting;
    float m_sinceLast = 0;
    bool m_isBusy = false;
};
