/*
 * Turns the names of buttons into actions on the chosen pet. OnNameButton is the way in for the
 * card and for signs alike, and ItemUse is where the picker comes back with an item. Actions that
 * depend on the owner, the level or the stock check these themselves, then open a panel or send a
 * request. Play and the previews run in m_UpdateCorotine and so make the window busy, while the
 * picker and offers to buy have routines of their own and don't. Answers to requests sent without
 * waiting aren't dealt with here.
 */
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/open_window.h"
#include "core/waiting/waits.h"
#include "core/widgets/custom_ui_input.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "lobby/menu/menu_bar_base.h"
#include "platform/scene/scene.h"
#include "room/state/waitingroom_state.h"
#include "shop/boxes/box_preview.h"
#include "shop/buying/buy_and_use.h"
#include "shop/buying/buying_option.h"
#include "shop/buying/buying_option_common.h"
#include "shop/crafting/blueprint.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_data.h"
#include "social/pets/pet_grade_panel.h"
#include "social/pets/pet_ini.h"
#include "social/pets/pet_message_penel.h"
#include "social/pets/pet_rename_panel.h"
#include "social/pets/pet_reward_penel.h"
#include "social/pets/pet_styling_penel.h"
#include "social/pets/pet_system.h"
#include "social/pets/room/char_name_tag_pet.h"
#include "social/pets/room/pet_animation_controller.h"

void PetSystem::OnNameButton(std::string name) {
    using enum PetPacketType;
    using Self = PetSystem&;
    // Built on the first call and shared by all later ones. The lambdas capture nothing, so they
    // fit plain function pointers, and the window is handed in each time.
    static const std::map<std::string, void (*)(Self)> ACTIONS{
        {"close", [](Self window) { window.Close(); }},
        {"first_name", [](Self window) { window.FirstName(); }},
        {"Info_name", [](Self window) { window.Rename(); }},
        {"btn_msg", [](Self window) { window.Messages(); }},
        {"buff_Exp", [](Self window) { window.Boost(BONUS_EXP_BOOST); }},
        {"buff_Beat", [](Self window) { window.Boost(BONUS_BEAT_BOOST); }},
        {"buff_couple", [](Self window) { window.Boost(BONUS_LOVE_BOOST); }},
        {"buff_Fam", [](Self window) { window.Boost(BONUS_FANPOINT_BOOST); }},
        {"btn_styling", [](Self window) { window.Styling(); }},
        {"info_feed", [](Self window) { window.OpenPicker(FEED); }},
        {"info_bathe", [](Self window) { window.OpenPicker(BATHE); }},
        {"btn_event", [](Self window) { window.Event(); }},
        {"btn_love", [](Self window) { window.PreviewReward(); }},
        {"btn_play", [](Self window) { window.m_UpdateCorotine = window.Play(); }},
        {"btn_paper", [](Self window) { window.Draw(); }},
    };
    // This one test covers every action in the table, so they don't repeat it. A press at a bad
    // moment is dropped, not kept for later.
    if (IsBusy() || NetComponent_Pet::OfPlayer()->Send()) return;
    if (auto action = ACTIONS.find(name); action != ACTIONS.end()) action->second(*this);
}

// ---- Names and lines

void PetSystem::FirstName() {
    std::shared_ptr<ItemTableClass> pet = Accessory();
    // Blanks inside the name go as well: "My Pet" becomes "MyPet", and its 5 letters are what is
    // checked and sent.
    std::string name = WithoutBlanks(m_InputFirstName->Value());
    if (!pet) return;
    // CheckName is asked only once CheckMent has passed, so one message appears at most. Either
    // failure empties the field.
    if (CheckMent(name, 1, LONGEST_NAME) && CheckName(name))
        NetComponent_Pet::OfPlayer()->ReqNameSetting(pet->SlotNum, name);
    else
        m_InputFirstName->SetValue("");
}

void PetSystem::Rename() {
    SetUIOpen(UI_Open::RENAME);
    m_PenelReName->Open();
}

void PetSystem::Messages() {
    SetUIOpen(UI_Open::MASSAGE);
    m_PenelMassage->Open();
}

// ---- Food and baths

