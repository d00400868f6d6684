#include "avatar/wardrobe/saved_looks/coordination_manager.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/outfit.h"
#include "avatar/wardrobe/saved_looks/coordination_ui.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/helper.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "lobby/avatar/character_window_ui.h"
#include "platform/scene/scene.h"
#include "requests/user_info_types.h"
#include "requests/wardrobe/net_component_coodination.h"
#include "requests/wardrobe/net_component_item_wear.h"
#include "room/users/user_info_room.h"
#include "shop/scene/shop_tag.h"

REFLECT(CoordinationManager, Component)

void CoordinationManager::OnCreate() {
    m_Net = MakeRequest<NetComponent_Coodination>();
}

void CoordinationManager::Init() {
    m_loading.Stop();
    m_loading = LoadAll();
}

Routine CoordinationManager::LoadAll() {
    CompleteInit = m_mustReload = false;
    for (size_t index = 0; index < m_slots.size(); ++index) {
        int number = int(index) + 1;
        Outcome outcome = co_await m_Net->Request(number).Quiet();
        m_mustReload = !outcome.IsAnswered();
        if (m_mustReload) break;
        std::optional<std::string> text = outcome ? NetComponent_Coodination::ReadLook(outcome.Rest, number) : "";
        FigureChar_Slot slots;
        auto look = text ? CustomFunction::CostumeConverter(*text, slots) : nullptr;
        m_slots[index] = {.saved = look ? std::make_shared<SavedLook>(*look, slots) : nullptr, .isFree = text == ""};
    }
    CompleteInit = true;
}

std::vector<CoordinationManager::Look> CoordinationManager::GetInfoList() const {
    std::vector<Look> looks;
    for (const Slot& slot : m_slots)
        if (slot.saved) looks.push_back(slot.saved);
    return looks;
}

// What the set covers is forgotten.
static std::shared_ptr<SavedLook> KeptOf(const FigureChar& look, const FigureChar_Slot& slots) {
    auto kept = std::make_shared<SavedLook>(look, slots);
    for (PARTS_TYPE type : BODY_PARTS) {
        if (!Helper::IsContainSetParts(type, look.m_SetType)) continue;
        kept->look.SetPart(type, Outfit::UsualLook(look.m_Figure).Part(type));
        kept->slots.SetPartSlot(type, -1);
    }
    return kept;
}

Routine CoordinationManager::Save(FigureChar look, FigureChar_Slot slots) {
    size_t usable = std::min((size_t(PlayerInfo::Inst()->m_coordiSlotLevel) + 1) * LOOKS_A_LEVEL, m_slots.size());
    size_t index = size_t(std::ranges::find(m_slots, true, &Slot::isFree) - m_slots.begin());
    if (index >= usable) co_return UIManager::Inst()->Popup_Message(TextEnum::Coordination_Error01);

    m_slots[index].isFree = false;  // and stays so after silence, for the look may have arrived
    Outcome outcome = co_await m_Net->Save(look, slots, int(index) + 1).Holding(Busy::NoTouch());
    if (!outcome) {
        m_slots[index].isFree = outcome.IsAnswered();
        m_mustReload |= !outcome.IsAnswered();
        co_return;
    }
    UIManager::Inst()->Popup_Message(TextEnum::Coordination_Save);
    Store(index, {.saved = KeptOf(look, slots)});
    // It fills the first gap, which may lie on another tab than the open one.
    auto before = std::span(m_slots).first(index);
    int place = int(std::ranges::count_if(before, [](const Slot& slot) { return slot.saved != nullptr; }));
    if (m_UIScirpt) m_UIScirpt->OpenSlot(place / LOOKS_A_LEVEL);
}

Routine CoordinationManager::Delete(Look look) {
    size_t index = size_t(std::ranges::find(m_slots, look, &Slot::saved) - m_slots.begin());
    if (!look || index == m_slots.size()) co_return;
    Outcome outcome = co_await m_Net->Delete(int(index) + 1).Holding(Busy::NoTouch());
    m_mustReload |= !outcome.IsAnswered();
    if (outcome) Store(index, {.isFree = true});
}

void CoordinationManager::Wear(Look saved, const WearSlots& slots, Callback<void()> worn) {
    m_dressing = PutOn(std::move(saved), slots, std::move(worn));
}

Routine CoordinationManager::PutOn(Look saved, WearSlots slots, Callback<void()> worn) {
    Busy busy = Busy::Spinner();
    if (!co_await PlayerInfo::Inst()->SetWear(slots).Otherwise(TextEnum::Coordination_Error04)) co_return;
    bool isFetched = true;
    for (auto kind : {USERINFO_TYPE::PARTS_INVEN, USERINFO_TYPE::ACC_INVEN, USERINFO_TYPE::SET_INVEN})
        isFetched = isFetched && co_await ItemManager::Fetch(kind, false);

    PlayerInfo& player = *PlayerInfo::Inst();
    player.m_FigureSlot = std::make_shared<FigureChar_Slot>(ItemManager::Inventory()->GetUsedItemSlot());
    player.SetFigureChar(saved->look);
    if (Ref<ShopTag> tag = Scene::FindFirst<ShopTag>()) tag->UpdateCodi();
    if (SceneManager::NowScene() == SCENE::LOBBY)
        if (Ref<CharacterWindowUI> avatar = Scene::FindFirst<CharacterWindowUI>()) avatar->CharUpdate();
    // Its players are read anew, as after the shop, and so all learn of it.
    if (Ref<UserInfo_Room> room = UserInfo_Room::Inst()) room->CharInfoRefresh();
    worn();
    if (isFetched) UIManager::Inst()->Popup_Message(TextEnum::Shop_Wear_Success);
    Close();
}

void CoordinationManager::Store(size_t index, Slot slot) {
    m_slots[index] = std::move(slot);
    if (m_UIScirpt) m_UIScirpt->RenderingUpdate();
}

Routine CoordinationManager::Open() {
    UIManager::Inst()->CloseSlideMenu();
    Busy busy = Busy::Spinner();
    if (m_mustReload) Init();
    co_await Until([this] { return CompleteInit; });
    Ref<CoordinationUI> window = co_await LoadScreen<CoordinationUI>(UITYPE::COORDINATION);
    if (!window || window == m_UIScirpt) co_return;
    m_UIScirpt = window;
    window->Init(*this);
}

void CoordinationManager::Close() {
    UIManager::Inst()->Remove(UITYPE::COORDINATION);
    m_UIScirpt = nullptr;
}
