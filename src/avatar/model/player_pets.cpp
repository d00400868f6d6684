/*
 * Answers questions about the player's pets from one list, m_Pets, which OnPetInfo fills. Lookups
 * by item, UID and name share one search and give null without a match. The emotion queries also
 * ask the inventory whether the worn pet is really owned.
 */
#include "avatar/model/player_info.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "requests/user_info_types.h"
#include "social/pet_types.h"
#include "social/pets/pet_data.h"

// Compares the given member of each pet in list order and returns the first match. The result
// shares ownership, so it outlives a replacement of the list.
template <class Value>
static std::shared_ptr<PetData> PetWith(const std::vector<std::shared_ptr<PetData>>& pets, Value PetData::*field,
                                        const Value& value) {
    auto found = std::ranges::find(pets, value, field);
    return found == pets.end() ? nullptr : *found;
}

std::shared_ptr<PetData> PlayerInfo::GetPetDataOfItem(int accid) const {
    return PetWith(m_Pets, &PetData::AccItemID, accid);
}

std::shared_ptr<PetData> PlayerInfo::GetPetData(uint64_t petUID) const {
    return PetWith(m_Pets, &PetData::UID, petUID);
}

std::shared_ptr<PetData> PlayerInfo::GetPetData(const std::string& petName) const {
    return PetWith(m_Pets, &PetData::PetName, petName);
}

std::shared_ptr<PetData> PlayerInfo::GetPetData(const AccessoryInfo* info) const {
    return info ? GetPetDataOfItem(info->ID) : nullptr;
}

int PlayerInfo::GetPetLevel(uint64_t petUID) const {
    auto pet = GetPetData(petUID);
    return pet ? pet->Level : 0;
}

std::shared_ptr<PetInfo> PlayerInfo::GetPetEmotionData() const {
    const AccessoryInfo* worn = GetAcc(ACCESSORY_TYPE::PET);
    if (!worn) return nullptr;
    // A pet counts when its UID leads to an inventory copy of the worn item and its own record
    // names that item too. A UID of 0 is not looked up.
    bool isOwned = std::ranges::any_of(m_Pets, [&](const auto& pet) {
        auto copy = pet->UID ? ItemManager::Inventory()->GetAcc(pet->UID) : nullptr;
        return copy && copy->ID == worn->ID && pet->AccItemID == worn->ID;
    });
    return isOwned ? ItemManager::Item()->GetPetInfo(worn->ID) : nullptr;
}

int PlayerInfo::GetPetSpecialAnimationID(int plug) const {
    auto pet = GetPetEmotionData();
    if (!pet) return 0;
    // Plugs count from 1: plug 2 gives pet_duetemo1, while 0 and 6 lie outside and give 0.
    std::array emotes = {pet->pet_soloemo1, pet->pet_duetemo1, pet->char_duetemo1, pet->pet_duetemo2,
                         pet->char_duetemo2};
    return plug >= 1 && plug <= int(emotes.size()) ? emotes[size_t(plug - 1)] : 0;
}

void PlayerInfo::OnPetInfo(bool isResult, const std::vector<std::shared_ptr<PetData>>& list) {
    if (!isResult) return;
    // A list of any other length, even an empty one, replaces all pets.
    if (list.size() != 1) {
        m_Pets = list;
        return;
    }
    // News of one pet leave the others as they are.
    std::erase(m_Pets, GetPetData(list[0]->UID));
    // For a new UID the erase looks for null and removes nothing; a known pet moves to the end of
    // the list.
    m_Pets.push_back(list[0]);
}

void PlayerInfo::OnPetResult(PetPacketType type, bool isResult, const std::string& param) {
    if (!isResult || (type != PetPacketType::FEED && type != PetPacketType::BATHE)) return;
    // The pet, its carer, and two amounts, with "_" between. Food and soap are general items.
    size_t petEnd = param.find('_');
    // With m_UID 42, "7_42_1_5" matches from its first "_". The closing "_" keeps 421 from passing
    // as 42.
    if (petEnd != param.npos && std::string_view(param).substr(petEnd).starts_with(fmt::format("_{}_", m_UID)))
        ItemManager::UpdateUserInfo(USERINFO_TYPE::GENERAL_INVEN, true);
}

void PlayerInfo::AddSpecialAnimation(const std::string& name) {
    if (!std::ranges::count(m_specialAnimationNames, name)) m_specialAnimationNames.push_back(name);
}
