/*
 * Carries the changes an explorer fight makes to the Classic and Bubble dance managers, as one
 * template over either base. OnCreate lets the virtual AddStage pick the stage, and later steps
 * hand it what it needs: ChooseLayout the places, InitController each dancer, RemoveUser the slot
 * of a player who leaves. OnCreate has to run before these, because they use m_stage without a
 * check.
 */
#include "modes/explorer/stage/explorer_dancers.h"

#include "avatar/animation/dance_table.h"
#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/dance_draw.h"

REFLECT(Explorer_CharManager_Classic, CharManager_Classic)
REFLECT(Explorer_CharManager_Bubble, CharManager_Bubble)
REFLECT(Explorer_Ruzizoz_Claasic_CharManager, CharManager_Classic)
REFLECT(Explorer_Ruzizoz_Bubble_CharManager, Explorer_CharManager_Bubble)

template <class Base>
void ExplorerDancers<Base>::OnCreate() {
    Base::OnCreate();
    m_stage = AddStage();
}

template <class Base>
void ExplorerDancers<Base>::ChooseLayout() {
    this->UseLayout("Dummy/M_S_Dummy_Explorer");
    m_stage->Build(this->m_CharPos);
}

template <class Base>
void ExplorerDancers<Base>::InitController(CharCtrl_Ingame& controller) {
    Base::InitController(controller);
    m_stage->Prepare(controller);
}

// There is no light to be set up.
template <class Base>
void ExplorerDancers<Base>::LoadGenericAnimation() {
    for (const Ref<CharCtrl_Ingame>& dancer : this->Dancers())
        dancer->LoadGenericAnimation(this->m_Mode, dancer->m_userInfo->m_isMaster, false);
}

template <class Base>
void ExplorerDancers<Base>::RemoveUser(uint32_t uid) {
    auto user = this->UserOf(uid);
    if (!user) return;  // a spectator
    int slot = user->m_SlotNum;
    this->m_DisconnetUser.push_back(slot);
    // Hiding is enough to end the dancing, as DancesNow asks whether the avatar is active.
    if (Ref<SceneObject> avatar = this->GetAvatar(slot)) avatar->SetActive(false);
    EventHub::DisconnectUser(slot);
    m_stage->CheckDeadUser(slot);
}

template <class Base>
bool ExplorerDancers<Base>::DancesNow(const CharCtrl_Ingame& dancer) const {
    return Base::DancesNow(dancer) && dancer.Object().IsActive();
}

template <class Base>
void ExplorerDancers<Base>::DisableCharacters() {
    Base::DisableCharacters();
    m_stage->StopEffects();
}

// The template's bodies stand in this source file, so other files can link only against the bases
// instantiated here; a third base needs a line of its own.
template class ExplorerDancers<CharManager_Classic>;
template class ExplorerDancers<CharManager_Bubble>;

// ---- Classic

void Explorer_CharManager_Classic::InitController(CharCtrl_Ingame& controller) {
    controller.Init("BubbleDance", m_Mode);
    controller.SetGameMode(true);
    // The template's InitController is not called here, so the stage has to be told of the dancer
    // by hand.
    m_stage->Prepare(controller);
}

void Explorer_CharManager_Classic::LoadDance() {
    constexpr int DANCES = 10;
    using enum DANCETYPE;
    DanceDraw draw;
    for (int index = 1; index <= DANCES; ++index)
        SetDances(DANCE2, SUCCESS2, draw.Next(m_DanceTable->DanceCount(DANCE2)), index);
}

void Explorer_CharManager_Classic::Dance() {
    HoldDancesToTheBeat();
    ExplorerDancers::Dance();
}
