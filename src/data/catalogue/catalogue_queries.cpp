// What screens and game modes ask of the catalogue beyond single entries.
#include "avatar/model/avatar_records.h"
#include "avatar/model/user_info.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"
#include "shop/shop_records.h"
#include "social/couple/couple_data.h"
#include "social/couple/couple_manager.h"
#include "social/social_records.h"

namespace {

// Of the asked type, without what is sold out unless the player owns it; then the used one first, then by owned copies,
// what can be bought, the level it takes, and the newest.
template <class T>
std::vector<T*> SortedCoupleItems(const OrderedMap<int, std::shared_ptr<T>>& table, COUPLE_TYPE type, TABLE_TYPE kind) {
    Ref<InventoryTable> inventory = ItemManager::Inventory();
    // Tuples compare from left to right with the smaller first, and false is smaller than true. So
    // IsUsed and IsBuyable are inverted to put true first, and counts and ids are negated: 3
    // copies become -3 and come before 1 copy at -1. LimitLevel stays as it is, so low levels
    // lead.
    auto keyOf = [](const T& item) {
        return std::tuple(!item.IsUsed, -int64_t(item.InvenCount()), !item.IsBuyable, item.LimitLevel,
                          -int64_t(item.ID));
    };
    std::vector<std::pair<decltype(keyOf(std::declval<T>())), T*>> found;
    for (const auto& [id, item] : table) {
        bool isOwned = inventory && inventory->GetItemCount(kind, item->ID) > 0;
        if (item->Type == type && (isOwned || item->Condition != ITEM_CONDITION::SOLDOUT))
            found.emplace_back(keyOf(*item), item.get());
    }
    // Comparing whole pairs would fall back on the pointers where keys tie; by keys alone, such
    // items keep the table's order.
    std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    std::vector<T*> items;
    for (const auto& [key, item] : found) items.push_back(item);
    return items;
}

template <class T>
void AddGroup(std::vector<ItemInfo*>& items, const OrderedMap<int, std::shared_ptr<T>>& table, int group) {
    for (const auto& [id, item] : table)
        if (item->ItemGroup == group) items.push_back(item.get());
}

bool IsStage(const PetInfo& pet, int accId) {
    std::array<int, 4> stages = pet.Stages();
    return std::ranges::find(stages, accId) != stages.end();
}

}  // namespace

std::vector<CoupleInfo*> ItemTable::GetCoupleItemList(COUPLE_TYPE type) const {
    auto couple = CoupleManager::Inst() ? CoupleManager::Inst()->GetCoupleData() : nullptr;
    // Without a couple both values are 0, so no item with a nonzero id is marked used, and just
    // those with a limit of 0 or less can be bought.
    int usedId = couple ? int(couple->GetCoupleItemID(type)) : 0;
    uint32_t coupleLevel = couple ? couple->CoupleLevel : 0;
    // The flags are written into the shared table entries and must be set before the sort, which
    // reads them. Items of other types keep their old flags. At couple level 5 a limit of 5 is
    // buyable and 6 is not.
    for (const auto& [id, item] : BinaryDataReader::dicCoupleItemTable) {
        if (item->Type != type) continue;
        item->IsUsed = item->ID == usedId;
        item->IsBuyable = int64_t(coupleLevel) >= item->LimitLevel;
    }
    return SortedCoupleItems(BinaryDataReader::dicCoupleItemTable, type, TABLE_TYPE::COUPLE);
}

std::vector<ProfileItemInfo*> ItemTable::GetProfileItemList(COUPLE_TYPE type) const {
    // IsUsed and IsBuyable aren't refreshed here, unlike for couple items; the sort takes them as
    // they stand in the table.
    return SortedCoupleItems(BinaryDataReader::dicProfileItemInfo, type, TABLE_TYPE::PROFILEITEM);
}

std::vector<FamProfileItemInfo*> ItemTable::GetFamProfileItemList(COUPLE_TYPE type) const {
    return SortedCoupleItems(BinaryDataReader::dicFamProfileItemInfo, type, TABLE_TYPE::FAMPROFILEITEM);
}

