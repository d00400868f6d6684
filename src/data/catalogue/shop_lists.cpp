// Sorts the catalogue into the lists that the shops show, and follows the server's hot items, sales and limits.
#include "avatar/model/figure_char.h"
#include "core/rules/custom_function_scenes.h"
#include "core/rules/custom_function_texts.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_table.h"
#include "data/tables/binary_data_reader.h"
#include "platform/scene/log.h"
#include "room/room_records.h"
#include "social/social_records.h"

namespace {

using Entry = std::shared_ptr<ItemTableClass>;
using ListOf = ItemTable::ItemList ItemTable::Lists::*;

Entry MakeEntry(TABLE_TYPE type, int id) {
    return std::make_shared<ItemTableClass>(type, id);
}

// What is for neither gender alone is for both.
void AddByGender(ItemTable::Lists& male, ItemTable::Lists& female, GENDER gender, ListOf list, const Entry& entry) {
    // NONE passes this test and the next, so one shared entry lands in both lists. A gender value
    // outside the three known ones would do the same, which is why AddItemList filters first.
    if (gender != GENDER::FEMALE) (male.*list).push_back(entry);
    if (gender != GENDER::MALE) (female.*list).push_back(entry);
}

}  // namespace

// Limits have to be marked before anything is sorted, since the later steps ask IsLimitedItem,
// which reads the LimitedCount set there. The lists are only appended to here, so a second run
// would list items twice.
void ItemTable::Categorize() {
    MarkLimitedItems();
    AddParts();
    AddAccessories();
    AddSets();
    AddGeneralItems();
    for (const auto& [id, item] : BinaryDataReader::dicBluePrintTable)
        if (!IsLimitedItem(*item)) BlueprintItem.push_back(MakeEntry(TABLE_TYPE::BLUEPRINT, item->ID));
    for (const auto& [id, item] : BinaryDataReader::dicMaterialTable)
        if (!IsLimitedItem(*item)) MaterialItem.push_back(MakeEntry(TABLE_TYPE::MATERIAL, item->ID));
    for (const auto& [id, item] : BinaryDataReader::dicQuestBookTable)
        if (!IsLimitedItem(*item)) QuestBookItem.push_back(MakeEntry(TABLE_TYPE::QUEST_BOOK, item->ID));
    // Fam rows are not tested for limits, so a limited item that has such a row stands in the fam
    // lists too.
    for (const auto& [id, row] : BinaryDataReader::dicFamItemTable) AddFamItem(row);
    if (CustomFunction::IsTestServer()) TestItemList = BinaryDataReader::listTestItemList;
}

// Copies the type and count of each limit onto the catalogue record, where IsLimitedItem and
// UpdateLimitedItem read them. If two rows name the same item, the later one wins.
void ItemTable::MarkLimitedItems() {
    for (const auto& row : BinaryDataReader::listLimitedItemInfo) {
        switch (row->TableType) {
            case TABLE_TYPE::PARTS:
            case TABLE_TYPE::ACCESSORY:
            case TABLE_TYPE::GENERAL:
            case TABLE_TYPE::SET:
            case TABLE_TYPE::MATERIAL:
            case TABLE_TYPE::BLUEPRINT:
                break;
            default:
                // Inside the switch, continue still belongs to the loop, so a row of another table
                // type is dropped before the lookup.
                continue;
        }
        if (ItemInfo* item = GetItemInfo(eItemType(row->TableType), int(row->UID))) {
            item->LimitedItemType = row->LimitedType;
            item->LimitedCount = row->LimitedCount;
        }
    }
}

// A limited item stands in the limited lists only.
bool ItemTable::IsLimitedItem(const ItemInfo& item) {
    // A count of 0 means that the item has no limit. Beyond that the function is more than a
    // question: it also files the item, so it must be asked once per item while sorting, or the
    // item is listed twice. For a NONE item it makes a separate entry for each gender, where
    // AddByGender would share one.
    if (item.LimitedCount == 0) return false;
    if (item.Gender == GENDER::MALE || item.Gender == GENDER::NONE)
        Male.LimitedItem.push_back(MakeEntry(item.TableType, item.ID));
    if (item.Gender == GENDER::FEMALE || item.Gender == GENDER::NONE)
        Female.LimitedItem.push_back(MakeEntry(item.TableType, item.ID));
    return true;
}

