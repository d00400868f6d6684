/*
 * Runs the window of one pet, which is known by m_selectUserUID and m_selectPetUID. Select and
 * SelectTag set both along with State, then start a coroutine that shows the card or does what a
 * sign asks. Pages change through SetUIOpen, and m_page tells OnClosePopup what to close next.
 * Panels report to OnClosePenel, which goes back to the card, or to no page after a sign. The pet
 * and its item are looked up by id at each use, so a change in the inventory is seen at once.
 */
#include "social/pets/pet_system.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/waiting/waits.h"
#include "core/widgets/custom_ui_input.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "requests/user_info_types.h"
#include "shop/boxes/box_preview.h"
#include "shop/buying/buy_and_use.h"
#include "shop/crafting/blueprint.h"
#include "shop/scene/menu_bar_shop.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_card.h"
#include "social/pets/pet_card_model.h"
#include "social/pets/pet_data.h"
#include "social/pets/pet_grade_panel.h"
#include "social/pets/pet_message_penel.h"
#include "social/pets/pet_rename_panel.h"
#include "social/pets/pet_reward_penel.h"
#include "social/pets/pet_styling_penel.h"
#include "social/pets/room/pet_animation_controller.h"

REFLECT(PetSystem, Popup_Base,
        FIELDS(uIWidget_base, m_Widget_NameCreate, m_Widget_Main, m_card, m_model, m_InputFirstName, m_PenelMassage,
               m_PenelReward, m_PenlStyling, m_PenelGrade, m_PenelReName),
        METHODS(OnNameButton))

// ---- Opening and closing

void PetSystem::OnCreate() {
    EventHub::OnPetResult.Add(this, &PetSystem::OnPetResult);
    EventHub::OnPetInfo.Add(this, &PetSystem::OnInfo);
    EventHub::OnPrevBoxClose.Add(this, &PetSystem::OnCloseRandomBox);
    SetUIOpen(UI_Open::NONE);
}

void PetSystem::OnEnable() {
    Popup_Base::OnEnable();
    ListenToClosing();
}

void PetSystem::OnStart() {
    // Kept in m_UpdateCorotine so that IsBusy holds, and buttons do nothing, until the list has
    // been asked for.
    m_UpdateCorotine = Start();
}

void PetSystem::OnDestroy() {
    // The picker is a popup of its own and has to be closed along with this window.
    PopupItemSelect_BuyAndUse::CloseOpen();
}

Routine PetSystem::Start() {
    // A failed request leaves this false, and ShowCard then can't take a missing pet for one
    // without a name. m_IsStart is set either way.
    m_areListed = bool(co_await NetComponent_Pet::OfPlayer()->ReqInfo(0));
    m_IsStart = true;
}

bool PetSystem::IsOpenPetSystem() {
    return UIManager::Inst()->IsShowing(UITYPE::PetInfo);
}

void PetSystem::Close() {
    SceneManager::Inst()->RemovePopup_AddScene(UITYPE::PetInfo);
}

// What lies over the card goes first.
void PetSystem::OnClosePopup() {
    const UIManager& ui = *UIManager::Inst();
    // With a question, a message or the picker up, this window leaves the closing alone.
    if (ui.IsAsking() || ui.IsShowing(UITYPE::POPUP_MESSAGE) || ui.Loaded(UITYPE::PopupItemSelect_BuyAndUse)) return;
    if (Ref<SceneObject> pattern = ui.UIObj(UITYPE::BLUEPRINT_POPUP)) return pattern->Get<Blueprint>()->Exit();
    if (Ref<BoxPreview> box = BoxPreview::Inst(); box && box->IsOpen()) return box->GoBack();
    // While the window is busy the wish to close is dropped. If the shop's menu bar had something
    // of its own to close, that was enough for this time.
    if (IsBusy() || (MenuBar_Shop::Inst() && MenuBar_Shop::Inst()->CloseTopmost())) return;
    // A panel closes alone. The card, the naming page and an empty page take the whole window with
    // them.
    switch (m_page) {
        case UI_Open::MASSAGE:
            return m_PenelMassage->Close();
        case UI_Open::REWORD:
            return m_PenelReward->Close();
        case UI_Open::STYLE:
            return m_PenlStyling->Close();
        case UI_Open::GRADE:
            return m_PenelGrade->Close();
        case UI_Open::RENAME:
            return m_PenelReName->Close();
        default:
            Close();
    }
}

void PetSystem::Select(uint32_t ownerUID, uint64_t petUID) {
    // A second choice is ignored while the first loads, or the ids would change under the running
    // coroutine.
    if (IsLoading()) return;
    m_selectUserUID = ownerUID;
    m_selectPetUID = petUID;
    State = SceneManager::NowScene() == SCENE::WAITINGROOM ? STATE::CHARACTER_OPEN : STATE::UI_OPEN;
    m_coroutineSelect = ShowCard();
}

Routine PetSystem::ShowCard() {
    SCENE now = SceneManager::NowScene();
    // The card opens in these two scenes only, and only for a pet that is in the player's
    // inventory.
    if ((now != SCENE::WAITINGROOM && now != SCENE::SHOP) || !Accessory()) co_return Close();
    // A pet that isn't known may have a name all the same.
    if (!m_areListed && !GetCurrentPet()) {
        TellNetError(PetPacketType::INFO);
        co_return Close();
    }
    Busy busy = Busy::Spinner();
    // The pets are listed by now or this one was found, so one that is missing has no name yet.
    SetUIOpen(GetCurrentPet() ? UI_Open::MAIN : UI_Open::NAMECRATE);
    co_await ShowModel();
}

