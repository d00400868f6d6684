/*
 * Lays the looks a pet has reached side by side on a strip and lets its owner pick one.
 * SelectIndex holds the choice: Open takes it from the look being worn, while dragging and the two
 * arrow buttons change it through Choose, which also springs the strip into place. Load adds the
 * looks to m_listSlot one after another, and OnDisable clears them for the next opening. Confirm
 * sends the index, not the item id.
 */
#include "social/pets/pet_styling_penel.h"

#include "core/waiting/busy.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "platform/scene/scene.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/spring.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_data.h"
#include "social/pets/pet_ini.h"

REFLECT(PetStyling_Slot, PetPortrait, METHODS(OnPress))
REFLECT(PetStyling_Penel, PetPanel, FIELDS(m_penel, m_slot), METHODS(Confirm, OnPressPrev, OnPressNext))

static constexpr float SLOT_WIDTH = 450;

void PetStyling_Slot::OnPress(bool isPress) {
    if (!isPress) Object().GetInParents<PetStyling_Penel>()->OnPressUp();
}

std::vector<int> PetStyling_Penel::GetList(const PetData& pet) {
    std::vector<int> looks = ItemManager::Item()->GetPetIds(pet.AccItemID);
    // Stage 0 has one look, stage 2 has three. The smaller count is taken because resize would
    // otherwise pad a short list with ids of 0.
    looks.resize(std::min(looks.size(), size_t(PetSystem::EvolutionStage(pet)) + 1));
    return looks;
}

int PetStyling_Penel::NowIndex() const {
    std::shared_ptr<PetData> pet = Window().GetCurrentPet();
    std::vector<int> looks = pet ? GetList(*pet) : std::vector<int>();
    auto now = pet ? std::ranges::find(looks, pet->AccItemID) : looks.end();
    return now == looks.end() ? -1 : int(now - looks.begin());
}

void PetStyling_Penel::Open() {
    std::shared_ptr<PetData> pet = Window().GetCurrentPet();
    if (!Window().IsOwn() || !pet) return Close();
    // A worn look that isn't in the list starts the strip at the first one.
    SelectIndex = std::max(NowIndex(), 0);
    m_opening = Load(GetList(*pet));
}

Routine PetStyling_Penel::Load(std::vector<int> looks) {
    constexpr int FIRST_LAYER = 2;  // the card's pet has the one before
    Busy busy = Busy::Spinner();
    for (size_t i = 0; i < looks.size(); ++i) {
        SceneObject& slot = Scene::Copy(*m_slot, m_penel->Object());
        // Listed before the wait below, so that OnDisable also finds a slot whose look is still
        // loading.
        m_listSlot.emplace_back(slot);
        slot.SetActive(true);
        slot.SetLocalPosition({SLOT_WIDTH * float(i), 0, 0});
        slot.Get<PetStyling_Slot>()->SetNumber(int(i) + FIRST_LAYER);
        // The move is relative, so the present offset is taken out first: from -450 to index 2 it
        // is 450 - 900 = -450, which ends at -900.
        if (i == 0)
            m_penel->Object().Get<ScrollView>()->MoveRelative(
                {-m_penel->Object().LocalPosition().x - SLOT_WIDTH * float(SelectIndex), 0});
        co_await slot.Get<PetStyling_Slot>()->Show(looks[i]);
    }
}

// The looks go with the page, also when they are still on their way.
void PetStyling_Penel::OnDisable() {
    // Stopped before the slots go, or Load could add more to a list already cleared.
    m_opening.Stop();
    for (Ref<SceneObject> slot : std::exchange(m_listSlot, {}))
        if (slot) Scene::Destroy(*slot);
}

// ---- Choosing

void PetStyling_Penel::Choose(int index) {
    constexpr float STRENGTH = 8;
    SelectIndex = index;
    SceneObject& strip = m_penel->Object();
    SpringPanel::Begin(strip, {-SLOT_WIDTH * float(index), strip.LocalPosition().y, strip.LocalPosition().z}, STRENGTH);
}

void PetStyling_Penel::OnPressUp() {
    // The strip moves left as the index grows, hence the sign. At -500, 500 lies between 450 and
    // 900, which gives index 1. A strip pulled to the right of its start matches no slot and
    // chooses nothing.
    float passed = -m_penel->Object().LocalPosition().x;
    for (int i = 0; i < int(m_listSlot.size()); ++i)
        if (passed >= SLOT_WIDTH * float(i) && passed <= SLOT_WIDTH * float(i + 1)) return Choose(i);
}

void PetStyling_Penel::OnPressPrev() {
    if (SelectIndex > 0) Choose(SelectIndex - 1);
}

void PetStyling_Penel::OnPressNext() {
    // While Load is still at work this reaches only the looks added so far.
    if (SelectIndex + 1 < int(m_listSlot.size())) Choose(SelectIndex + 1);
}

void PetStyling_Penel::Confirm() {
    if (IsBusy()) return;
    if (SelectIndex == NowIndex()) return Close();
    const ItemInfo* cleaner = ItemManager::Item()->GetGeneralItem(Pet_INI::m_CleanItemIDs);
    // At least one of these items must be in stock; otherwise the page stays open and the item is
    // offered.
    if (!cleaner || cleaner->InvenCount() < 1) return Window().BuyingOption(Pet_INI::m_CleanItemIDs);
    m_running = Style();
}

// The card shows what becomes of it.
Routine PetStyling_Penel::Style() {
    std::shared_ptr<ItemTableClass> pet = Window().Accessory();
    if (pet) co_await NetComponent_Pet::OfPlayer()->ReqStyling(pet->ItemUid, pet->SlotNum, uint16_t(SelectIndex));
    Leave();
}
