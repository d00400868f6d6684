#include "avatar/model/player_info.h"
#include "avatar/wardrobe/outfit.h"
#include "avatar/wardrobe/preview.h"
#include "core/rules/helper.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "shop/shop_state.h"

namespace {

constexpr std::array LISTED_PARTS = {PARTS_TYPE::PART_HAIR, PARTS_TYPE::PART_FACE, PARTS_TYPE::PART_TUNIC,
                                     PARTS_TYPE::PART_PANTS, PARTS_TYPE::PART_SHOES};
constexpr size_t LISTED_SET = 5, LISTED_FIGURE = 6, LISTED_ACCESSORIES = 7;

bool IsBeyondGuild(const ItemInfo& item) {
    auto offer = item.FameInfoID == -1 ? nullptr : ItemManager::Item()->GetFamInfo(item.FameInfoID);
    return offer && offer->FamLevel > PlayerInfo::Inst()->FamLevel();
}

void WearListedSet(FigureChar& look, int id) {
    const SetInfo* set = ItemManager::Item()->GetSetItem(id);
    if (set && IsBeyondGuild(*set)) {
        UIManager::Inst()->Popup_Message(TextEnum::Cart_NotEnoughFamLevel);
        for (PARTS_TYPE type : BODY_PARTS)
            if (Helper::IsContainSetParts(type, set->Type)) Outfit(look).WearUsual(type);
        set = nullptr;
    }
    look.m_Set = set || id < 1 ? id : -1;
    look.m_SetType = set ? set->Type : SET_TYPE::NONE;
}

}  // namespace

Preview::ItemList Preview::GetAllEquip() const {
    ItemList list;
    auto add = [&](TABLE_TYPE type, int id) { list.push_back(std::make_shared<ItemTableClass>(type, id)); };
    for (PARTS_TYPE type : LISTED_PARTS) add(TABLE_TYPE::PARTS, m_Now->Part(type));
    add(TABLE_TYPE::SET, m_Now->m_Set);
    add(TABLE_TYPE::GENERAL, ItemManager::Item()->GetFigureID(Figure()));
    for (const AccessoryInfo* accessory : m_Now->GetAcc()) add(TABLE_TYPE::ACCESSORY, accessory->ID);
    return list;
}

void Preview::SetAllEquip(const ItemList& itemList) {
    FIGURE figure = itemList.size() > LISTED_FIGURE ? itemList[LISTED_FIGURE]->Figure() : FIGURE::NONE;
    if (FigureChar::GenderOf(figure) == GENDER::NONE) return;
    if (m_ShopState && figure != Figure()) {
        *m_ShopState = NOWSHOPSTATE::SHOP;
        ChangeFigure(figure);
    }
    m_Now = HangerOf(figure).shop;
    *m_Now = Outfit::UsualLook(figure);
    for (size_t i = 0; i < LISTED_PARTS.size(); ++i)
        if (int id = SetCoordiItem(*itemList[i]); id != -1) m_Now->SetPart(LISTED_PARTS[i], id);
    WearListedSet(*m_Now, itemList[LISTED_SET]->ID);
    for (size_t i = LISTED_ACCESSORIES; i < itemList.size(); ++i) m_Now->AddAcc(itemList[i]->ID);
    UpdateChar();
    SaveFigure();
}

int Preview::SetCoordiItem(const ItemTableClass& item) {
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(item.TableType, item.ID);
    return info && !IsBeyondGuild(*info) ? info->ID : -1;
}

void Preview::SetInvenChar(Look look) {
    m_InvenFigure = look->m_Figure;
    HangerOf(m_InvenFigure).inven = std::move(look);
}

void Preview::SetInvenSlot(const FigureChar_Slot& slot) {
    *HangerOf(slot.m_Figure).slots = slot;
}

void Preview::SetTempChar(const FigureChar& look, bool isRare) {
    if (!m_spinner) m_spinner = FigureSpinner::NoTouch();
    Dress(look, isRare, true);
}

void Preview::SetCordiChar(const FigureChar& look, const FigureChar_Slot& slot) {
    m_Focusing = std::make_shared<FigureChar_Slot>(slot);
    // The shop's buttons go back to the player's gender; which body type follows is this one's to say.
    GENDER own = PlayerInfo::Inst()->m_Gender;
    m_ignoresGender = true;
    EventHub::ChangeGenderButton(own);
    m_ignoresGender = false;
    if ((own == GENDER::MALE) != (Gender() == GENDER::MALE)) SaveFigure();

    ChangeFigure(look.m_Figure);
    m_InvenFigure = look.m_Figure;
    *HangerOf(m_InvenFigure).inven = *m_Now = look;
    m_Now->SetPremiumAccType();
    SetInvenSlot(slot);
    UpdateChar();
    UpdateWear();
}