void PetSystem::OpenPicker(PetPacketType kind) {
    bool isFood = kind == PetPacketType::FEED;
    std::shared_ptr<PetData> pet = GetCurrentPet();
    // The player's own pet has to have a name before it can be cared for. For somebody else's, no
    // PetData is expected, and the test for fullness below is skipped.
    if (IsOwn() && !pet) return;
    if (IsOwn() && (isFood ? pet->Hunger : pet->Clean) >= FULL)
        return UIManager::Inst()->Popup_Message(isFood ? TextEnum::Pet_Feed_Full : TextEnum::Pet_Bathe_Full);

    std::vector<const ItemInfo*> items;
    // Others' pets are offered gifts only. Items that the catalogue doesn't know are left out, and
    // the rest keep the order of m_careItems.
    for (const PetCareItem& care : Pet_INI::m_careItems)
        if (care.kind == kind && (IsOwn() || care.isGift))
            if (const ItemInfo* item = ItemManager::Item()->GetGeneralItem(care.id)) items.push_back(item);
    if (items.empty()) return;
    // Closing the picker reports BUY_AND_USE, which changes no page and only refreshes the card.
    m_picker = PopupItemSelect_BuyAndUse::Open(
        *this, items, TextManager::GetText(isFood ? TextEnum::Pet_Feed : TextEnum::Pet_Bathe),
        {this, &PetSystem::ItemUse}, {this, [this] { OnClosePenel(UI_Open::BUY_AND_USE); }});
}

// Others' pets take what their sign asks for.
bool PetSystem::IsWanted(PetPacketType kind) const {
    using enum ePET_ALRAM_STATE;
    Ref<PetAnimationController> pet = PetAnimationController::OfMember(m_selectUserUID);
    Ref<CharNameTagPet> tag = pet ? pet->NameTag() : nullptr;
    // With no tag to read, the item is let through.
    if (!tag) return true;
    // Either degree of dirt accepts a bath, but food needs the sign for food.
    return kind == PetPacketType::FEED ? tag->m_state == FEED : tag->m_state == BATHE_30 || tag->m_state == BATHE_50;
}

void PetSystem::ItemUse(const ItemInfo& item) {
    const PetCareItem* care = Pet_INI::CareItem(item.ID);
    // The picker calls this directly, past the test in OnNameButton, so a second tap during a
    // request has to be stopped here.
    if (IsBusy() || NetComponent_Pet::OfPlayer()->Send()) return;
    // An item that isn't for care closes the picker.
    if (!care) return OnClosePenel(UI_Open::FEED_AND_BATHE);
    bool isFood = care->kind == PetPacketType::FEED;
    uint64_t uid = 0;
    if (IsOwn()) {
        std::shared_ptr<PetData> pet = GetCurrentPet();
        // Asked again after OpenPicker, because the picker may still be open after an earlier item
        // has filled the pet up.
        if (pet && (isFood ? pet->Hunger : pet->Clean) >= FULL)
            return UIManager::Inst()->Popup_Message(isFood ? TextEnum::Pet_Feed_Full : TextEnum::Pet_Bathe_Full);
        std::shared_ptr<ItemTableClass> accessory = Accessory();
        // The id stays 0 for somebody else's pet, and for an own one that is missing from the
        // inventory or has slot -1. The owner's id is sent in every case.
        if (accessory && accessory->SlotNum != -1) uid = m_selectPetUID;
    } else if (!IsWanted(care->kind)) {
        return;
    }
    NetComponent_Pet::OfPlayer()->ReqFeedAndBathe(care->kind, uid, m_selectUserUID, item.ID);
}

// ---- Growing

void PetSystem::Event() {
    std::shared_ptr<PetData> pet = GetCurrentPet();
    if (!IsOwn() || !pet || !Accessory()) return;
    // UpdateState gives a single answer, with evolution before reward, so a pet that is due for
    // both evolves first and gets its reward on a later press.
    if (UpdateState(pet.get()) == ePET_ALRAM_STATE::REWARD) OfferReward();
    if (UpdateState(pet.get()) == ePET_ALRAM_STATE::EVOLUTON) Evolve();
}

// Relies on Event having made sure of the pet, which is used here without a test.
void PetSystem::OfferReward() {
    std::shared_ptr<ItemTableClass> reward = NextReward(*GetCurrentPet());
    if (!reward) return;
    SetUIOpen(UI_Open::REWORD);
    m_PenelReward->Init(reward);
}

void PetSystem::Evolve() {
    const ItemInfo* crystal = ItemManager::Item()->GetGeneralItem(Pet_INI::m_EvolutionItemIDs);
    // Evolving needs one of these items in stock; without it the player is offered one. The
    // accessory below was checked by Event.
    if (crystal && crystal->InvenCount() > 0)
        NetComponent_Pet::OfPlayer()->ReqEvolution(m_selectPetUID, uint32_t(Accessory()->SlotNum));
    else
        BuyingOption(Pet_INI::m_EvolutionItemIDs);
}

