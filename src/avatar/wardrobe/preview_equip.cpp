#include "avatar/model/avatar_records.h"
#include "avatar/model/char_info.h"
#include "avatar/model/ride_slot.h"
#include "avatar/wardrobe/outfit.h"
#include "avatar/wardrobe/preview.h"
#include "avatar/wardrobe/quiz_desk.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"

static bool IsQuizTable(const AccessoryInfo& info) {
    return info.Type == ACCESSORY_TYPE::Table || info.Type == ACCESSORY_TYPE::TeamTable;
}

static void RefuseSkin() {
    EventHub::NotifyOkPopup(TextManager::GetText(TextEnum::Skin_EmptyError));
}

Outfit Preview::Shown(bool isOwned) const {
    return Outfit(*m_Now, isOwned ? m_Focusing.get() : nullptr);
}

void Preview::Equip(EquipInfo& info, bool isEvent) {
    if (isEvent) CloseSamples();
    TryOn(info, std::nullopt);
}

void Preview::EquipSlot(EquipInfo& info, int slotNumber) {
    TryOn(info, slotNumber);
}

void Preview::ResetItemEquip(const Items& list) {
    for (EquipInfo* item : list) Equip(*item, false);
}

void Preview::TryOn(EquipInfo& info, std::optional<int> slot) {
    if (FigureChar::GenderOf(info.Figure) != GENDER::NONE && info.Figure != Figure()) ChangeFigure(info.Figure);
    DestroyQuizTable(false);
    PutOn(info, slot);
}

void Preview::PutOn(EquipInfo& info, std::optional<int> slot) {
    // The slots on show may be a copy, and then the body type's own record is told too.
    auto putOn = [&](const auto& item) {
        if (slot) {
            FigureChar before = *m_Now;
            Outfit(before, HangerOf(Figure()).slots.get()).PutOn(item, *slot);
        }
        Shown(slot.has_value()).PutOn(item, slot.value_or(-1));
    };
    switch (info.TableType) {
        case TABLE_TYPE::ACCESSORY:
            return PutOnAccessory(static_cast<AccessoryInfo&>(info), slot);
        case TABLE_TYPE::PARTS:
            if (!Shown(slot.has_value()).Allows(static_cast<PartsInfo&>(info))) return RefuseSkin();
            putOn(static_cast<PartsInfo&>(info));
            break;
        case TABLE_TYPE::SET:
            putOn(static_cast<SetInfo&>(info));
            break;
        case TABLE_TYPE::GENERAL:
            break;
        default:
            return;
    }
    UpdateChar();
}

void Preview::PutOnAccessory(AccessoryInfo& item, std::optional<int> slot) {
    if (IsQuizTable(item)) return EquipQuizTable(item, slot.value_or(-1));
    Outfit outfit = Shown(slot.has_value());
    if (!outfit.Allows(item)) return RefuseSkin();
    // A premium one that gives way may have pushed out the player's own, which is worn elsewhere.
    const AccessoryInfo* premium = m_Now->m_Acc.get(m_Now->m_PremiumAccType);
    auto takesPlaceOf = [&](const AccessoryInfo& other) {
        return item.Type == other.Type || (IsRideSlot(item.Type) && IsRideSlot(other.Type));
    };
    if (premium && (item.Premium != 0 || takesPlaceOf(*premium))) outfit.TakeOff(*premium, true);
    outfit.PutOn(item, slot.value_or(-1));

    // The shop shows samples of brooches and balloons, for the avatar there has no tag.
    if (item.Type == ACCESSORY_TYPE::BROOCH) return EventHub::Brooch_Shop(item.ID);
    if (item.Type == ACCESSORY_TYPE::BALLOON) {
        if (auto balloon = TableManager::GetBalloonInfo_AccID(item.ID)) EventHub::Balloon_Shop(balloon->ID);
        return;
    }
    if (item.Type == ACCESSORY_TYPE::SKIN) SetSkin(item.SkinBlendValue);
    UpdateChar();
}

void Preview::SetSkin(float blend) {
    m_CharInfo->SkinBlendValue = blend;
    EventHub::RefreshSkin();
}

void Preview::Unequip(const EquipInfo& info, bool isEvent, bool isReEquipItem) {
    if (isEvent) CloseSamples();
    TakeOff(info, false, isReEquipItem);
}

void Preview::UnequipSlot(const EquipInfo& info, int slot) {
    CloseSamples();
    TakeOff(info, true, true);
}