void ItemTable::AddItemList(GENDER gender, ITEM_CONDITION condition, const Entry& entry) {
    // AddByGender takes any value other than MALE or FEMALE as both, so unknown genders have to be
    // stopped here.
    if (gender != GENDER::MALE && gender != GENDER::FEMALE && gender != GENDER::NONE) return;
    AddByGender(Male, Female, gender, &Lists::AllItem, entry);
    // Items marked hot in the tables are kept apart from HotItem, because SetHotItemList empties
    // HotItem and appends these again after the ranked ones.
    if (condition == ITEM_CONDITION::HOT) AddByGender(Male, Female, gender, &Lists::TableHotItem, entry);
    if (condition == ITEM_CONDITION::NEW) AddByGender(Male, Female, gender, &Lists::NewItem, entry);
}

// Files each part in the list of its type, or, if it is BASIC, uses it to fill the default look of
// its figure. BASIC parts still reach AllItem through AddItemList.
void ItemTable::AddParts() {
    struct Part {
        PARTS_TYPE type;
        ListOf list;
        // The field of the default look that holds the id of the part worn in this place.
        int FigureChar::* worn;
    };
    static constexpr Part parts[] = {
        {PARTS_TYPE::PART_FACE, &Lists::FaceItem, &FigureChar::m_Face},
        {PARTS_TYPE::PART_HAIR, &Lists::HairItem, &FigureChar::m_Hair},
        {PARTS_TYPE::PART_TUNIC, &Lists::TunicItem, &FigureChar::m_Tunic},
        {PARTS_TYPE::PART_PANTS, &Lists::PantsItem, &FigureChar::m_Pants},
        {PARTS_TYPE::PART_SHOES, &Lists::ShoesItem, &FigureChar::m_Shoes},
    };
    for (const auto& [id, item] : BinaryDataReader::dicPartsInfo) {
        if (IsLimitedItem(*item)) continue;
        Entry entry = MakeEntry(item->TableType, item->ID);
        AddItemList(item->Gender, item->Condition, entry);
        for (const Part& part : parts) {
            if (part.type != item->Type) continue;
            // A BASIC part stays out of the list of its type. A field at -1 is still unset, so the
            // first BASIC part met for a figure wins: with two hairs for one figure, the first
            // sets m_Hair and the second finds an id there and changes nothing. A figure without a
            // default look is passed over.
            if (item->Condition != ITEM_CONDITION::BASIC) {
                AddByGender(Male, Female, item->Gender, part.list, entry);
            } else if (auto look = m_Default.get(item->Figure); look && (*look).*part.worn == -1) {
                (*look).*part.worn = item->ID;
            }
        }
    }
}

void ItemTable::AddAccessories() {
    for (const auto& [id, item] : BinaryDataReader::dicAccInfos) {
        if (IsLimitedItem(*item)) continue;
        Entry entry = MakeEntry(item->TableType, item->ID);
        AddItemList(item->Gender, item->Condition, entry);
        bool isForOne = item->Gender == GENDER::MALE || item->Gender == GENDER::FEMALE;
        // For an item that is not for one gender this would name Female, so own may be used only
        // after isForOne has been checked.
        Lists& own = item->Gender == GENDER::MALE ? Male : Female;
        // The premium flag picks the list only where the switch does not: a premium balloon still
        // goes to BalloonItem, and a DUALRIDING accessory goes to PremiumItem even without the
        // flag.
        ListOf list = item->Premium != 0 ? &Lists::PremiumItem : &Lists::AccItem;
        switch (item->Type) {
            case ACCESSORY_TYPE::BALLOON:
                list = &Lists::BalloonItem;
                break;
            case ACCESSORY_TYPE::DUALRIDING:
                list = &Lists::PremiumItem;
                break;
            case ACCESSORY_TYPE::EFFECT:
                list = &Lists::EffectItem;
                break;
            case ACCESSORY_TYPE::BROOCH:
                list = &Lists::BroochItem;
                break;
            case ACCESSORY_TYPE::SKIN:
                // A skin that is not for one gender leaves the switch here and is filed below in
                // the list chosen by the premium flag. One for a single gender goes to SkinItem
                // and skips that step.
                if (!isForOne) break;
                own.SkinItem.push_back(MakeEntry(TABLE_TYPE::ACCESSORY, item->ID));
                continue;
            case ACCESSORY_TYPE::Table:
            case ACCESSORY_TYPE::TeamTable:
                // As with skins, a table for both genders falls through to the ordinary accessory
                // lists instead of QuizTableItem.
                if (!isForOne) break;
                own.AllItem.push_back(MakeEntry(TABLE_TYPE::ACCESSORY, item->ID));
                own.QuizTableItem.push_back(MakeEntry(TABLE_TYPE::ACCESSORY, item->ID));
                continue;
            default:
                break;
        }
        AddByGender(Male, Female, item->Gender, list, entry);
    }
}

