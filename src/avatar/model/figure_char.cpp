/*
 * Edits and reads looks that are made of item ids, or of inventory slots in FigureChar_Slot. Ids
 * pass through InCatalogue, which gives null both for an unknown id and for a missing catalogue,
 * so callers treat the two alike. Accessories live twice, by slot in m_Acc and by order of adding
 * in m_AccList, and AddAccInfo and TakeOff keep the two in step. The premium record names the slot
 * that the next premium accessory has to clear.
 */
#include "avatar/model/figure_char.h"

#include "avatar/model/ride_slot.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "diag/debug.h"

// None before the lobby is first built.
template <class T>
static T* InCatalogue(T* (ItemTable::*lookup)(int) const, int id) {
    Ref<ItemTable> catalogue = ItemManager::Item();
    return catalogue ? (*catalogue.*lookup)(id) : nullptr;
}

void FigureChar::AddAcc(int id) {
    // 0 means no accessory and passes quietly; other ids that aren't found are logged.
    if (id == 0) return;
    AccessoryInfo* info = InCatalogue<AccessoryInfo>(&ItemTable::GetAccItem, id);
    if (info)
        AddAcc(*info);
    else
        DEBUG::Log(fmt::format("해당하는 악세사리가 없습니다. : {}", id));
}

void FigureChar::AddAcc(AccessoryInfo& info) {
    // The record goes with its slot, or the next premium accessory would push out what has taken that slot since.
    if (info.Type == m_PremiumAccType) SetPremiumAccType(nullptr);
    // With a premium accessory in HEAD_TOP, a new one for PET empties HEAD_TOP and moves the
    // record to PET. If both share a slot, the record is already cleared above and AddAccInfo does
    // the replacing.
    if (info.Premium != 0) {
        if (m_PremiumAccType != ACCESSORY_TYPE::NONE) TakeOff(m_PremiumAccType);
        SetPremiumAccType(&info);
    } else if (info.Type == ACCESSORY_TYPE::DUALRIDING && m_Acc.contains(ACCESSORY_TYPE::RIDING)) {
        TakeOff(ACCESSORY_TYPE::RIDING);
    } else if (info.Type == ACCESSORY_TYPE::RIDING && m_Acc.contains(ACCESSORY_TYPE::DUALRIDING)) {
        TakeOff(ACCESSORY_TYPE::DUALRIDING);
    } else if (info.Type == ACCESSORY_TYPE::BROOCH) {
        m_BroochID = info.ID;
    } else if (info.Type == ACCESSORY_TYPE::RARE_1) {
        m_Rare1 = info.AniFilename;
    } else if (info.Type == ACCESSORY_TYPE::RARE_2) {
        m_Rare2 = info.AniFilename;
    }
    AddAccInfo(info);
}

void FigureChar::AddAccInfo(AccessoryInfo& info) {
    // The old id must go while the slot still points to its owner. Adding 3 again to a list of 3,
    // 5 gives 5, 3.
    if (AccessoryInfo* occupant = m_Acc.get(info.Type)) std::erase(m_AccList, occupant->ID);
    m_Acc[info.Type] = &info;
    if (std::ranges::find(m_AccList, info.ID) == m_AccList.end()) m_AccList.push_back(info.ID);
}

void FigureChar::TakeOff(ACCESSORY_TYPE slot) {
    // Done before the slot is erased, since the id is read from it. An empty slot is fine.
    if (AccessoryInfo* occupant = m_Acc.get(slot)) std::erase(m_AccList, occupant->ID);
    m_Acc.erase(slot);
    if (slot == m_PremiumAccType) SetPremiumAccType(nullptr);
}

void FigureChar::SetPart(int id) {
    PartsInfo* info = InCatalogue<PartsInfo>(&ItemTable::GetPartsItem, id);
    if (!info) return DEBUG::Log(fmt::format("해당하는 파츠가 없습니다. : {}", id));
    SetPart(info->Type, id);
}

