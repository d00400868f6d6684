/*
 * Prepares a move from 900 units left of the resting place, lasting 0.3 seconds.
 */
#include "core/widgets/slide_panels.h"

#include "platform/ui/tweens.h"

REFLECT(CustomSlidePanel, Component)
REFLECT(SlidePanelManager, Component, METHODS(OpenSlidePanel))
REFLECT(EndlessScrollView, Component, FIELDS(TopObj, OverTopObj, BottomObj, OverBottomObj, IsHorizental))

constinit Ref<SlidePanelManager> SlidePanelManager::g_Inst;

void CustomSlidePanel::OnCreate() {
    m_TweenPos = Object().Add<TweenPosition>();
    // Kept off, so that the panel doesn't move before something starts it.
    m_TweenPos->SetEnabled(false);
    m_TweenPos->SetDuration(0.3f);
    m_TweenPos->SetFrom({-900, 0, 0});
    m_TweenPos->SetTo({0, 0, 0});
}
