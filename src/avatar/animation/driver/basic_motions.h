#pragma once
#include "avatar/animation/controllers/motion_set.h"
#include "avatar/animation/driver/animation_part.h"

// What an avatar does when nothing else is asked of it: it idles or walks, waits for a download, or admires a purchase.
// While a controller is being built all of these are refused; the builder's end resumes them.
class BasicMotions : public AnimationPart {
    COMPONENT(BasicMotions)
public:
    const MotionSet& Motions() const { return m_motions; }
    void SetMotions(MotionSet motions);
    void DropWalkBeginAndEnd();
    // An action item is switched on, and has its own form of this idle or walk.
    bool IsActionMotion(std::string_view name) const;

    void StartIdle(bool isTrigger);  // with any of the idles
    void PlayIdle(bool isTrigger);   // with the next one
    void SetWalking(bool isWalking, bool isTrigger);
    void PlayWait();
    void PlayPurchase(bool isClothes);  // otherwise hair

    void Resume();  // walks on, or idles
    void ResumeAfterChange();
    void Halt();  // until it is resumed, nothing follows the state that plays

    bool IsWalking() const { return m_isWalking; }
    bool CanIdle() const;
    float GetWalkEndTime(bool isUseBlending) const;

    // Timers.
    void NextIdle();
    void LoopWalk();
    void EndWalk();

private:
    bool IsRareShowOn() const;
    const MotionSet::Rows& Idles() const;
    size_t ChooseIdle(size_t count) const;
    void PlaceProps(const CharacterAniInfo* row);
    void Walk(bool isTrigger);
    void BeginWalk(bool isTrigger);
    void StopWalk();

    MotionSet m_motions;
    int m_preIndex = -1;        // of the idle played last
    bool m_isWalking = false;   // as it was last asked to
    bool m_CancelIdle = false;  // the walk is being played
    bool m_IsBuyShop = false;
};
