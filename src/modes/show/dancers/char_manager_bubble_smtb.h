/*
 * Fits the shared handling of pairs to the Bubble style: no falls, poses with the Bubble
 * spotlight, partners marked along with the layout, and a listener for the personal scores.
 */
#pragma once
#include "modes/show/dancers/pair_dancers.h"
#include "play/bubble/char_manager_bubble.h"

struct JudgedPlayer;

// The pairs of a show in the Bubble style.
class CharManager_Bubble_SMTB : public PairDancers<CharManager_Bubble, CharCtrl_Bubble_SMTB> {
    COMPONENT(CharManager_Bubble_SMTB)
public:
    void OnCreate() override;

protected:
    bool HasFalls() const override { return false; }
    void ChooseLayout() override;
    void LoadGenericAnimation() override { LoadPoses(true); }

private:
    void PersonalScore(const std::vector<JudgedPlayer>& players);
};
