/*
 * Decides what the avatars do in a prison break, for both styles. OnCreate puts a PrisonStage on
 * the manager's object, which prepares each avatar and loads the extras. After that, events make a
 * player run, join the dance in the square or, in bubble style, take it up again with a mission.
 * The slots that have joined are kept in order, and the first of them who is dancing gives the
 * others their place in the dance.
 */
#include "modes/explorer/prison/stage/prison_dancers.h"

#include "events/event_hub.h"
#include "modes/explorer/prison/stage/prison_stage.h"
#include "platform/stage/animator.h"

REFLECT(ExplorerZodaRazo_CharManager_Classic, CharManager_Classic)
REFLECT(ExplorerZodaRazo_CharManager_Bubble, CharManager_Bubble)

template <class Base>
void PrisonDancers<Base>::OnCreate() {
    Base::OnCreate();
    m_stage = this->Object().template Add<PrisonStage>();
    EventHub::OnCharAnimExplorerZodaRazo.Add(this, &PrisonDancers::OnCharAnim);
    EventHub::OnChangeGraveStone.Add(this, &PrisonDancers::OnChangeGraveStone);
}

template <class Base>
void PrisonDancers<Base>::InitController(CharCtrl_Ingame& controller) {
    Base::InitController(controller);
    m_stage->Prepare(controller);
}

template <class Base>
Routine PrisonDancers<Base>::LoadExtras() {
    return m_stage->Load();
}

// ---- Dancing and running

template <class Base>
bool PrisonDancers<Base>::DancesNow(const CharCtrl_Ingame& dancer) const {
    // The generic controller is the one for running, so its wearer doesn't count as dancing.
    return Base::DancesNow(dancer) && !dancer.IsGeneric;
}

template <class Base>
void PrisonDancers<Base>::OnCharAnim(int type, int slot) {
    constexpr int DANCE = 1, RUN = 2, MISSION = 3;
    // A mission concerns everybody in the square, so the slot isn't looked at.
    if (type == MISSION) return StartMission();
    Ref<CharCtrl_Ingame> dancer = this->GetCharCtrl(slot);
    if (!dancer || dancer->m_isZombie) return;
    if (type == RUN) Run(*dancer);
    if (type == DANCE) Join(slot);
}

template <class Base>
void PrisonDancers<Base>::Run(CharCtrl_Ingame& dancer) {
    if (!dancer.IsGeneric) dancer.ChangeAnimationController(true, true);
    dancer.PlayAni("Run", false, false);
}

template <class Base>
std::optional<CharCtrl_Ingame::DancePlace> PrisonDancers<Base>::SquareDance() const {
    // Those who only rest are passed over, as they have no place in the dance to give.
    for (int slot : m_prisonBreakUserSlotList)
        if (Ref<CharCtrl_Ingame> dancer = this->GetCharCtrl(slot); dancer && !dancer->AnimationIsReady())
            return dancer->GetCurrentDanceInfo();
    return std::nullopt;
}

template <class Base>
Routine PrisonDancers<Base>::Join(int slot) {
    Ref<CharCtrl_Ingame> dancer = this->GetCharCtrl(slot);
    if (dancer->IsGeneric) dancer->ChangeAnimationController(false, false);
    co_await Until([dancer] { return !dancer || dancer->AnimatorInitialized(); });
    // The avatar can go or become a zombie while the new controller gets ready, so both are tested
    // again.
    if (!dancer || dancer->m_isZombie) co_return;
    if (auto place = SquareDance())
        dancer->ResumeDance(place->nameHash, place->normalizedTime);
    else
        BeginSquareDance(*dancer);
    // Added only after SquareDance has been asked, so nobody takes the place from himself. Who
    // comes a second time keeps his old rank.
    if (!std::ranges::count(m_prisonBreakUserSlotList, slot)) m_prisonBreakUserSlotList.push_back(slot);
}

// It is all over for everybody at once.
template <class Base>
void PrisonDancers<Base>::OnChangeGraveStone(int) {
    for (const auto& [slot, dancer] : this->m_CharCtrl) dancer->ChangeZombie(0);
}

// The template's bodies are in this source file, so another base class needs its own line here.
template class PrisonDancers<CharManager_Classic>;
template class PrisonDancers<CharManager_Bubble>;

// ---- Bubble

void ExplorerZodaRazo_CharManager_Bubble::InitController(CharCtrl_Ingame& controller) {
    controller.Init("BubbleDance_ZodaRazo", m_Mode);
    controller.SetGameMode(true);
    m_stage->Prepare(controller);
}

void ExplorerZodaRazo_CharManager_Bubble::BeginSquareDance(CharCtrl_Ingame& dancer) {
    dancer.Dance();
}

void ExplorerZodaRazo_CharManager_Bubble::StartMission() {
    // Taken once before the loop, so all who rest join at the same point. If nobody dances, each
    // begins afresh.
    auto place = SquareDance();
    for (int slot : m_prisonBreakUserSlotList) {
        Ref<CharCtrl_Ingame> dancer = GetCharCtrl(slot);
        if (!dancer || !DancesNow(*dancer) || !dancer->AnimationIsReady()) continue;
        if (place)
            dancer->ResumeDance(place->nameHash, place->normalizedTime);
        else
            dancer->Dance();
    }
}