void Preview::TakeOff(const EquipInfo& info, bool isOwned, bool isReEquipItem) {
    switch (info.TableType) {
        case TABLE_TYPE::PARTS:
            Shown(isOwned).TakeOff(static_cast<const PartsInfo&>(info));
            break;
        case TABLE_TYPE::SET:
            Shown(isOwned).TakeOff(static_cast<const SetInfo&>(info));
            break;
        case TABLE_TYPE::ACCESSORY: {
            const auto& accessory = static_cast<const AccessoryInfo&>(info);
            if (IsQuizTable(accessory)) return UnEquipQuizTable(accessory);
            TakeOffAccessory(accessory, isOwned, isReEquipItem);
            break;
        }
        default:
            return;
    }
    UpdateChar();
}

void Preview::TakeOffAccessory(const AccessoryInfo& info, bool isOwned, bool isReEquipItem) {
    Outfit outfit = Shown(isOwned);
    bool isOwnFigure = outfit.IsOfPlayersFigure();
    outfit.TakeOff(info, isReEquipItem);

    // What fits every body type has come along to the others, and goes there too. Only what the player wears stays on
    // their body, or comes back to it: seen from another one, nobody would notice that it is gone.
    if (info.Figure == FIGURE::COMMON && (isOwned || (isOwnFigure && info.Premium == 0))) {
        bool isBack = m_Now->m_Acc.contains(info.Type);
        for (auto& [figure, hanger] : m_hangers) {
            if (isBack && figure == m_Now->m_Figure) continue;
            for (Outfit other : {Outfit(*hanger.inven, hanger.slots.get()), Outfit(*hanger.shop)}) {
                other.Empty(info.Type);
                if (!isOwnFigure) other.BringBackWorn(info);
            }
        }
    }
    if (info.Type != ACCESSORY_TYPE::SKIN || (!isOwnFigure && isOwned)) return;
    const AccessoryInfo* worn = m_Now->m_Acc.get(info.Type);
    SetSkin(worn ? worn->SkinBlendValue : 0);
}

bool Preview::IsUsed(const ItemInfo& info) const {
    return Shown(false).Shows(info, -1);
}

bool Preview::IsUsed(const ItemInfo& info, int slotNumber) const {
    return Shown(true).Shows(info, slotNumber);
}

void Preview::ChangeSlotIndex(const ItemInfo& info, int slotNumber) {
    Shown(true).Moved(info, slotNumber);
}

void Preview::UnWear(const PartsInfo& info, int slotNum) {
    Hanger& hanger = HangerOf(info.Figure);
    if (hanger.slots->PartSlot(info.Type) == slotNum) Outfit(*hanger.inven, hanger.slots.get()).WearUsual(info.Type);
}

static bool Fits(const ItemInfo& item, FIGURE figure) {
    return item.Figure == FIGURE::COMMON || item.Figure == figure;
}

void Preview::UnWear(const AccessoryInfo& info, int slotNum) {
    for (auto& [figure, hanger] : m_hangers) {
        Outfit outfit(*hanger.inven, hanger.slots.get());
        if (Fits(info, figure) && outfit.Shows(info, slotNum)) outfit.Empty(info.Type);
    }
}

void Preview::UnWear(const SetInfo& info, int slotNum) {
    for (auto& [figure, hanger] : m_hangers) {
        if (!Fits(info, figure) || hanger.slots->m_SetSlot != slotNum) continue;
        hanger.slots->m_SetSlot = hanger.inven->m_Set = -1;
        hanger.slots->m_SetType = hanger.inven->m_SetType = SET_TYPE::NONE;
    }
}

void Preview::InitDefaultFigure(FIGURE figure) {
    FigureChar_Slot usual = ItemManager::Inventory()->GetDefaultPartsSlot(figure);
    for (PARTS_TYPE type : BODY_PARTS) SetDefaultPartsSlot(figure, type, usual.PartSlot(type));
}

void Preview::SetDefaultPartsSlot(FIGURE figure, PARTS_TYPE type, int slotNumber) {
    HangerOf(figure).slots->SetPartSlot(type, slotNumber);
}

void Preview::SetDefaultAccSlot(FIGURE figure, ACCESSORY_TYPE type, int slotNumber) {
    HangerOf(figure).slots->m_Acc[type] = slotNumber;
}

void Preview::EquipQuizTable(AccessoryInfo& info, int slotNumber) {
    UnEquipQuizTable(info);
    m_CharInfo->isQuizTabeState = true;
    UpdateChar();
    m_Now->m_Acc[info.Type] = &info;  // but not in its list, so that it doesn't come along to other body types
    if (slotNumber != -1) m_Focusing->m_Acc[info.Type] = slotNumber;
    selectQuizTable->Show(info);
}

void Preview::UnEquipQuizTable(const AccessoryInfo& info) {
    if (m_Now->m_Acc.contains(info.Type)) Shown(true).Empty(info.Type);
    DestroyQuizTable(true);
}

void Preview::DestroyQuizTable(bool isUpdateChar) {
    if (!selectQuizTable->Remove()) return;
    m_CharInfo->isQuizTabeState = false;
    if (isUpdateChar) UpdateChar();
}
