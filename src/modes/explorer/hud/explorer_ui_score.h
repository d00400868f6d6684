#pragma once
#include "modes/explorer/hud/explorer_ui_parts.h"

struct ExplorerData;

// One team on the screen: its hearts, and whether it is trapped. Without life, both of it turn into grave stones.
class Explorer_UIScore : public Explorer_ParentUI {
    COMPONENT(Explorer_UIScore)
public:
    void OnCreate() override;

    void SetMember(const ExplorerData& explorer, uint8_t slot);
    void OwnSlot();
    virtual void SetActive(bool isShown);
    virtual bool SetLife(uint8_t life);  // true when that hurts the player's own team

    void SetTrap(bool isTrapped);
    void OnTrap();
    bool IsTrap() const { return m_isTrap; }

protected:
    void Fill(float hearts);  // how many of them are full
    void ShowHearts(bool isShown);
    virtual void HideState() { ShowHearts(false); }  // nobody is left
    void OnDead();

    Ref<Sprite> MainSprite, TrapSprite;
    std::vector<Ref<Sprite>> HeartSprites;
    bool m_ownSlot = false;
    bool m_died = false;  // or has left
    uint8_t m_teamLife = 6;

private:
    void OnDisconnectUser(int slot);
    Routine Blink();

    int DealerSlotNumber = -1, HealerSlotNumber = -1;
    bool m_hasDealer = true, m_hasHealer = true;
    bool m_isTrap = false;
};

// One of Ruzizoz's guests: how electric it is, or the grade that it must reach on a mission.
class ExplorerRuzizoz_UIScore : public Explorer_UIScore {
    COMPONENT(ExplorerRuzizoz_UIScore)
public:
    void OnCreate() override;

    void SetActive(bool isShown) override;
    bool SetLife(uint8_t gage) override;
    void OnTeamMission(std::optional<uint8_t> target, bool isDead);

protected:
    void HideState() override;

private:
    void ShowTarget(bool isShown);
    void ShowGage();

    Ref<Sprite> TargetSprite, JudgeSprite, DebuffSprite;
};
