/*
 * Declares the part that picks the current pattern and stands between the song, the patterns and
 * the shots. Callers switch with ChangePattern, which stops the old pattern but does not draw the
 * new one; DrawPattern does that.
 */
#pragma once
#include "games/shooter/kit/foes.h"
#include "games/shooter/kit/target_search.h"
#include "games/shooter/patterns/spectrum_pattern.h"

class Spectrum_DropItem;

// Leads one pattern after another through the middle of a song, from a random one on.
class Spectrum_PatternMaster : public Component, public PatternSource, public ShotTargets {
    COMPONENT(Spectrum_PatternMaster)
public:
    void OnCreate() override;

    // Sets only the flag that TargetRank and IsActivePattern read; it neither draws nor stops a
    // pattern.
    void ActivePattern(bool active) override { activePattern = active; }
    bool IsActivePattern() const override { return activePattern; }
    void ChangePattern() override;
    void DrawPattern() override { Current().DrawPattern(); }
    void StopPattern() override;
    std::string GetPatternString() const override { return Current().GetPatternString(); }
    float GetPatternCastTime() const override { return Current().GetPatternCastTime(); }
    void PlayPattern(KeyNoteRecord note) override;
    void TakeBackAll() override;

    Ref<Spectrum_Pattern> CurrentPattern() const { return &Current(); }

    int TargetRank() const override { return activePattern ? 2 : 0; }
    int GetCloseDistanceIndex(glm::vec3 bulletPosition) override;
    bool GetCloseDistance(int index, glm::vec3 bulletPosition, glm::vec3& direction) override;

private:
    // Before the first change the index may be -1, which counts as 0 here. Without any patterns,
    // at() throws.
    Spectrum_Pattern& Current() const { return *patterns.at(size_t(std::max(patternIndex, 0))); }

    std::vector<Ref<Spectrum_Pattern>> patterns;
    Ref<Spectrum_DropItem> dropItem;
    int patternIndex = -1;  // none yet
    bool activePattern = false;
};