void ItemTable::AddSets() {
    for (const auto& [id, item] : BinaryDataReader::dicSetInfos) {
        if (IsLimitedItem(*item)) continue;
        Entry entry = MakeEntry(item->TableType, item->ID);
        AddItemList(item->Gender, item->Condition, entry);
        AddByGender(Male, Female, item->Gender, &Lists::SetItem, entry);
    }
}

void ItemTable::AddGeneralItems() {
    // The item ids that emotions refer to are gathered first, so that each general item below
    // needs one lookup instead of a walk through the emotion table. A ServerSendSN of 0 refers to
    // no item.
    std::unordered_set<int> emotes;
    for (const auto& [id, emote] : BinaryDataReader::dicEmotionTable)
        if (emote->ServerSendSN != 0) emotes.insert(emote->ServerSendSN);

    for (const auto& [id, item] : BinaryDataReader::dicGeneralInfos) {
        if (IsLimitedItem(*item)) continue;
        Entry entry = MakeEntry(item->TableType, item->ID);
        // Premium general items go to both genders whatever their own Gender says. They skip
        // AddItemList, so they are in neither AllItem nor GeneralItem, and their NEW and HOT marks
        // have to be handled here.
        if (item->GeneralItemType == "Premium") {
            AddByGender(Male, Female, GENDER::NONE, &Lists::PremiumItem, entry);
            if (item->Condition == ITEM_CONDITION::NEW) AddByGender(Male, Female, GENDER::NONE, &Lists::NewItem, entry);
            if (item->Condition == ITEM_CONDITION::HOT)
                AddByGender(Male, Female, GENDER::NONE, &Lists::TableHotItem, entry);
            continue;
        }
        AddItemList(item->Gender, item->Condition, entry);
        AddByGender(Male, Female, item->Gender, &Lists::GeneralItem, entry);
        // The map keeps a raw pointer to the record, so it is valid only while dicGeneralInfos
        // holds that record.
        if (item->FileName.find("Bone") != std::string::npos)
            m_FigureItem.emplace(GetFigure(item->FileName), item.get());
        // The list and the id set must be filled together, so that both name the same emotes.
        if (emotes.contains(item->ID)) {
            EmotionItem.push_back(entry);
            m_emotionIds.insert(item->ID);
        }
    }
}

