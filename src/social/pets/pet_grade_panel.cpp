/*
 * Shows one bonus of the current pet with its next grade, and spends a stone on trying to raise
 * it. Init picks the bonus and has to come first, as the other steps read m_boost. Confirm checks
 * and starts Boost, which plays the flash, asks the server, fetches pet and stones anew and then
 * shows the result. ResetPenel goes back to the first page for another try, or closes the panel.
 */
#include "social/pets/pet_grade_panel.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "requests/user_info_types.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_data.h"
#include "social/pets/pet_effect.h"
#include "social/pets/pet_ini.h"

REFLECT(PetGrade_Panel, PetPanel,
        FIELDS(m_widgetInfo, m_widgetEffect, m_widgetResult, m_spriteType, m_spriteResult, m_labelCount,
               m_infoGradeLabel, m_infoGradenextLabel, m_infoGradePerLabel, uILabelResultOld, uILabelResultNew,
               m_InfoButton, m_petEffect),
        METHODS(Confirm, ResetPenel))

int PetGrade_Panel::StoneCount() const {
    const ItemInfo* stone = ItemManager::Item()->GetMaterialInfo(Pet_INI::m_GradeStornID);
    // An item that the inventory doesn't know counts as no stone.
    return stone ? stone->InvenCount() : 0;
}

static int GainOf(const PetInfo& row, PetPacketType kind) {
    switch (kind) {
        case PetPacketType::BONUS_EXP_BOOST:
            return row.reinforceBonusExp;
        case PetPacketType::BONUS_BEAT_BOOST:
            return row.reinforceBonusBeat;
        case PetPacketType::BONUS_LOVE_BOOST:
            return row.reinforceBonusLove;
        default:
            return row.reinforceBonusFam;
    }
}

void PetGrade_Panel::Init(PetPacketType kind) {
    // Boost reads m_boost again after its waits, so the kind must not change under it.
    if (IsBusy()) return;
    m_boost = PetBoost::Of(kind);
    m_petEffect->Close();
    ShowInfo();
}

// Needs a current pet and a chosen m_boost; both are used unchecked.
void PetGrade_Panel::ShowInfo() {
    m_widgetInfo->SetActive(true);
    m_widgetEffect->SetActive(false);
    m_widgetResult->SetActive(false);
    const PetData& pet = *Window().GetCurrentPet();
    std::shared_ptr<PetInfo> row = ItemManager::Item()->GetPetInfo(pet.AccItemID);
    // Without a record the gain is 0, and next equals now. With a bonus of 5 and a gain of 2, the
    // labels read +5 and +7, each with the unit.
    int now = pet.*m_boost->bonus, next = now + (row ? GainOf(*row, m_boost->kind) : 0);
    std::string plain = fmt::format("{}{}", now, m_boost->unit);
    bool mayGrow = m_boost->IsGrade(pet);
    m_infoGradeLabel->SetText(mayGrow ? "+" + plain : plain);
    m_infoGradenextLabel->SetText(mayGrow ? fmt::format("+{}{}", next, m_boost->unit)
                                          : TextManager::GetText(TextEnum::Pet_GradeMax));
    m_infoGradePerLabel->SetText(
        mayGrow ? fmt::format("{} : {}%", TextManager::GetText(TextEnum::Pet_Grade), m_boost->GradePer(pet)) : plain);
    m_spriteType->SetSpriteName(m_boost->icon);

    int stones = StoneCount();
    m_labelCount->SetText(std::to_string(std::max(stones, 0)));
    // Only the look changes. The button still answers, and Confirm then tells that there is no
    // stone.
    m_InfoButton->SetNormalSprite(stones < 1 ? "Pet_reinforce_btn_off" : "Pet_reinforce_btn");
    m_InfoButton->SetPressedSprite(stones < 1 ? "Pet_reinforce_btn_off" : "Pet_reinforce_btn_click");
}

void PetGrade_Panel::Confirm() {
    std::shared_ptr<PetData> pet = Window().GetCurrentPet();
    if (IsBusy() || !pet) return;
    if (StoneCount() < 1) return UIManager::Inst()->Popup_Message(TextEnum::Pet_Grade_Empty);
    if (!m_boost->IsGrade(*pet)) return UIManager::Inst()->Popup_Message(TextEnum::Pet_GradeMax);
    m_running = Boost();
}

Routine PetGrade_Panel::Boost() {
    m_widgetEffect->SetActive(true);
    m_petEffect->PlayForward({0, 0, 0}, PetEffect::CARD_SIZE, false, 1, 0);
    // The request waits until the flash has run out, so the answer can't cut it short.
    co_await Until([this] { return !m_petEffect->IsPlay(); });
    Ref<NetComponent_Pet> net = NetComponent_Pet::OfPlayer();
    uint64_t pet = Window().PetUID();
    // Kept from before the request, because ReqInfo brings the new value and the result shows
    // both.
    int before = (*Window().GetCurrentPet()).*m_boost->bonus;
    Outcome outcome = co_await net->ReqBoost(m_boost->kind, pet);
    co_await net->ReqInfo(pet);
    // ShowInfo counts the stones from the inventory, so this has to be fetched before it.
    co_await ItemManager::Fetch(USERINFO_TYPE::MATERIAL_INVEN, false);
    // The pet may be gone after the waits. Close would do nothing here, as this routine still
    // counts as busy; hence Leave.
    if (!Window().GetCurrentPet()) co_return Leave();
    // Has to precede ShowResult, since it hides the result page.
    ShowInfo();
    Window().InfoUpdate();
    // A try that fails by bad luck is answered too and gets its result page; an error is told only
    // when no answer came.
    if (outcome.IsAnswered())
        ShowResult(outcome.IsSuccess, before);
    else
        Window().TellNetError(m_boost->kind);
}

void PetGrade_Panel::ShowResult(bool isSuccess, int before) {
    // The two bonuses appear only after a success, such as +5 and +7; after a failure both labels
    // stay empty.
    auto text = [&](int bonus) { return isSuccess ? fmt::format("+{}{}", bonus, m_boost->unit) : ""; };
    m_widgetResult->SetActive(true);
    uILabelResultOld->SetText(text(before));
    uILabelResultNew->SetText(text((*Window().GetCurrentPet()).*m_boost->bonus));
    m_spriteResult->SetSpriteName(isSuccess ? "Pet_reinforce_success" : "Pet_reinforce_fail");
    m_spriteResult->MakePixelPerfect();
}

void PetGrade_Panel::ResetPenel() {
    if (IsBusy()) return;
    std::shared_ptr<PetData> pet = Window().GetCurrentPet();
    pet && m_boost->IsGrade(*pet) ? ShowInfo() : Close();
}