void PetSystem::Boost(PetPacketType kind) {
    if (!GetCurrentPet()) return;
    SetUIOpen(UI_Open::GRADE);
    m_PenelGrade->Init(kind);
}

void PetSystem::Styling() {
    std::shared_ptr<PetData> pet = GetCurrentPet();
    if (!IsOwn() || !pet) return;
    // Level 9 gets the message, level 10 opens the page.
    if (pet->Level < STYLING_LEVEL) return UIManager::Inst()->Popup_Message(TextEnum::Pet_StylingFail);
    // The page is set before Open, which may close the panel at once. The other way round, this
    // line would bring back a panel that had just closed.
    SetUIOpen(UI_Open::STYLE);
    m_PenlStyling->Open();
}

void PetSystem::PreviewReward() {
    std::shared_ptr<PetData> pet = GetCurrentPet();
    std::shared_ptr<ItemTableClass> reward = IsOwn() && pet ? NextReward(*pet) : nullptr;
    if (!reward) return;
    // A blueprint leaves box null, so the function ends at the test below and this routine isn't
    // replaced by the one for boxes.
    if (reward->TableType == TABLE_TYPE::BLUEPRINT) m_UpdateCorotine = Blueprint::Show(*this, reward, true);
    const GeneralInfo* box =
        reward->TableType == TABLE_TYPE::GENERAL ? ItemManager::Item()->GetGeneralItem(reward->ID) : nullptr;
    // Outside the waiting room a preview has to exist already.
    bool hasPreview = SceneManager::NowScene() == SCENE::WAITINGROOM || BoxPreview::Inst();
    if (!box || box->GeneralItemType != "Randombox" || !hasPreview) return;
    // Takes the id by value, because it runs only when the preview is there, after this function
    // has returned.
    auto show = [id = reward->ID](BoxPreview& preview) {
        CustomFunction::ChangeTopLayer(preview.Object());
        preview.PreviewOpen(*ItemManager::Item()->GetGeneralItem(id));
    };
    m_UpdateCorotine = OpenWindow<BoxPreview>(*this, {.type = UITYPE::BOX_PREVIEW, .then = {this, show}});
}

// ---- Together

Routine PetSystem::Play() {
    auto say = [](TextEnum text) { UIManager::Inst()->Popup_Message(text); };
    std::shared_ptr<PetData> pet = GetCurrentPet();
    if (SceneManager::NowScene() != SCENE::WAITINGROOM) co_return say(TextEnum::Pet_PlayFail_waitingroom);
    if (!IsOwn() || !pet) co_return;
    if (pet->Level < PLAY_LEVEL) co_return say(TextEnum::Pet_PlayFail);
    // 50 is enough to play, 49 isn't. The tests go from scene to level to hunger, and the first
    // that fails gives the message.
    if (pet->Hunger < PLAY_HUNGER) co_return say(TextEnum::Pet_PlayFail_Feed);
    co_await NetComponent_Pet::OfPlayer()->ReqPlay();
    // Comes after the wait and doesn't look at the answer, so the window closes whether or not the
    // request went well.
    Close();
}

void PetSystem::Draw() {
    std::shared_ptr<PetData> pet = GetCurrentPet();
    if (!IsOwn() || !pet) return;
    if (pet->Level < DRAW_LEVEL) return UIManager::Inst()->Popup_Message(TextEnum::Pet_PaperDrawFail);
    Ref<MenuBar_Base> bar = Scene::FindFirst<MenuBar_Base>();
    std::shared_ptr<PetInfo> row = ItemManager::Item()->GetPetInfo(pet->AccItemID);
    // Nothing happens without a menu bar or a row for the pet; the window then stays open.
    if (!bar || !row) return;
    bar->OnPaperDraw(row->paperdraw_seq);
    Close();
}

// ---- What is missing

Routine PetSystem::Offer(int item) {
    // Here the offer is waited for, which keeps m_buying running and the window of a sign open.
    // The shop's own window is only opened, and the routine ends at once. With no such window,
    // nothing is offered.
    if (SceneManager::NowScene() == SCENE::WAITINGROOM)
        co_await BuyingOptionCommon::Offer(TABLE_TYPE::GENERAL, item);
    else if (Ref<::BuyingOption> shop = ::BuyingOption::Inst())
        shop->Open(std::make_shared<ItemTableClass>(TABLE_TYPE::GENERAL, item));
}

void PetSystem::BuyingOption(int item) {
    // While one offer is up, another is ignored rather than put in its place.
    if (!m_buying.IsRunning()) m_buying = Offer(item);
}