// Files one row of the fam shop. The entry is built from the row, while gender, condition and kind
// come from the catalogue item it points to. A row whose item is unknown is dropped.
void ItemTable::AddFamItem(const std::shared_ptr<FamItemInfo>& row) {
    ItemInfo* item = GetItemInfo(eItemType(row->TableType), row->SubID);
    if (!item) return;
    // The link back to the row is set before any of the returns below, so the item has it even
    // when the row ends up in no list.
    item->FameInfoID = row->ID;
    auto entry = std::make_shared<ItemTableClass>(row);
    // Stays null for a part without a list of its own here, such as a face, which is then found
    // only in AllItem and, by its condition, in the hot or new list.
    ListOf type = nullptr;
    // Only accessories and general items can set this. A NONE accessory therefore goes to both fam
    // shops, while a NONE set resolves to FEMALE.
    bool isForBoth = false;
    switch (row->TableType) {
        case TABLE_TYPE::MATERIAL:
            FamMaterialItem.push_back(entry);
            return;
        case TABLE_TYPE::BLUEPRINT:
            FamBlueprintItem.push_back(entry);
            return;
        case TABLE_TYPE::SET:
            type = &Lists::SetItem;
            break;
        case TABLE_TYPE::PARTS:
            // The casts in this switch rely on GetItemInfo returning a record of the kind that the
            // row's table type names.
            switch (static_cast<PartsInfo*>(item)->Type) {
                case PARTS_TYPE::PART_HAIR:
                    type = &Lists::HairItem;
                    break;
                case PARTS_TYPE::PART_TUNIC:
                    type = &Lists::TunicItem;
                    break;
                case PARTS_TYPE::PART_PANTS:
                    type = &Lists::PantsItem;
                    break;
                case PARTS_TYPE::PART_SHOES:
                    type = &Lists::ShoesItem;
                    break;
                default:
                    break;
            }
            break;
        case TABLE_TYPE::ACCESSORY:
            switch (static_cast<AccessoryInfo*>(item)->Type) {
                case ACCESSORY_TYPE::BROOCH:
                    type = &Lists::BroochItem;
                    break;
                case ACCESSORY_TYPE::EFFECT:
                    type = &Lists::EffectItem;
                    break;
                case ACCESSORY_TYPE::BALLOON:
                    type = &Lists::BalloonItem;
                    break;
                default:
                    type = &Lists::AccItem;
                    break;
            }
            if (item->Gender != GENDER::MALE && item->Gender != GENDER::FEMALE && item->Gender != GENDER::NONE) return;
            isForBoth = item->Gender == GENDER::NONE;
            break;
        case TABLE_TYPE::GENERAL:
            type = &Lists::GeneralItem;
            isForBoth = item->Gender != GENDER::MALE && item->Gender != GENDER::FEMALE;
            // An attendance reward is sold with the fam's profile instead.
            if (isForBoth && FindFamAttandanceData(item->ID)) {
                // Such a reward is listed in AllItem for both genders and then returns, so it
                // reaches neither GeneralItem nor the hot and new lists.
                AddByGender(FamMale, FamFemale, GENDER::NONE, &Lists::AllItem, entry);
                BinaryDataReader::dicFamProfileItemInfo.emplace(item->ID, GetFamAttendanceData(item->ID));
                return;
            }
            break;
        default:
            return;
    }
    // Parts and sets for everyone stand in the female shop only.
    GENDER gender = isForBoth ? GENDER::NONE : item->Gender == GENDER::MALE ? GENDER::MALE : GENDER::FEMALE;
    AddByGender(FamMale, FamFemale, gender, &Lists::AllItem, entry);
    if (type) AddByGender(FamMale, FamFemale, gender, type, entry);
    // Fam hot items go straight into HotItem, as SetHotItemList rebuilds the lists of Male and
    // Female alone.
    if (item->Condition == ITEM_CONDITION::HOT) AddByGender(FamMale, FamFemale, gender, &Lists::HotItem, entry);
    if (item->Condition == ITEM_CONDITION::NEW) AddByGender(FamMale, FamFemale, gender, &Lists::NewItem, entry);
}

bool ItemTable::FindFamAttandanceData(int itemId) const {
    for (const auto& [id, row] : BinaryDataReader::dicRewardAttendce)
        if (row->itemId == itemId) return true;
    return false;
}

