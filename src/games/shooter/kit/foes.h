#pragma once
#include <string>

#include "play/bubble/chart/key_note_base_info.h"

// What the cat meets, as the play loop, the cat and the result know it. Each stands somewhere in the shooter's screen.
// The loop hands every note to the receiver of its phase, as long before the note's time as that asks for.

// Phase 1.
class MonsterSource {
public:
    virtual ~MonsterSource() = default;
    virtual void ActiveMonster(KeyNoteRecord note) = 0;
    virtual void TakeBackAll() = 0;  // the game is over: nothing of it flies on
};

// Phase 2: one pattern after another.
class PatternSource {
public:
    virtual ~PatternSource() = default;
    virtual void ActivePattern(bool active) = 0;
    virtual bool IsActivePattern() const = 0;
    virtual void ChangePattern() = 0;  // to the next one, which is drawn later
    virtual void DrawPattern() = 0;
    virtual void StopPattern() = 0;
    virtual std::string GetPatternString() const = 0;
    virtual float GetPatternCastTime() const = 0;  // notes come so much ahead
    virtual void PlayPattern(KeyNoteRecord note) = 0;
    virtual void TakeBackAll() = 0;
};

// Phase 3.
class BossFight {
public:
    virtual ~BossFight() = default;
    virtual void Appear() = 0;
    virtual void SetPhase(int phase) = 0;  // stands there at once, in this phase of its own
    virtual void Initialize() = 0;         // gone, and all that it has thrown with it
    virtual std::string GetAppearComment() const = 0;
    virtual float GetPhaseTime() const = 0;  // notes come so much ahead
    virtual void Shoot(KeyNoteRecord note) = 0;
    virtual void RestoreAllBullets() = 0;
    virtual bool Finished() = 0;  // beaten: it plays its own end

    virtual void SetEnableCollider(bool enabled) = 0;
    virtual glm::vec3 GetPosition() const = 0;
    virtual void SetScale(float scale) = 0;
    virtual void SetAlpha(float alpha) = 0;
};

// The orbs of experience.
class OrbField {
public:
    virtual ~OrbField() = default;
    virtual void Bright(float targetTime) = 0;  // they glow then, in real time
    virtual void RestoreAllXPs() = 0;
};

// The boxes that fall at a level-up, and the items that burst out of them.
class DropBoxes {
public:
    virtual ~DropBoxes() = default;
    virtual void DropItemBox() = 0;
    virtual bool CheckItemBox() const = 0;  // one falls
    virtual void ClearItems() = 0;
};
class SplitItems {
public:
    virtual ~SplitItems() = default;
    virtual bool CheckPowerupItem() const = 0;  // one is out
    virtual void ClearItems() = 0;
};
