/*
 * Fills a closet cell from an owned item and turns taps on it and on its buttons into calls to the
 * InventoryUI above it. SetInfo does nearly the whole display, and its result depends on the
 * closet's present mode (choosing, brooch lab, magic closet, warehouses), so after a change of
 * mode the cell needs SetInfo again. It also keeps m_isEquiped, which IsInUse reads later, before
 * deletion or alchemy may go on. Deleting itself is left to the closet, once the player has said
 * yes.
 */
#include "shop/closet/item_slot_inven.h"

#include "avatar/model/player_info.h"
#include "avatar/wardrobe/preview.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/widgets/move_label.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/log.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "requests/shop/net_component_item_delete.h"
#include "room/state/remembered_room.h"
#include "shop/alchemy/alchemy_ui.h"
#include "shop/closet/inventory_ui.h"
#include "shop/closet/warehouse_ui.h"
#include "shop/crafting/brooch_lab.h"
#include "shop/dyeing/dyeing_ui.h"
#include "shop/items/how_long.h"
#include "shop/items/item_picture.h"
#include "shop/items/item_tooltip.h"
#include "shop/items/owned_name.h"
#include "shop/scene/menu_bar_shop.h"

REFLECT(ItemSlot_Inven, ItemSlot,
        FIELDS(m_ActionIcon, m_DeleteButton, m_AlchemyButton, m_DyeingButton, m_Equipped, m_petinfo, m_ExpirationLabel,
               m_ReadingGlasses, m_WareHouseButton, m_SelectCount),
        METHODS(Delete, AlchemyDelect, Dyeing, OpenItemToolTip, ClickWareHouseBtn, UpdateExpiration, PetInfo))

void ItemSlot_Inven::OnStart() {
    // UpdateExpiration is called by its name, so it has to stay in the METHODS list above. The
    // repetition keeps the remaining time current without a new SetInfo.
    CallRepeating("UpdateExpiration", 1, 1);
}

// The cell listens for pet names only while it is enabled, so OnDisable has to remove the same
// pair of object and method.
void ItemSlot_Inven::OnEnable() {
    EventHub::OnPetNameChange.Add(this, &ItemSlot_Inven::NameChange);
    ItemSlot::OnEnable();
}

void ItemSlot_Inven::OnDisable() {
    EventHub::OnPetNameChange.Remove(this, &ItemSlot_Inven::NameChange);
    ItemSlot::OnDisable();
}

// Looked up through the parents at each call. The other methods use the result unchecked, so the
// cell must lie under an InventoryUI.
Ref<InventoryUI> ItemSlot_Inven::Closet() const {
    return Object().GetInParents<InventoryUI>();
}

const AccessoryInfo* ItemSlot_Inven::Accessory() const {
    // TableType tells which class is behind m_ItemInfo, so it has to be checked before the cast.
    bool isAccessory = m_ItemInfo && m_ItemInfo->TableType == TABLE_TYPE::ACCESSORY;
    return isAccessory ? static_cast<const AccessoryInfo*>(m_ItemInfo) : nullptr;
}

bool ItemSlot_Inven::IsOfKind(ACCESSORY_TYPE type) const {
    return Accessory() && Accessory()->Type == type;
}

bool ItemSlot_Inven::IsGeneral(const char* kind) const {
    return m_ItemInfo && m_ItemInfo->TableType == TABLE_TYPE::GENERAL &&
           static_cast<const GeneralInfo*>(m_ItemInfo)->GeneralItemType == kind;
}

// ---- What it shows