// Builds a fam profile record from a general item by copying field by field, or returns null if
// the id is unknown. It is a snapshot: later changes to the item's own values do not reach it, and
// a field not named here keeps its default.
std::shared_ptr<FamProfileItemInfo> ItemTable::GetFamAttendanceData(int id) const {
    const GeneralInfo* item = GetGeneralItem(id);
    if (!item) return nullptr;
    auto reward = std::make_shared<FamProfileItemInfo>();
    reward->SetAssetName(item->AssetName());
    reward->SetVersion(item->Version());
    reward->SetPath(item->Path());
    reward->ID = item->ID;
    reward->ItemName = item->ItemName;
    reward->FileName = item->FileName;
    reward->TotalLimit = item->TotalLimit;
    reward->Description = item->Description;
    reward->Gender = item->Gender;
    reward->Figure = item->Figure;
    reward->IsSellEnable = item->IsSellEnable;
    reward->Condition = item->Condition;
    reward->PriceType = item->PriceType;
    reward->PriceDay = item->PriceDay;
    reward->PriceWeek = item->PriceWeek;
    reward->PriceMonth = item->PriceMonth;
    reward->PriceIndefinite = item->PriceIndefinite;
    reward->PriceFixed = item->PriceFixed;
    reward->BuyDate = item->BuyDate;
    reward->EventState = item->EventState;
    reward->ItemGroup = item->ItemGroup;
    reward->Bonus_Exp = item->Bonus_Exp;
    reward->Bonus_Beat = item->Bonus_Beat;
    reward->Bonus_Fam = item->Bonus_Fam;
    reward->Bonus_Couple = item->Bonus_Couple;
    reward->IconABInfo = item->IconABInfo;
    reward->Type = COUPLE_TYPE::Attendance;
    return reward;
}

// Replaces the server's ranking. Old points are wiped first, then points are dealt in falling
// order, and last the hot lists are rebuilt with ranked items before those marked in the tables.
void ItemTable::SetHotItemList(const OrderedMap<uint32_t, std::vector<int>>& ranking, int itemTotalCount) {
    for (Lists* lists : {&Male, &Female}) {
        for (const Entry& entry : lists->TableHotItem)
            if (ItemInfo* item = GetItemInfo(entry->TableType, entry->ID)) item->HottestPoint = 0;
        lists->HotItem.clear();
    }
    // Ranked items are remembered by type and id because the hot lists cannot name them all: a
    // ranked NONE item gets points but no entry, and would otherwise keep its old points.
    for (const auto& [type, id] : m_ranked)
        if (ItemInfo* item = GetItemInfo(type, id)) item->HottestPoint = 0;
    m_ranked.clear();

    // Points start one above the total, so with a total of 3 the items get 4, 3 and 2. The last
    // still stands above the 0 of unranked items, as long as the ranking holds no more items than
    // the total.
    int point = itemTotalCount + 1;
    for (const auto& [type, ids] : ranking) {
        for (int id : ids) {
            ItemInfo* item = GetItemInfo(TABLE_TYPE(type), id);
            // An unknown id uses up no point, so the items after it close the gap.
            if (!item) continue;
            item->HottestPoint = point--;
            m_ranked.emplace_back(TABLE_TYPE(type), id);
            if (item->Gender == GENDER::FEMALE) Female.HotItem.push_back(MakeEntry(TABLE_TYPE(type), id));
            if (item->Gender == GENDER::MALE) Male.HotItem.push_back(MakeEntry(TABLE_TYPE(type), id));
        }
    }
    for (Lists* lists : {&Female, &Male})
        lists->HotItem.insert(lists->HotItem.end(), lists->TableHotItem.begin(), lists->TableHotItem.end());
}

void ItemTable::UpdateLimitedItem(uint32_t uid, uint32_t day, uint32_t buy) {
    constexpr uint32_t idsOfAType = 10'000'000;
    // The uid packs table type and item id into one number: 20000123 splits into type 2 and id
    // 123.
    ItemInfo* item = GetItemInfo(TABLE_TYPE(uid / idsOfAType), int(uid % idsOfAType));
    // A type 2 limit counts for each day, so a count from a past day is ignored and the stored one
    // stays. Other limit types take the count whatever its day.
    if (!item || (item->LimitedItemType == 2 && CustomFunction::IsPastTime(day))) return;
    item->BuyingCount = buy;
    item->BuyedDay = day;
}

void ItemTable::SetSaleItem(Sale sale) {
    m_sale = sale;
    // The year is taken from the clock when the sale is set and is not refreshed, so GetSaleRate
    // measures an item's age against that year for as long as this sale is kept.
    m_sale.thisYear = TimeManager::GetDateTime().Year();
}