int ItemTable::GetGroupID(TABLE_TYPE type, int id) const {
    // A missing item and a type without groups both give 0.
    auto groupOf = [](const auto* item) { return item ? item->ItemGroup : 0; };
    switch (type) {
        case TABLE_TYPE::PARTS:
            return groupOf(GetPartsItem(id));
        case TABLE_TYPE::ACCESSORY:
            return groupOf(GetAccItem(id));
        case TABLE_TYPE::SET:
            return groupOf(GetSetItem(id));
        case TABLE_TYPE::MATERIAL:
            return groupOf(GetMaterialInfo(id));
        default:
            return 0;
    }
}

std::vector<ItemInfo*> ItemTable::GetGroupItem(TABLE_TYPE type, int group) const {
    std::vector<ItemInfo*> items;
    switch (type) {
        case TABLE_TYPE::PARTS:
            AddGroup(items, BinaryDataReader::dicPartsInfo, group);
            break;
        case TABLE_TYPE::ACCESSORY:
            AddGroup(items, BinaryDataReader::dicAccInfos, group);
            break;
        case TABLE_TYPE::SET:
            AddGroup(items, BinaryDataReader::dicSetInfos, group);
            break;
        case TABLE_TYPE::MATERIAL:
            AddGroup(items, BinaryDataReader::dicMaterialTable, group);
            break;
        default:
            break;
    }
    return items;
}

bool ItemTable::IsHanveGroupItem(TABLE_TYPE type, int id) const {
    if (type != TABLE_TYPE::PARTS && type != TABLE_TYPE::ACCESSORY && type != TABLE_TYPE::SET) return false;
    Ref<InventoryTable> inventory = ItemManager::Inventory();
    if (!inventory) return false;
    std::vector<ItemInfo*> group = GetGroupItem(type, GetGroupID(type, id));
    // One owned member of the group is enough, the asked item itself included.
    return std::ranges::any_of(group,
                               [&](const ItemInfo* item) { return inventory->GetItemCount(type, item->ID) > 0; });
}

std::vector<AccessoryInfo*> ItemTable::GetSameAccItem(int id) const {
    std::vector<AccessoryInfo*> items;
    // The asked accessory is in the result too, as its AniFilename matches itself. An unknown id
    // gives an empty list.
    if (const AccessoryInfo* accessory = GetAccItem(id))
        for (const auto& [otherId, other] : BinaryDataReader::dicAccInfos)
            if (other->AniFilename == accessory->AniFilename) items.push_back(other.get());
    return items;
}

AccessoryInfo* ItemTable::GetAccItem_Slot(int slot) const {
    Ref<InventoryTable> inventory = ItemManager::Inventory();
    return inventory ? GetAccItem(inventory->GetID(TABLE_TYPE::ACCESSORY, slot)) : nullptr;
}

std::shared_ptr<Paperdraw> ItemTable::GetPaperDrawGeneral(int id) const {
    for (const auto& board : BinaryDataReader::listpaperdraw)
        if (board->draw_point_eventItem == id) return board;
    return nullptr;
}

std::vector<std::shared_ptr<Reward_Attendance>> ItemTable::GetRewardAttendanceListData(int itemId) const {
    std::vector<std::shared_ptr<Reward_Attendance>> rows;
    for (const auto& [id, row] : BinaryDataReader::dicRewardAttendce)
        if (row->itemId == itemId) rows.push_back(row);
    return rows;
}

std::vector<std::shared_ptr<Reward_Attendance>> ItemTable::GetRewardAttendanceData(int itemId) const {
    // Same rows as GetRewardAttendanceListData; an empty result is logged as an error but still
    // returned.
    auto rows = GetRewardAttendanceListData(itemId);
    if (rows.empty()) Log::Error("Is Not Index");
    return rows;
}