Routine PetSystem::ShowModel() {
    if (std::shared_ptr<ItemTableClass> pet = Accessory()) co_await m_model->Show(pet->ID);
    Ref<SceneObject> model = m_model->Model();
    // Looked up again, since the inventory may have changed while the model was loading.
    std::shared_ptr<ItemTableClass> accessory = Accessory();
    Ref<PetAnimationController> pet = model ? model->Get<PetAnimationController>() : nullptr;
    if (pet && accessory) pet->Init(m_selectUserUID, accessory->ID, m_selectPetUID);
    // Reached without a model too, so the card still gets its figures.
    InfoUpdate();
}

void PetSystem::SelectTag(uint32_t, uint32_t ownerUID, uint64_t petUID, int, ePET_ALRAM_STATE plug) {
    if (IsLoading()) return;
    m_selectUserUID = ownerUID;
    m_selectPetUID = petUID;
    // This state keeps InfoUpdate from showing the card and lets OnClosePenel end on no page.
    State = STATE::TAG_OPEN;
    m_coroutineSelect = Act(plug);
}

Routine PetSystem::Act(ePET_ALRAM_STATE plug) {
    using enum ePET_ALRAM_STATE;
    // OnNameButton drops what comes while a request is on its way, so that one gets up to NET_WAIT
    // to finish first.
    co_await Within(NetComponent_Pet::NET_WAIT, [] { return !NetComponent_Pet::OfPlayer()->Send(); });
    // Any other sign gives an empty name, which matches no button, and the window then closes with
    // nothing done.
    OnNameButton(plug == FEED                           ? "info_feed"
                 : plug == BATHE_30 || plug == BATHE_50 ? "info_bathe"
                 : plug == EVOLUTON || plug == REWARD   ? "btn_event"
                                                        : "");
    // An unseen window would hold all pets in the room.
    co_await Until([this] { return HasNothingToShow(); });
    Close();
}

bool PetSystem::HasNothingToShow() const {
    // Each condition here and below stands for one way in which the sign's task may still be going
    // on: a page, a request, the picker or an offer to buy. Act closes the window once none is
    // left, so a new kind of step has to be added here as well.
    bool isChoosing = m_picker.IsRunning() || UIManager::Inst()->Loaded(UITYPE::PopupItemSelect_BuyAndUse);
    return m_page == UI_Open::NONE && !IsBusy() && !isChoosing && !m_buying.IsRunning() &&
           !NetComponent_Pet::OfPlayer()->Send();
}

// ---- Whose pet it is

bool PetSystem::IsOwn() const {
    return m_selectUserUID == PlayerInfo::Inst()->m_UID;
}

std::shared_ptr<PetData> PetSystem::GetCurrentPet() const {
    return PlayerInfo::Inst()->GetPetData(m_selectPetUID);
}

std::shared_ptr<ItemTableClass> PetSystem::Accessory() const {
    return ItemManager::Inventory()->GetAcc(m_selectPetUID);
}

// ---- Pages

void PetSystem::SetUIOpen(UI_Open page) {
    using enum UI_Open;
    m_page = page;
    // The grade panel lies over the card, so both stay on. Renaming keeps the shared base but
    // hides the card.
    uIWidget_base->SetActive(page == NAMECRATE || page == MAIN || page == GRADE || page == RENAME);
    m_Widget_NameCreate->SetActive(page == NAMECRATE);
    m_Widget_Main->SetActive(page == MAIN || page == GRADE);
    m_PenelMassage->Object().SetActive(page == MASSAGE);
    m_PenelReward->Object().SetActive(page == REWORD);
    m_PenlStyling->Object().SetActive(page == STYLE);
    m_PenelGrade->Object().SetActive(page == GRADE);
    m_PenelReName->Object().SetActive(page == RENAME);
}

void PetSystem::OnClosePenel(UI_Open closed) {
    using enum UI_Open;
    switch (closed) {
        case MASSAGE:
        case REWORD:
        case STYLE:
        case GRADE:
        case RENAME:
            // After a sign there is no card to go back to, and NONE is what lets Act finish.
            SetUIOpen(State == STATE::TAG_OPEN ? NONE : MAIN);
            break;
        case FEED_AND_BATHE:
            PopupItemSelect_BuyAndUse::CloseOpen();
            break;
        case RANDOMBOX:
            // Only the waiting room takes the preview down here; elsewhere just the card is
            // refreshed.
            if (SceneManager::NowScene() == SCENE::WAITINGROOM)
                SceneManager::Inst()->RemoveUI_AddScene(UITYPE::BOX_PREVIEW);
            break;
        default:
            break;
    }
    InfoUpdate();
}

void PetSystem::InfoUpdate() {
    std::shared_ptr<PetData> pet = GetCurrentPet();
    // A pet without a name has no PetData and so leaves the card as it was.
    if (pet && State != STATE::TAG_OPEN && State != STATE::NONE) m_card->Show(*pet);
}
