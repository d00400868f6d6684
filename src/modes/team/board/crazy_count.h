#pragma once
#include "platform/scene/scene_object.h"

class Sprite;

// How many Crazy hits a player has made in the mission: up to three digits and a word beside them. It is hidden
// at 0. Without sprites for the digits there is only the word.
class CrazyCount : public Component {
    COMPONENT(CrazyCount)
public:
    void OnCreate() override;

    void SetSlot(int slot) { m_Slot = slot; }
    // One that grows to the right keeps digits and word together. Others keep the places of their template.
    void GrowRight() { m_growsRight = true; }

    void InitCrazyCount() { SetCrazyCount(m_crazyCount = 0); }
    void IncreaseCrazyCount(int slot);
    void SetCrazyCount(int crazyCount);
    int GetCrazyCount() const { return m_crazyCount; }

private:
    Ref<Sprite> CrazySprite, UnitSprite, TenSprite, HundredSprite;
    int m_Slot = -1;
    int m_crazyCount = 0;
    bool m_growsRight = false;
};