void ItemSlot_Inven::SetInfo(Item item) {
    // The argument is moved away here, so what follows reads m_Item and has to come after this
    // call.
    ItemSlot::SetInfo(std::move(item));
    ItemPicture::ShowAction(*m_ActionIcon, m_ItemInfo);
    bool canBeDyed = ItemManager::Item()->GetDyeingGroupID(m_Item->TableType, m_Item->ID) != 0;
    bool isUsual = !Closet()->IsChoosing() && !Closet()->OnWareHouse();
    m_DyeingButton->SetActive(canBeDyed && isUsual);
    // What has the default expiration or the BASIC condition gets neither a delete nor an alchemy
    // button.
    bool isEveryones =
        m_Item->Expiration == ItemTableClass::Default || (m_ItemInfo && m_ItemInfo->Condition == ITEM_CONDITION::BASIC);
    // What is stored is in no slot of the closet.
    m_DeleteButton->SetActive(!isEveryones && !m_Item->IsWareHouse && !Closet()->IsChoosing());
    // What is chosen for the brooch lab loses its alchemy button as long as it lies there.
    bool isInLab = Closet()->OnBroochLab() && Closet()->IsChosen(*m_Item);
    m_AlchemyButton->SetActive(!isEveryones && !m_Item->IsWareHouse && !Closet()->IsMagicCloset() && !isInLab);
    // Kept for IsInUse, which therefore knows the state as of the last SetInfo.
    m_isEquiped = m_ItemInfo && PlayerInfo::Inst()->CheckEquipped(*m_ItemInfo, m_Item->SlotNum);
    m_Equipped->SetActive(m_isEquiped);
    m_petinfo->SetActive(IsOfKind(ACCESSORY_TYPE::PET));
    if (IsOfKind(ACCESSORY_TYPE::PET)) m_ItemName->SetText(OwnedName(*m_Item));
    m_ReadingGlasses->Object().SetActive(IsOfKind(ACCESSORY_TYPE::BROOCH) && !Closet()->OnBroochLab() &&
                                         !Closet()->OnWareHouse());
    // With a FusionCount of 0 the glasses look closed, and OpenItemToolTip ignores the tap.
    m_ReadingGlasses->SetNormalSprite(m_Item->FusionCount != 0 ? "inven_slot_btn_view" : "inven_slot_btn_view_closed");
    m_ExpirationLabel->SetText(HowLongText(*m_Item));
    ShowPlace();
    // Where a tap has used something up, the next thing may come into its cell.
    bool isUsed = IsGeneral("UseItem") && !Closet()->IsChoosing();
    Object().Get<TouchBox>()->SetTaps(isUsed ? TouchBox::Taps::One : TouchBox::Taps::Every);
    // The lab counts by ID, so cells with the same ID show the same number. A count of 2 gives
    // inven_slot_count_2, and a count of 0 hides the sprite.
    int chosen = Closet()->OnBroochLab() ? Closet()->Lab()->CountOf(m_Item->ID) : 0;
    m_SelectCount->Object().SetActive(chosen > 0);
    if (chosen > 0) m_SelectCount->SetSpriteName(fmt::format("inven_slot_count_{}", chosen));
    // While the player is choosing, focus marks what is chosen; otherwise it marks what the avatar
    // has tried on.
    bool hasFocus = Closet()->IsChoosing() ? Closet()->IsChosen(*m_Item) : IsTriedOn();
    hasFocus ? FocusOn() : FocusOff();
}

// While warehouses are open, what matters is where it lies.
void ItemSlot_Inven::ShowPlace() {
    bool isShown = Closet()->OnWareHouse();
    m_ExpirationLabel->Object().SetActive(!isShown);
    m_WareHouseButton->Object().SetActive(isShown);
    // The pressed sprite is derived from the normal one: a stored thing gets
    // warehouse_btn_to_inven and warehouse_btn_to_inven_click.
    std::string sprite = m_Item->IsWareHouse ? "warehouse_btn_to_inven" : "warehouse_btn_to_warehouse";
    m_WareHouseButton->SetNormalSprite(sprite);
    m_WareHouseButton->SetPressedSprite(sprite + "_click");
}

bool ItemSlot_Inven::IsTriedOn() {
    Ref<Preview> preview = GetPreview();
    if (!preview || !m_ItemInfo) return false;
    switch (m_Item->TableType) {
        case TABLE_TYPE::PARTS:
        case TABLE_TYPE::ACCESSORY:
        case TABLE_TYPE::SET:
            // Something stored may have the number of a slot of the closet.
            return preview->IsUsed(*m_ItemInfo, m_Item->SlotNum) &&
                   (!Closet()->OnWareHouse() || preview->IsUsed(*m_ItemInfo));
        case TABLE_TYPE::GENERAL:
            // A general item is looked up without its slot number, and only if it has a figure.
            return m_Item->Figure() != FIGURE::NONE && preview->IsUsed(*m_ItemInfo);
        default:
            return false;
    }
}

void ItemSlot_Inven::UpdateExpiration() {
    // The repeated call can come while the cell has no item yet.
    if (m_Item) m_ExpirationLabel->SetText(HowLongText(*m_Item));
}

void ItemSlot_Inven::NameChange(uint64_t itemUID) {
    // A new name reaches all listening cells, so each compares the uid. SetInfo takes its argument
    // by value, so m_Item can be passed although the base sets it anew.
    if (m_Item && m_Item->ItemUid == itemUID && IsOfKind(ACCESSORY_TYPE::PET)) SetInfo(m_Item);
}

// ---- A touch

void ItemSlot_Inven::FocusMessege() {
    Closet()->SelectItem(*this, m_isFocus, m_Item->SlotNum);
}

// While choosing, a tap only asks the closet to flip the choice, and nothing is tried on.
// Otherwise a figure that the player doesn't have ends in a message, and a pet without data opens
// its window instead. Only what passes both checks reaches the base class.
void ItemSlot_Inven::Focus() {
    if (Closet()->IsChoosing()) return Closet()->SelectItem(*this, !m_isFocus, m_Item->SlotNum);
    FIGURE figure = m_Item->Figure();
    if (figure != FIGURE::NONE && !ItemManager::Inventory()->isHavingFigure(figure))
        return UIManager::Inst()->Popup_Message(TextEnum::Shop_Error_NotExistFigure);
    if (IsOfKind(ACCESSORY_TYPE::PET) && !PlayerInfo::Inst()->GetPetData(m_Item->ItemUid)) return PetInfo();
    ItemSlot::Focus();
    if (IsGeneral("Premium")) ShowRoom();
}