bool ItemTable::ExistSaleItem() const {
    DateTime now = TimeManager::GetDateTime();
    // The start is exclusive and the end inclusive: at exactly startTime the sale is not yet on,
    // at exactly endTime it still is. A sale with no kind switched on counts as none.
    return m_sale.onSale && m_sale.startTime < now && m_sale.endTime >= now &&
           std::ranges::any_of(Sale::KINDS, [this](const Sale::Kind& kind) { return m_sale.*kind.second; });
}

// Ties each filter to its switch. Both ExistSaleItem and Includes walk this table, so a new kind
// of sale needs a row here and a larger array size.
const std::array<ItemTable::Sale::Kind, 7> ItemTable::Sale::KINDS{{{FILTER_TYPE::HAIR, &Sale::OnSaleHair},
                                                                   {FILTER_TYPE::FACE, &Sale::OnSaleFace},
                                                                   {FILTER_TYPE::TUNIC, &Sale::OnSaleTunic},
                                                                   {FILTER_TYPE::PANTS, &Sale::OnSalePants},
                                                                   {FILTER_TYPE::SHOES, &Sale::OnSaleShoes},
                                                                   {FILTER_TYPE::ACCESSORY, &Sale::OnSaleAcc},
                                                                   {FILTER_TYPE::SET, &Sale::OnSaleSet}}};

bool ItemTable::Sale::Includes(FILTER_TYPE kind) const {
    // A filter without a row in KINDS gives false.
    return std::ranges::any_of(KINDS, [&](const Kind& one) { return one.first == kind && this->*one.second; });
}

bool ItemTable::Sale::Covers(const EquipInfo& item) const {
    using enum FILTER_TYPE;
    if (item.TableType == TABLE_TYPE::SET) return OnSaleSet;
    if (item.TableType == TABLE_TYPE::ACCESSORY) {
        const auto& accessory = static_cast<const AccessoryInfo&>(item);
        return OnSaleAcc && accessory.Type != ACCESSORY_TYPE::DUALRIDING && !accessory.Premium;
    }
    // What is neither a set nor an accessory is cast to a part, so callers may pass only those
    // three kinds. The array order must match the indices of BodyPartIndex. A part without an
    // index is covered whichever part switches are on.
    auto part = BodyPartIndex(static_cast<const PartsInfo&>(item).Type);
    return !part || Includes(std::array{FACE, HAIR, TUNIC, PANTS, SHOES}[*part]);
}

// Returns the discount rate of an item, 0 for none. Only items sold for cash with a buy date of D
// or All can have one.
int ItemTable::GetSaleRate(const ItemInfo& item) const {
    if (!ExistSaleItem() || !item.IsSaleEnable) return 0;
    if ((item.BuyDate != BUY_DATE::D && item.BuyDate != BUY_DATE::All) || item.PriceType != PRICE_TYPE::CASH) return 0;
    if (item.Condition == ITEM_CONDITION::BASIC || item.Condition == ITEM_CONDITION::SOLDOUT) return 0;

    using enum TABLE_TYPE;
    bool isClothing = item.TableType == PARTS || item.TableType == ACCESSORY || item.TableType == SET;
    // Other items have no kind or release month to check, so they get this year's rate whenever a
    // sale is on.
    if (!isClothing) return m_sale.thisYearSaleRate;
    const EquipInfo* release = GetEquipInfo(item.TableType, item.ID);
    // The month is checked before it is used as an index, where month 1 reads place 0 and month 12
    // place 11.
    if (!release || !m_sale.Covers(*release) || release->Month < 1 || release->Month > 12) return 0;
    if (!m_sale.OnSaleMonth[release->Month - 1]) return 0;

    // Subtracting in 64 bits lets a release year after the sale's year come out negative: 2024
    // less 2025 gives -1, which is logged and earns no discount.
    int years = int(m_sale.thisYear - int64_t(release->Year));
    if (years < 0) {
        Log::Error("m_ThisYear:{0}, diffYear:{1}", m_sale.thisYear, years);
        return 0;
    }
    const uint8_t rates[] = {m_sale.thisYearSaleRate, m_sale.oneYearSaleRate, m_sale.twoYearsSaleRate,
                             m_sale.threeYearsSaleRate};
    // Everything three or more years old shares the last rate: an item seven years old reads
    // rates[3].
    return rates[std::min(years, 3)];
}
