/*
 * Brings the pet window, the room and the wardrobe up to date after a pet request is answered.
 * OnPetResult tells failures at once and hands a success to one of the routines below, kept in
 * m_results so that one runs at a time. These routines first wait for fresh data and only then
 * redraw or raise events. Handled lets a caller wait until both its request and that follow-up are
 * over.
 */
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/preview.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "events/event_hub.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "requests/user_info_types.h"
#include "requests/wardrobe/net_component_item_wear.h"
#include "room/users/user_info_room.h"
#include "shop/closet/inventory_ui.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_card_model.h"
#include "social/pets/pet_data.h"
#include "social/pets/pet_ini.h"
#include "social/pets/pet_system.h"

// What the window does with the answers to pet requests, its own and its panels'.

Awaitable<bool> PetSystem::Handled(Reply request) const {
    // Both functions keep their own copy of the answer, so it outlives this call. The wait ends
    // only when m_results is idle too, yet the value tells the request's success alone, not how
    // the follow-up went.
    Awaitable<Outcome> answer = request.Awaited();
    return {[this, answer] { return answer.isOver() && !m_results.IsRunning(); },
            [answer] { return answer.outcome().IsSuccess; }};
}

void PetSystem::TellNetError(PetPacketType type) const {
    UIManager::Inst()->Popup_Message(TextEnum::Pet_NetError, {EnumName(type)});
}

void PetSystem::OnPetResult(PetPacketType type, bool isResult, const std::string& param) {
    using enum PetPacketType;
    // These types have a follow-up here or at least a failure to tell. PLAY has only the latter:
    // Result gives it an empty routine.
    static constexpr PetPacketType WITH_RESULT[] = {NAME_SETTING, NAME_CHANGE, PLAY, FEED, BATHE, EVOLUTION, STYLING};
    bool isShownHere = std::ranges::count(WITH_RESULT, type);
    // MESSAGE_CHANGE is added for failures alone; when it succeeds, the next check drops it.
    if (!isResult && (isShownHere || type == MESSAGE_CHANGE)) {
        TellNetError(type);
        if (State == STATE::TAG_OPEN) OnClosePenel(UI_Open::FEED_AND_BATHE);
        return;
    }
    if (!isShownHere) return;
    // Somebody feeds the pet while it changes.
    if (m_results.IsRunning()) return void(NetComponent_Pet::OfPlayer()->ReqInfo(0));
    m_results = Result(type, param);
}

// Not a coroutine itself, it only picks one. The string goes on by value, because a coroutine with
// a reference could outlive the caller's string.
Routine PetSystem::Result(PetPacketType type, std::string param) {
    using enum PetPacketType;
    switch (type) {
        case NAME_SETTING:
            return Named();
        case NAME_CHANGE:
            return Renamed();
        case FEED:
        case BATHE:
            return CaredFor(type, std::move(param));
        case EVOLUTION:
        case STYLING:
            return ChangedForm(type);
        default:
            return {};
    }
}

// A new pet has something to say when it is let down.
Routine PetSystem::Named() {
    static constexpr std::pair<int, TextEnum> FIRST_LINES[] = {{9, TextEnum::Pet_Petster_Playing_Empty},
                                                               {10, TextEnum::Pet_Petster_Praise_Empty},
                                                               {11, TextEnum::Pet_Petster_Fail_Empty}};
    // Lives until the routine ends, so the spinner covers all the requests below.
    Busy busy = Busy::Spinner();
    Ref<NetComponent_Pet> net = NetComponent_Pet::OfPlayer();
    co_await net->ReqInfo(0);
    for (auto [step, text] : FIRST_LINES)
        co_await net->ReqMessageChange(m_selectPetUID, step, TextManager::GetText(text));
    co_await net->ReqInfo(m_selectPetUID);
    // If the pet is missing even from the fresh records, INFO is reported as failed and MAIN isn't
    // opened. The update and the event below follow in either case.
    if (GetCurrentPet()) {
        UIManager::Inst()->Popup_Message(TextEnum::Pet_NameSuccess);
        SetUIOpen(UI_Open::MAIN);
    } else {
        TellNetError(PetPacketType::INFO);
    }
    InfoUpdate();
    EventHub::PetNameChange(m_selectPetUID);
}

Routine PetSystem::Renamed() {
    co_await ItemManager::Fetch(USERINFO_TYPE::GENERAL_INVEN);
    co_await NetComponent_Pet::OfPlayer()->ReqInfo(m_selectPetUID);
    InfoUpdate();
    EventHub::PetNameChange(m_selectPetUID);
}

// In a room the pet itself shows what it got. The shop has none that would.
Routine PetSystem::CaredFor(PetPacketType type, std::string param) {
    std::vector<std::string> fields = Text::Split(param, '_');  // the pet, who cared, its owner, and the item
    std::string carer = std::to_string(PlayerInfo::Inst()->m_UID), owner = std::to_string(m_selectUserUID);
    // With the param "12_7_5_301" the pet is 12, player 7 cared, the owner is 5 and the item is
    // 301. It goes on only if 5 is the selected user. A wrong count of fields is caught before
    // fields[2] is read.
    if (fields.size() != 4 || fields[2] != owner) co_return;
    co_await NetComponent_Pet::OfPlayer()->ReqInfo(0);
    // The records are refreshed whoever cared, but a third player's care neither closes the panel
    // nor raises the action.
    if (fields[1] != carer && fields[1] != owner) co_return;
    OnClosePenel(UI_Open::FEED_AND_BATHE);
    if (State != STATE::UI_OPEN) co_return;
    ePET_ACTION_PLUG action = type == PetPacketType::FEED ? ePET_ACTION_PLUG::FEED : ePET_ACTION_PLUG::BATHE;
    EventHub::PetAction(action, fmt::format("{}_{}_{}", owner, fields[3], owner));
}