std::shared_ptr<UserInfo> ItemTable::GetSpecialChar(int id) const {
    auto row = BinaryDataReader::dicSpecialChar.get(id);
    if (!row) return nullptr;
    // Built anew from the row at each call, so two callers don't share one UserInfo.
    auto user = std::make_shared<UserInfo>();
    user->Level = row->Level;
    user->SpeechBalloonID = row->SpeechBalloonID;
    user->Figure() = row->Figure;
    user->Hair() = row->Hair;
    user->Pants() = row->Pants;
    user->Shoes() = row->Shoes;
    user->Tunic() = row->Tunic;
    user->Face() = row->Face;
    user->Set() = row->Set;
    user->m_nickName = row->NickName;
    // Accessories come as text; an entry that isn't a number is skipped and the others still
    // count.
    for (const std::string& accessory : row->AccesoryID)
        if (auto accessoryId = Culture::ParseInt(accessory)) user->AccesoryID(*accessoryId);
    return user;
}

ItemTable::ItemList ItemTable::GeneralInEmotionExcluding(GENDER gender, const ItemList& items, bool emotions) const {
    ItemList kept;
    // True for `emotions` keeps what IsGeneralInEmotionItem accepts, false keeps the rest; the
    // order stays.
    for (const auto& item : items)
        if (IsGeneralInEmotionItem(*item) == emotions) kept.push_back(item);
    return kept;
}

std::shared_ptr<RareInfo> ItemTable::GetRareInfo(FIGURE figure) const {
    return BinaryDataReader::dicRareID.get(figure);
}

const OrderedMap<uint32_t, std::shared_ptr<QuestBookQuest>>* ItemTable::GetQuestBookQuest(uint32_t questBookUID) const {
    // The pointer leads into the table itself, so it holds only while that entry stays there.
    auto found = BinaryDataReader::dicQuestBookQuestTable.find(questBookUID);
    return found == BinaryDataReader::dicQuestBookQuestTable.end() ? nullptr : &found->second;
}

ItemTable::ItemList ItemTable::GetQuestBook(const ItemList& items, bool isQuestBook) const {
    ItemList books;
    for (const auto& item : items) {
        const QuestBookInfo* info = GetQuestBookInfo(item->ID);
        // With isQuestBook true the maps are dropped, with false only maps are kept. Items without
        // a quest book entry are dropped in both cases.
        if (info && info->IsMap() != isQuestBook) books.push_back(item);
    }
    return books;
}

// ---- Pets

std::shared_ptr<PetInfo> ItemTable::GetPetInfo(int accId) const {
    // 0 marks an empty stage, so without this check it would match the first pet that has one.
    if (accId == 0) return nullptr;
    for (const auto& pet : BinaryDataReader::listPetInfo)
        if (IsStage(*pet, accId)) return pet;
    return nullptr;
}

std::vector<int> ItemTable::GetPetIds(int accId) const {
    std::vector<int> ids;
    // Any stage's id leads to the whole line: with stages 11, 12, 13 and 0, asking for 12 gives
    // 11, 12 and 13.
    if (auto pet = GetPetInfo(accId))
        for (int stage : pet->Stages())
            if (stage != 0) ids.push_back(stage);
    return ids;
}

std::shared_ptr<PetLevel> ItemTable::PetMaxLevel() const {
    // Takes the last row as the highest, so the list must be in rising order.
    return BinaryDataReader::listPetLevel.empty() ? nullptr : BinaryDataReader::listPetLevel.back();
}

std::shared_ptr<PetLevel> ItemTable::PetLvel(int level) const {
    for (const auto& row : BinaryDataReader::listPetLevel)
        if (row->Level == level) return row;
    // Every level that has no row lands here, one below the first included; null comes only from
    // an empty list.
    return PetMaxLevel();
}

std::shared_ptr<PetLevel> ItemTable::PetLevelExp(int exp) const {
    std::shared_ptr<PetLevel> reached;
    for (const auto& row : BinaryDataReader::listPetLevel) {
        // Rows must rise by pet_exp, as the first one out of reach ends the search. With rows at
        // 0, 100 and 250, 120 gives the row at 100, and 250 the last. Less than the first row
        // needs gives null.
        if (row->pet_exp > exp) break;
        reached = row;
    }
    return reached;
}