void ItemSlot_Inven::PetInfo() {
    Ref<MenuBar_Shop> bar = MenuBar_Shop::Inst();
    // Without the bar, or while warehouses are open, nothing happens, also when Focus has sent the
    // tap here.
    if (bar && IsOfKind(ACCESSORY_TYPE::PET) && !Closet()->OnWareHouse())
        bar->OpenPet(PlayerInfo::Inst()->m_UID, m_Item->ItemUid);
}

void ItemSlot_Inven::OpenItemToolTip() {
    if (IsOfKind(ACCESSORY_TYPE::BROOCH) && m_Item->FusionCount != 0) Closet()->Tooltip()->Open(*m_ItemInfo, *m_Item);
}

void ItemSlot_Inven::ClickWareHouseBtn() {
    // Move ignores the tap if no warehouse is chosen or the thing is already on its way.
    Closet()->WareHouse()->Move(*m_Item);
}

// ---- Giving it up

ItemSlot_Inven::Question ItemSlot_Inven::AskBeforeDeleting() const {
    // Things with a limited time, things without table info and brooches get the plain question,
    // with refreshMaterial left false.
    if (m_Item->Expiration != ItemTableClass::Unlimited || !m_ItemInfo || IsOfKind(ACCESSORY_TYPE::BROOCH))
        return {TextEnum::Popup_Shop_Delete};
    PRICE_TYPE paidIn = m_ItemInfo->PriceType;
    // An unknown currency is only logged and still leads to the last question below.
    if (paidIn != PRICE_TYPE::GAMEMONEY && paidIn != PRICE_TYPE::CASH) Log::Info("알 수 없는 재화 유형");
    // Hair bought for cash is found in DUST and gives the purple dust question with
    // refreshMaterial true. Hair bought for game money, or a cash part of a type not listed, falls
    // through to the last return with refreshMaterial false.
    if (m_ItemInfo->TableType == TABLE_TYPE::PARTS && paidIn == PRICE_TYPE::CASH) {
        static const std::map<PARTS_TYPE, TextEnum> DUST = {
            {PARTS_TYPE::PART_HAIR, TextEnum::Popup_Shop_DeleteReturnpurpledust},
            {PARTS_TYPE::PART_TUNIC, TextEnum::Popup_Shop_DeleteReturnpinkdust},
            {PARTS_TYPE::PART_PANTS, TextEnum::Popup_Shop_DeleteReturnreddust},
            {PARTS_TYPE::PART_SHOES, TextEnum::Popup_Shop_DeleteReturnbluedust}};
        auto dust = DUST.find(static_cast<const PartsInfo*>(m_ItemInfo)->Type);
        if (dust != DUST.end()) return {dust->second, true};
    }
    return {TextEnum::Popup_Shop_DeleteReturnBeat};
}

bool ItemSlot_Inven::IsInUse() const {
    // Present is asked before Inst, so the state is read only when there is one.
    bool isRoomInUse = m_Item->TableType == TABLE_TYPE::GENERAL && WaitingRoomState::Present() &&
                       WaitingRoomState::Inst()->iWaitingroomID == uint32_t(m_Item->ID);
    // The two checks are independent, so both messages can be asked for. A move under way blocks
    // without telling the player.
    if (m_isEquiped) UIManager::Inst()->Popup_Message(TextEnum::Shop_Delete_Error_Equipment);
    if (isRoomInUse) UIManager::Inst()->Popup_Message(TextEnum::VIPRoom_Use_DeleteTry);
    // While it is being put away, its slot may get another thing.
    bool isMoving = Closet()->OnWareHouse() && Closet()->WareHouse()->IsOnItsWay(*m_Item);
    return m_isEquiped || isRoomInUse || isMoving;
}

void ItemSlot_Inven::AlchemyDelect() {
    if (!IsInUse()) AlchemyUI::Open(*Closet(), m_Item);
}

void ItemSlot_Inven::Dyeing() {
    DyeingUI::Open(*Closet(), *m_ItemInfo, DyeingUI::eUI_STATE::Inventory);
}

// The cell may show something else by the time of the answer.
void ItemSlot_Inven::Delete() {
    if (IsInUse()) return;
    // The question goes into the callback together with the item, so that the refreshMaterial
    // passed to DeleteItem matches the text that the player agreed to.
    Question question = AskBeforeDeleting();
    Ref<InventoryUI> closet = Closet();
    auto answered = [closet, item = m_Item, question](bool isYes) {
        if (isYes) closet->DeleteItem(*item, eItemDelectType::DELECT, question.refreshMaterial);
    };
    UIManager::Inst()->Popup_YesOrNo(TextManager::GetText(question.text, OwnedNameAndCount(*m_Item)),
                                     {closet, answered});
}
