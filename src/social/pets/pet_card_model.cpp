/*
 * Brings the pet on a card to life: it turns when dragged, plays a motion when touched, and lets
 * gains float up. Touches go through MayTouch, while actions and tags come from EventHub, to which
 * OnCreate subscribes. ShowCare and OnPatTag both end in OnTweenAction, which makes a short-lived
 * copy of m_petTween for each gain. The pet itself isn't kept here; it is asked of the PetSystem
 * window above each time.
 */
#include "social/pets/pet_card_model.h"

#include "data/catalogue/item_table.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/device/culture.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "platform/ui/ui_tools.h"
#include "social/pets/pet_data.h"
#include "social/pets/pet_ini.h"
#include "social/pets/pet_system.h"

REFLECT(PetCardModel, PetPortrait, FIELDS(m_petEffect, m_petTween), METHODS(OnDrag, OnPress))

static constexpr const char *YELLOW = "[F9FF00]", *BLUE = "[00A4FF]", *PINK = "[FB59D6]";

void PetCardModel::OnCreate() {
    PetPortrait::OnCreate();
    EventHub::OnPetAction.Add(this, &PetCardModel::OnAction);
    EventHub::OnPetTag.Add(this, &PetCardModel::OnPatTag);
    m_petEffect->Close();
}

// ---- Touches

bool PetCardModel::MayTouch() const {
    // OnDrag and OnPress use the model or the window without a check of their own, so both
    // conditions have to stay here.
    Ref<PetSystem> window = Object().GetInParents<PetSystem>(true);
    return Model() && window && !window->IsBusy() && window->GetUIOpen() != PetSystem::UI_Open::NAMECRATE;
}

void PetCardModel::OnDrag(glm::vec2 delta) {
    if (!MayTouch()) return;
    // Both points are converted and subtracted, so that the offset of the conversion drops out and
    // only the length of the drag in local units is left.
    glm::vec2 way = UiTools::FromScreen(delta, Object()) - UiTools::FromScreen({0, 0}, Object());
    glm::vec3 turn = Model()->LocalEuler();
    // Only the sideways part turns the pet: from a y angle of 180, a way of 10 leads to 170.
    Model()->SetLocalEuler({turn.x, turn.y - way.x, turn.z});
}

void PetCardModel::OnPress(bool isPress) {
    // The motion starts on release, not on press.
    if (isPress || !MayTouch()) return;
    std::shared_ptr<PetData> pet = Object().GetInParents<PetSystem>(true)->GetCurrentPet();
    std::shared_ptr<PetInfo> row = pet ? ItemManager::Item()->GetPetInfo(pet->AccItemID) : nullptr;
    std::vector<std::string> motions = Text::Split(row ? row->MixAni : "", ',');
    Play(motions[size_t(Chance::Cosmetic().Int(0, int(motions.size())))]);
}

// ---- What floats up

void PetCardModel::Flash(bool isLevel, float playTimeScale) {
    const PetSystem& window = *Object().GetInParents<PetSystem>(true);
    std::shared_ptr<PetData> pet = window.GetCurrentPet();
    std::shared_ptr<PetInfo> row = pet ? ItemManager::Item()->GetPetInfo(pet->AccItemID) : nullptr;
    if (!row) return;
    // Without a card it is in the middle of the screen.
    if (window.State == PetSystem::STATE::TAG_OPEN) m_petEffect->Object().Parent()->SetLocalPosition(glm::vec3(0));
    m_petEffect->PlayForward(row->CardPos_Fx(), PetEffect::CARD_SIZE, isLevel, playTimeScale, 0);
}

void PetCardModel::OnAction(ePET_ACTION_PLUG type, const std::string& param) {
    using enum ePET_ACTION_PLUG;
    PetSystem& window = *Object().GetInParents<PetSystem>(true);
    std::vector<std::string> fields = Text::Split(param, '_');
    // The first field is the UID of the pet's master, so what happens to other pets is passed
    // over. With FEED, "12_305" means item 305 for the pet of player 12.
    if (window.State == PetSystem::STATE::TAG_OPEN || fields[0] != std::to_string(window.PetMasterUID())) return;
    if (type == LEVELUP) Flash(true, 1);
    // An item that can't be read as a number becomes 0, and ShowCare stops if there is no care
    // item of that id.
    if ((type == FEED || type == BATHE) && fields.size() > 1) ShowCare(Culture::ParseInt(fields[1]).value_or(0));
}

void PetCardModel::ShowCare(int item) {
    constexpr glm::vec3 HUNGER{-38, 240, 0}, CLEAN{121, 240, 0}, LOVE{-163, 255, 0};
    constexpr int GROWN = 30;
    const PetCareItem* care = Pet_INI::CareItem(item);
    std::shared_ptr<PetData> pet = Object().GetInParents<PetSystem>(true)->GetCurrentPet();
    if (!care || !Model() || !pet) return;
    bool isFood = care->kind == PetPacketType::FEED;
    // What Play returns delays both gains, so they start to rise together.
    float delay = Play(isFood ? "Feed" : "Bathe");
    if (care->value != 0) OnTweenAction(isFood ? HUNGER : CLEAN, fmt::format("+{}", care->value), YELLOW, delay);
    // A gain of 0 isn't shown: value 10 and exp 0 let just a yellow "+10" rise. The love gain
    // turns from blue to pink at level 30.
    if (care->exp != 0) OnTweenAction(LOVE, fmt::format("+{}", care->exp), pet->Level >= GROWN ? PINK : BLUE, delay);
}

void PetCardModel::OnPatTag(PetTag tag, const std::string&, const std::string&) {
    struct Gain {
        PetTag tag;
        const char* text;
        float x;
    };
    // The texts are fixed and don't depend on the pet: UP_BEAT shows "+2%" at x -130. Tags that
    // aren't in this table float nothing up.
    static constexpr Gain GAINS[] = {{PetTag::UP_EXP, "+2%", -26},
                                     {PetTag::UP_BEAT, "+2%", -130},
                                     {PetTag::UP_FAM, "+1P", 72},
                                     {PetTag::UP_LOVE, "+1P", 159}};
    for (const Gain& gain : GAINS)
        if (gain.tag == tag) OnTweenAction({gain.x, -250, 0}, gain.text, YELLOW, 0);
}

void PetCardModel::OnTweenAction(glm::vec3 position, const std::string& text, const char* color, float delay) {
    constexpr float RISE = 100;
    // Each gain gets its own copy, so several can rise at once while m_petTween stays unused as
    // the template. The copy is switched on explicitly, as the template may be off.
    SceneObject& copy = Scene::Copy(m_petTween->Object(), m_petTween->Object().Parent());
    copy.SetActive(true);
    // The copy is destroyed when its tween is done; without this, one more object would stay under
    // the parent with each gain.
    auto done = [](PetTween& tween) { Scene::Destroy(tween.Object()); };
    copy.Get<PetTween>()->Play({"", text, color, Pet_INI::TAG_TWEEN_PLAYTIME, position, RISE, delay}, {this, done});
}
