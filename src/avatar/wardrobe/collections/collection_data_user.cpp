/*
 * Joins a shared collection record with one flag per slot for one player, sets the flags from a
 * bit mask, and finds the items and bonus text that belong to them.
 */
#include "avatar/wardrobe/collections/collection_data_user.h"

#include "avatar/model/avatar_records.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"

// Data must not be null. It is declared before State and so is ready when the slots are counted,
// by the male list.
CollectionData_User::CollectionData_User(std::shared_ptr<CollectionData> data)
    : Data(std::move(data)), State(Data->m_MaleItemID.size()) {}

void CollectionData_User::SetState(uint32_t bits) {
    // A mask of 5 over four slots gives on, off, on, off. Slots from 32 on stay off, as a shift
    // that far would be undefined.
    for (size_t slot = 0; slot < State.size(); ++slot) State[slot] = slot < 32 && (bits >> slot & 1);
}

ItemInfo* CollectionData_User::GetItem(int slot, GENDER gender) const {
    bool isMale = gender == GENDER::MALE;
    const auto& ids = isMale ? Data->m_MaleItemID : Data->m_FemaleItemID;
    const auto& types = isMale ? Data->m_MaleItemType : Data->m_FemaleItemType;
    // A negative slot turns into a huge size_t and is refused here too.
    if (size_t(slot) >= std::min(ids.size(), types.size())) return nullptr;
    return ItemManager::Item()->GetItemInfo(types[size_t(slot)], ids[size_t(slot)]);
}

std::string CollectionData_User::GetBonusAllName() const {
    const std::tuple<TextEnum, float, const char*> bonuses[] = {
        {TextEnum::Collection_Bonus_1, Data->m_bonusexp, "%  "},
        {TextEnum::Collection_Bonus_2, Data->m_bonusbeat, "%  "},
        {TextEnum::Collection_Bonus_3, Data->m_bonusLove, "pt  "},
        {TextEnum::Collection_Bonus_4, Data->m_bonusFam, "pt"},
    };
    std::string line;
    // A bonus of zero is left out; the spaces after a unit part it from the next.
    for (auto [label, value, unit] : bonuses)
        if (value != 0) line += fmt::format("{} +{}{}", TextManager::GetText(label), value, unit);
    return line;
}
