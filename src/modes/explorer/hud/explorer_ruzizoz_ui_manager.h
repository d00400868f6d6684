#pragma once
#include "modes/explorer/hud/explorer_ui_manager.h"
#include "modes/explorer/hud/explorer_ui_parts.h"

class HitDamageNumberChild;

// It also shows what grades were asked for, and what has become of those of the electric.
class ExplorerRuzizoz_UIState : public Explorer_UIState {
    COMPONENT(ExplorerRuzizoz_UIState)
public:
    void Hide() override;
    void ShowDebuff(uint8_t judge, uint8_t after);
    void ShowTarget(uint8_t judge);
    void ShowJudged(uint8_t judge);

private:
    Ref<Sprite> OriginalJudgeSprite, DebuffSprite, bgSprite, AfterJudgeSprite, TargetSprite;
};

class ExplorerRuzizoz_UIIntro : public Explorer_UIIntro {
    COMPONENT(ExplorerRuzizoz_UIIntro)
protected:
    std::string Text() const override;
};

class ExplorerRuzizoz_UIWarning : public Explorer_UIWarning {
    COMPONENT(ExplorerRuzizoz_UIWarning)
};

class ExplorerRuzizoz_UIManager : public Explorer_UIManager {
    COMPONENT(ExplorerRuzizoz_UIManager)
public:
    void GuardFail() override;
    void ResetElectric();
    void DebuffDamage(uint8_t judge, uint8_t after);  // an electric dealer's grade is worth less
    void HitSetDamage(uint32_t damage);               // of all in a hit time

    // ---- Team missions
    void Target(uint8_t judge);          // the player's own team must reach it
    void SetStateTarget(uint8_t judge);  // but has reached this
    void OnTeamMission(size_t team, std::optional<uint8_t> target, bool isDead);

private:
    ExplorerRuzizoz_UIState& State() const;

    Ref<HitDamageNumberChild> HitDamageChild;
};