void FigureChar::SetPart(PARTS_TYPE type, int id) {
    // The array must follow the order of BODY_PARTS. PART_TUNIC is 4 and PART_FACE 2, so the index
    // is 2, which is m_Tunic.
    if (auto index = BodyPartIndex(type)) *std::array{&m_Face, &m_Hair, &m_Tunic, &m_Pants, &m_Shoes}[*index] = id;
}

int FigureChar::Part(PARTS_TYPE type) const {
    auto index = BodyPartIndex(type);
    return index ? std::array{m_Face, m_Hair, m_Tunic, m_Pants, m_Shoes}[*index] : -1;
}

void FigureChar::SetSet(int id) {
    SetInfo* info = InCatalogue<SetInfo>(&ItemTable::GetSetItem, id);
    if (!info) return DEBUG::Log(fmt::format("해당하는 세트가 없습니다. : {}", id));
    m_Set = id;
    m_SetType = info->Type;
}

void FigureChar::SetPremiumAccType(const AccessoryInfo* info) {
    m_PremiumAccID = info ? info->ID : 0;
    m_PremiumAccType = info ? info->Type : ACCESSORY_TYPE::NONE;
}

void FigureChar::SetPremiumAccType() {
    // Should there be several, the first in the order of m_Acc is taken.
    auto premium = std::ranges::find_if(m_Acc, [](const auto& worn) { return worn.second->Premium != 0; });
    SetPremiumAccType(premium == m_Acc.end() ? nullptr : premium->second);
}

void FigureChar::ResetAcc() {
    m_Acc.clear();
    m_AccList.clear();
    m_Rare1.clear();
    m_Rare2.clear();
}

bool FigureChar::IsSpecialAniTunic() const {
    PartsInfo* tunic = InCatalogue<PartsInfo>(&ItemTable::GetPartsItem, m_Tunic);
    return tunic && !tunic->AniFileNameSpecial.empty();
}

int FigureChar::GetRideID() const {
    for (const auto& [slot, info] : m_Acc)
        if (IsRideSlot(slot)) return info->ID;
    return -1;
}

std::string FigureChar::GetDualRideName() const {
    AccessoryInfo* ride = m_Acc.get(ACCESSORY_TYPE::DUALRIDING);
    return ride ? std::string(ride->AniFilename) : std::string();
}

std::vector<AccessoryInfo*> FigureChar::GetAcc() const {
    std::vector<AccessoryInfo*> worn;
    for (const auto& [slot, info] : m_Acc) worn.push_back(info);
    return worn;
}

GENDER FigureChar::GenderOf(FIGURE figure) {
    // Within M1 to F4 odd numbers are male and even ones female: M3 is 5, F2 is 4. Anything
    // outside gives NONE.
    if (figure < FIGURE::M1 || figure > FIGURE::F4) return GENDER::NONE;
    return int(figure) % 2 ? GENDER::MALE : GENDER::FEMALE;
}

int FigureChar_Slot::PartSlot(PARTS_TYPE type) const {
    auto index = BodyPartIndex(type);
    return index ? std::array{m_FaceSlot, m_HairSlot, m_TunicSlot, m_PantsSlot, m_ShoesSlot}[*index] : -1;
}

void FigureChar_Slot::SetPartSlot(PARTS_TYPE type, int slot) {
    // The same order as in PartSlot and BODY_PARTS.
    if (auto index = BodyPartIndex(type))
        *std::array{&m_FaceSlot, &m_HairSlot, &m_TunicSlot, &m_PantsSlot, &m_ShoesSlot}[*index] = slot;
}

void FigureChar_Slot::AddAcc(int slot) {
    AccessoryInfo* info = InCatalogue(&ItemTable::GetAccItem_Slot, slot);
    if (info) m_Acc[info->Type] = slot;
}

// The id only serves to find the accessory type; what is stored is the inventory slot.
void FigureChar_Slot::SetAcc(int slot, int id) {
    AccessoryInfo* info = InCatalogue<AccessoryInfo>(&ItemTable::GetAccItem, id);
    if (info) m_Acc[info->Type] = slot;
}
