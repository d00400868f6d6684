#include "modes/show/dancers/char_manager_bubble_smtb.h"

#include "events/event_hub.h"
#include "modes/show/board/smtb_score.h"
#include "play/bubble/bubble_manager.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(CharManager_Bubble_SMTB, CharManager_Bubble)

void CharManager_Bubble_SMTB::OnCreate() {
    PairDancers::OnCreate();
    EventHub::OnRecvPersonalScore_SMTB.Add(this, &CharManager_Bubble_SMTB::PersonalScore);
}

void CharManager_Bubble_SMTB::ChooseLayout() {
    PairDancers::ChooseLayout();
    m_stage->MarkGrownUpPartners();
}

// A dance time begins with the outcome of the mission before it, and a later one may change its stars.
void CharManager_Bubble_SMTB::PersonalScore(const std::vector<JudgedPlayer>&) {
    Ref<BubbleManager> loop = BubbleManager::Inst();
    Ref<SpotlightManager> light = SpotlightManager::Inst();
    if (!loop || !loop->IsDanceTime() || loop->HasEnded() || !light) return;
    std::vector<int> winners = SMTB_Score::Find()->GetWinnerSlot();
    m_stage->BringForward(winners, 2);
    light->SetSpotlightUserSlots(winners);
    light->ShowFeverEffect();
    light->OnSpotLight();
}