Routine PetSystem::UpdateTableCorutine() {
    // Static, so callers share one refresh: a call that comes while it runs waits for it instead
    // of starting a second.
    static Routine running;
    if (!running.IsRunning()) running = RefreshTables(*ItemManager::Func());
    co_await Until([] { return !running.IsRunning(); });
}

Routine PetSystem::RefreshTables(Component& host) {
    for (auto kind : {USERINFO_TYPE::LIMITED_SALE, USERINFO_TYPE::GENERAL_INVEN, USERINFO_TYPE::BLUEPRINT_INVEN})
        co_await ItemManager::Fetch(kind, false);
    co_await NetComponent_Pet::OfPlayer()->ReqInfo(0);
}

// ---- Another form: its accessory has another item id now

static bool IsWorn(const ItemTableClass& pet) {
    // The slot is read only once contains has confirmed it. Slot numbers are compared, not item
    // ids.
    FigureChar_Slot worn = ItemManager::Inventory()->GetUsedItemSlot();
    return worn.m_Acc.contains(ACCESSORY_TYPE::PET) && worn.m_Acc.get(ACCESSORY_TYPE::PET) == pet.SlotNum;
}

Routine PetSystem::ChangedForm(PetPacketType type) {
    Busy busy = Busy::NoTouch();
    // Taken before the refresh, because Accessory is asked again afterwards for the new form,
    // while IsWorn still needs the old entry's slot number.
    std::shared_ptr<ItemTableClass> before = Accessory();
    co_await UpdateTableCorutine();
    co_await ItemManager::Fetch(USERINFO_TYPE::ACC_INVEN, false);
    std::shared_ptr<ItemTableClass> changed = Accessory();
    if (!changed) co_return;
    bool isWorn = before && IsWorn(*before), isInShop = SceneManager::NowScene() == SCENE::SHOP;
    // A worn pet plays the change only for EVOLUTION. One that isn't worn plays it for both types,
    // but only in the shop.
    if (isWorn ? type == PetPacketType::EVOLUTION : isInShop) co_await PlayEvolution();
    if (isWorn) {
        // The pet is put on again even if the window goes meanwhile.
        Routine wearing = WearAgain(*ItemManager::Func(), changed);
        co_await wearing;
    }

    if (isWorn && UserInfo_Room::Inst()) UserInfo_Room::Inst()->CharInfoRefresh();
    if (Ref<InventoryUI> closet = Scene::FindFirst<InventoryUI>()) closet->UpdateItem();
    if (State != STATE::TAG_OPEN) {
        // A silent content server doesn't hold the player: the new picture comes later.
        constexpr double FOR_ITS_PICTURE = 10;
        m_coroutineSelect = ShowModel();
        co_await Within(FOR_ITS_PICTURE, [this] { return !IsLoading(); });
    }
    if (type == PetPacketType::STYLING) UIManager::Inst()->Popup_Message(TextEnum::Pet_StylingSuccess);
}

// The flash hides the moment in which the new form takes the old one's place.
Routine PetSystem::PlayEvolution() {
    EventHub::PetAction(ePET_ACTION_PLUG::EVOLUTION, std::to_string(m_selectUserUID));
    co_await NextFrame();
    std::shared_ptr<PetData> pet = GetCurrentPet();
    std::shared_ptr<PetInfo> row = pet ? ItemManager::Item()->GetPetInfo(pet->AccItemID) : nullptr;
    if (!row) co_return;
    float length = m_model->Play("Evolution"), scale = row->effect_evlution_timescale;
    if (State == STATE::TAG_OPEN) length = PetPortrait::LengthOf(*row, "Evolution");
    // The flash should be at its middle when the clip ends, so it starts half its length earlier.
    // With a clip of 3 seconds and a flash of 2, it starts after 2 and the last wait takes 1. A
    // very short clip gives 0, not a negative wait.
    float before = std::max(0.f, length - 0.5f * Pet_INI::Effect_PlayTime * scale);
    co_await Seconds(before);
    if (State != STATE::TAG_OPEN) m_model->Flash(false, scale);  // else the pet in the room has one
    co_await Seconds(length - before);
}

// First without the pet and then with it, so that everybody builds it anew.
Routine PetSystem::WearAgain(Component& host, std::shared_ptr<ItemTableClass> changed) {
    const InventoryTable& inventory = *ItemManager::Inventory();
    FigureChar_Slot worn = inventory.GetUsedItemSlot();
    WearSlots slots{.figure = inventory.GetSlotNum(PlayerInfo::Inst()->m_Figure), .set = worn.m_SetSlot};
    for (size_t i = 0; i < BODY_PARTS.size(); ++i) slots.parts[i] = worn.PartSlot(BODY_PARTS[i]);
    for (const auto& [type, slot] : worn.m_Acc)
        if (type != ACCESSORY_TYPE::PET) slots.accessories.push_back(slot);
    // When this first request fails, the second isn't sent and the preview is left alone.
    if (!co_await PlayerInfo::Inst()->SetWear(slots)) co_return;
    slots.accessories.push_back(changed->SlotNum);
    co_await PlayerInfo::Inst()->SetWear(slots);

    EventHub::PreviewInvenChar();
    Ref<Preview> preview = Scene::FindFirst<Preview>();
    AccessoryInfo* item = ItemManager::Item()->GetAccItem(changed->ID);
    if (preview && item) preview->EquipSlot(*item, changed->SlotNum);
}
