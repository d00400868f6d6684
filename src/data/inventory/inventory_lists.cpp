// Cuts the inventory into the lists of the closet, the shops and the warehouse screen.
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "room/emotes/emotion_manager.h"

using ItemList = InventoryTable::ItemList;

namespace {

// Dereferenced without a null check, so the catalogue has to exist before a list is asked for.
ItemTable& Catalogue() {
    return *ItemManager::Item();
}

// An id that the catalogue lacks becomes NONE. Tests for one certain type then fail for it, while
// GetDyeingAccItem, which names the types it leaves out, lets it through.
ACCESSORY_TYPE AccessoryTypeOf(const ItemTableClass& item) {
    const AccessoryInfo* info = Catalogue().GetAccItem(item.ID);
    return info ? info->Type : ACCESSORY_TYPE::NONE;
}

// Either mark is enough: a type that belongs to the premium tab, or the Premium value of the
// accessory's own record.
bool IsPremiumAccessory(const ItemTableClass& item) {
    const AccessoryInfo* info = Catalogue().GetAccItem(item.ID);
    return info && (CustomFunction::IsPremiumItemTap(info->Type) || info->Premium != 0);
}

bool IsPremiumGeneral(const ItemTableClass& item) {
    const GeneralInfo* info = Catalogue().GetGeneralItem(item.ID);
    return info && info->GeneralItemType == "Premium";
}

// Without an emotion manager no emotion counts as special, so GetSpecialEmotionItem then drops all
// emotions.
bool IsSpecialEmotion(const ItemTableClass& item) {
    return EmotionManager::Inst() && EmotionManager::Inst()->IsSpecialEmotionItem(item.ID);
}

bool IsEmotion(const ItemTableClass& item) {
    return Catalogue().IsGeneralInEmotionItem(item);
}

// Two values of Expiration mean that a copy doesn't run out. A copy with any other text, an empty
// one too unless it equals one of the two, is treated as temporary.
bool IsForever(const ItemTableClass& item) {
    return item.Expiration == ItemTableClass::Unlimited || item.Expiration == ItemTableClass::Default;
}

void Append(ItemList& to, const ItemList& from) {
    to.insert(to.end(), from.begin(), from.end());
}

// The sort is stable, so copies with the same id keep their order. GetWareHouseItem relies on this
// to show stored entries before owned ones of the same id.
void SortById(ItemList& list) {
    std::stable_sort(list.begin(), list.end(), [](const auto& a, const auto& b) { return a->ID < b->ID; });
}

}  // namespace

// The base of the lists by kind. It uses the store without a null check, so the type must be one
// of Kinds. The result holds the same objects as the store: a change to an entry of the list
// changes the inventory.
template <class Test>
ItemList InventoryTable::Where(TABLE_TYPE type, Test test) const {
    ItemList kept;
    for (const auto& [slot, item] : StoreOf(type)->items)
        if (test(*item)) kept.push_back(item);
    return kept;
}

// The premium test comes first, so the given test never sees a premium item. An item that the
// catalogue lacks isn't premium here and is left to the test.
template <class Test>
ItemList InventoryTable::GeneralWhere(Test test) const {
    return Where(TABLE_TYPE::GENERAL,
                 [&](const ItemTableClass& item) { return !IsPremiumGeneral(item) && test(item); });
}

// The types are captured by reference. That works because Where runs the test before it returns
// and keeps nothing of it.
ItemList InventoryTable::Accessories(std::initializer_list<ACCESSORY_TYPE> types) const {
    return Where(TABLE_TYPE::ACCESSORY, [&](const ItemTableClass& item) {
        return std::ranges::find(types, AccessoryTypeOf(item)) != types.end();
    });
}

ItemList InventoryTable::GetPartsItem(PARTS_TYPE type) const {
    return Where(TABLE_TYPE::PARTS, [&](const ItemTableClass& item) {
        const PartsInfo* part = Catalogue().GetPartsItem(item.ID);
        return part && part->Type == type;
    });
}

// Starts from the catalogue record instead of AccessoryTypeOf because it needs the Premium value
// as well. An accessory without a record is left out.
ItemList InventoryTable::GetAccItem() const {
    return Where(TABLE_TYPE::ACCESSORY, [](const ItemTableClass& item) {
        const AccessoryInfo* info = Catalogue().GetAccItem(item.ID);
        return info && info->Type != ACCESSORY_TYPE::PET && !info->Premium && CustomFunction::IsAccItemTap(info->Type);
    });
}

// Works by exclusion: a new accessory type appears in this list, and through it in
// GetInfiniteItem, unless it is added to the cases below.
ItemList InventoryTable::GetDyeingAccItem() const {
    return Where(TABLE_TYPE::ACCESSORY, [](const ItemTableClass& item) {
        switch (AccessoryTypeOf(item)) {
            case ACCESSORY_TYPE::BALLOON:
            case ACCESSORY_TYPE::RARE_1:
            case ACCESSORY_TYPE::RARE_2:
            case ACCESSORY_TYPE::BROOCH:
            case ACCESSORY_TYPE::Table:
            case ACCESSORY_TYPE::TeamTable:
                return false;
            default:
                return true;
        }
    });
}

ItemList InventoryTable::GetRareItem() const {
    return Where(TABLE_TYPE::ACCESSORY,
                 [](const ItemTableClass& item) { return CustomFunction::IsRareItemTap(AccessoryTypeOf(item)); });
}

ItemList InventoryTable::GetBroochItem(int type) const {
    return Where(TABLE_TYPE::ACCESSORY, [&](const ItemTableClass& item) {
        // A brooch with a FusionCount of 3 is kept for types 1 and 2 but not for 0. Any other
        // type, such as 5, gives an empty list.
        bool isAsked = type == 2 || (type == 0 && item.FusionCount == 0) || (type == 1 && item.FusionCount != 0);
        return isAsked && AccessoryTypeOf(item) == ACCESSORY_TYPE::BROOCH;
    });
}

ItemList InventoryTable::GetGeneralItem() const {
    return GeneralWhere([](const ItemTableClass&) { return true; });
}

ItemList InventoryTable::ExcludeEmotionFormGeneral() const {
    return GeneralWhere([](const ItemTableClass& item) { return !IsEmotion(item); });
}

ItemList InventoryTable::GetEmotionItem() const {
    return GeneralWhere(IsEmotion);
}

// Wider than a list of emotions: it keeps the general items that aren't emotions and adds the
// special emotions. What falls out are the ordinary emotions and, through GeneralWhere, the
// premium items.
ItemList InventoryTable::GetSpecialEmotionItem() const {
    return GeneralWhere([](const ItemTableClass& item) { return !IsEmotion(item) || IsSpecialEmotion(item); });
}

ItemList InventoryTable::GetPremiumItem() const {
    // General items come first and accessories after them. The two groups aren't sorted together.
    ItemList list = Where(TABLE_TYPE::GENERAL, IsPremiumGeneral);
    Append(list, Where(TABLE_TYPE::ACCESSORY, IsPremiumAccessory));
    return list;
}

ItemList InventoryTable::GetJewelItem() const {
    return Where(TABLE_TYPE::MATERIAL, [](const ItemTableClass& item) { return Catalogue().IsJewel(item.ID); });
}

ItemList InventoryTable::GetTradeEnableItem() const {
    ItemList materials = Where(TABLE_TYPE::MATERIAL, [](const ItemTableClass& item) {
        const MaterialInfo* info = Catalogue().GetMaterialInfo(item.ID);
        return info && info->IsTradeEnable;
    });
    ItemList blueprints = Where(TABLE_TYPE::BLUEPRINT, [](const ItemTableClass& item) {
        const BlueprintInfo* info = Catalogue().GetBlueprintInfo(item.ID);
        // Stricter than IsForever: a blueprint whose Expiration is Default can't be traded.
        return info && info->IsTradeEnable && item.Expiration == ItemTableClass::Unlimited;
    });
    // Each kind is sorted on its own before they are joined, so all materials stay ahead of the
    // blueprints. Materials 9 and 4 with blueprints 6 and 2 give 4, 9, 2, 6.
    SortById(materials);
    SortById(blueprints);
    Append(materials, blueprints);
    return materials;
}

// First picks the candidates of the kind, then drops those with another id or an unsuitable
// expiry. Premium general items and the accessory types that GetDyeingAccItem leaves out are gone
// before the id is compared.
ItemList InventoryTable::GetInfiniteItem(TABLE_TYPE type, int id) const {
    ItemList list;
    switch (type) {
        case TABLE_TYPE::PARTS:
        case TABLE_TYPE::SET:
        case TABLE_TYPE::MATERIAL:
        case TABLE_TYPE::BLUEPRINT:
            list = All(type);
            break;
        case TABLE_TYPE::ACCESSORY:
            list = GetDyeingAccItem();
            break;
        case TABLE_TYPE::GENERAL:
            list = GetGeneralItem();
            break;
        default:
            return {};
    }
    bool isStack = type == TABLE_TYPE::GENERAL || type == TABLE_TYPE::MATERIAL;
    std::erase_if(list, [&](const ItemPtr& item) {
        // For a stack any Expiration counts except an empty one and "0", so "5" passes. Copies of
        // the other kinds must have no end, so the same "5" would rule out a part, unless it were
        // one of the two values in IsForever.
        bool isUsable = isStack ? !item->Expiration.empty() && item->Expiration != "0" : IsForever(*item);
        return item->ID != id || !isUsable;
    });
    return list;
}

// Keyed by inventory slot, so two copies of one id both appear. The check of the type also
// guarantees that StoreOf finds a store.
OrderedMap<int, InventoryTable::ItemPtr> InventoryTable::GetBuyableItemList(TABLE_TYPE type) const {
    OrderedMap<int, ItemPtr> list;
    if (type != TABLE_TYPE::PARTS && type != TABLE_TYPE::ACCESSORY && type != TABLE_TYPE::GENERAL &&
        type != TABLE_TYPE::SET)
        return list;
    for (const auto& [slot, item] : StoreOf(type)->items) {
        ITEM_CONDITION condition = item->Condition();
        bool isBought = condition != ITEM_CONDITION::NONE && condition != ITEM_CONDITION::BASIC &&
                        condition != ITEM_CONDITION::SOLDOUT;
        if (isBought) list.emplace(slot, item);
    }
    return list;
}

bool InventoryTable::HaveEmptyFace(FIGURE figure) const {
    for (const ItemPtr& item : GetPartsItem(PARTS_TYPE::PART_FACE)) {
        // The record can't be null here, because GetPartsItem(type) has kept just the parts that
        // the catalogue knows.
        const PartsInfo& face = *Catalogue().GetPartsItem(item->ID);
        // A basic face doesn't count, even if its category is an empty face. The figure must match
        // exactly.
        if (face.Figure == figure && face.Condition != ITEM_CONDITION::BASIC &&
            (face.Category == PARTS_CATEGORY::F_FACE_EMPTY || face.Category == PARTS_CATEGORY::M_FACE_EMPTY))
            return true;
    }
    return false;
}

// Looks in the inventory first and then in the warehouse that is shown. Kinds outside the cases,
// materials among them, are reported as not owned.
bool InventoryTable::CheckPurchase(TABLE_TYPE type, int id) const {
    switch (type) {
        case TABLE_TYPE::PARTS:
        case TABLE_TYPE::ACCESSORY:
        case TABLE_TYPE::GENERAL:
        case TABLE_TYPE::SET:
        case TABLE_TYPE::BLUEPRINT:
            return StoreOf(type)->counts.contains(id) || CheckWareHouse(type, id);
        default:
            return false;
    }
}

int InventoryTable::GetInventoryMax(TABLE_TYPE type) const {
    // Before there is a player, the limits of level 0 apply.
    int level = PlayerInfo::Inst() ? PlayerInfo::Inst()->m_inventoryLevel : 0;
    InveotorySlotTable row = BinaryDataReader::dicInvectorySlotTable.get(level);
    switch (type) {
        case TABLE_TYPE::PARTS:
            return row.Parts;
        case TABLE_TYPE::ACCESSORY:
            return row.Accessory;
        case TABLE_TYPE::SET:
            return row.Set;
        case TABLE_TYPE::GENERAL:
            return row.General;
        case TABLE_TYPE::MATERIAL:
            return row.Material;
        case TABLE_TYPE::BLUEPRINT:
            return row.Blueprint;
        default:
            return 0;
    }
}

// Counts occupied slots, to be compared with GetInventoryMax, and not the size of stacks: 20
// pieces in one slot count as 1. Couple and profile items have a store but no limit, so they give
// 0.
int InventoryTable::GetItemInventoryCount(TABLE_TYPE type) const {
    bool isLimited =
        type != TABLE_TYPE::COUPLE && type != TABLE_TYPE::PROFILEITEM && type != TABLE_TYPE::FAMPROFILEITEM;
    const Store* store = isLimited ? StoreOf(type) : nullptr;
    return store ? int(store->items.size()) : 0;
}

// ---- Warehouses

void InventoryTable::SetWareHouseItem(int wareHouseIndex, std::vector<WareHouseData> list) {
    // The objects of the previous warehouse leave the list here. Lists handed out earlier still
    // hold them, but they no longer match anything in the current one.
    m_WareHouseItem.clear();
    for (const WareHouseData& data : list) {
        auto type = TABLE_TYPE(data.itemType);
        m_WareHouseItem[type].push_back(std::make_shared<ItemTableClass>(type, data.itemIndex, true, data.itemUid));
    }
    // The records are moved away last, after the loop has built the objects from them.
    UpdateWareHouseItem(wareHouseIndex, std::move(list));
}

void InventoryTable::UpdateWareHouseItem(int warehouseIndex, std::vector<WareHouseData> list) {
    // The map may not have been handed over by AddWareHouseItemList yet. If it has, it can be
    // shared with its giver, who then sees the new records too.
    if (!m_dicWareHouseItemData) m_dicWareHouseItemData = std::make_shared<WareHouses>();
    (*m_dicWareHouseItemData)[warehouseIndex] = std::move(list);
}

ItemList InventoryTable::GetWareHouseAllItem() const {
    ItemList all;
    for (const auto& [type, items] : m_WareHouseItem) Append(all, items);
    return all;
}

// Goes through the raw records, since objects exist just for the warehouse that is shown. Each
// matching record adds 1: two in one warehouse and one in another give 3.
int InventoryTable::GetWareHouseCount(TABLE_TYPE type, int id) const {
    int count = 0;
    if (m_dicWareHouseItemData)
        for (const auto& [index, list] : *m_dicWareHouseItemData)
            for (const WareHouseData& data : list) count += data.itemIndex == id && TABLE_TYPE(data.itemType) == type;
    return count;
}

bool InventoryTable::CheckWareHouse(TABLE_TYPE type, int id) const {
    auto items = m_WareHouseItem.find(type);
    return items != m_WareHouseItem.end() &&
           std::ranges::any_of(items->second, [&](const ItemPtr& item) { return item->ID == id; });
}

// Meant for copies from the inventory; GetWareHouseItem doesn't send stored entries through it. In
// general, what runs out stays with the player.
ItemList InventoryTable::WareHouseFillter(const ItemList& list) const {
    ItemList kept;
    for (const ItemPtr& item : list) {
        bool isKept = true;
        switch (item->TableType) {
            case TABLE_TYPE::PARTS:
            case TABLE_TYPE::SET:
            case TABLE_TYPE::BLUEPRINT:
                isKept = IsForever(*item);
                break;
            case TABLE_TYPE::ACCESSORY:
                // A skin stays out even if it never runs out.
                isKept = AccessoryTypeOf(*item) != ACCESSORY_TYPE::SKIN && IsForever(*item);
                break;
            case TABLE_TYPE::GENERAL: {
                const GeneralInfo* info = Catalogue().GetGeneralItem(item->ID);
                // A general item passes in two ways: it is bound to no figure and isn't premium,
                // or it has no end. One that the catalogue lacks can pass just the second way.
                isKept = (info && info->Figure == FIGURE::NONE && !IsPremiumGeneral(*item)) || IsForever(*item);
                break;
            }
            // Other kinds pass here unchanged. Whether a warehouse takes them at all is decided by
            // FilterList.
            default:
                break;
        }
        if (isKept) kept.push_back(item);
    }
    return kept;
}

// The last sieve of a warehouse tab. It drops kinds that can't be stored, items without a
// catalogue record, basic items and owned copies that are being worn.
ItemList InventoryTable::FilterList(const ItemList& list) const {
    ItemList kept;
    for (const ItemPtr& item : list) {
        if (!CustomFunction::IsWareHouseItemType(item->TableType)) continue;
        const ItemInfo* info = Catalogue().GetItemInfo(item->TableType, item->ID);
        if (!info || info->Condition == ITEM_CONDITION::BASIC) continue;
        // Stored entries skip the worn test, which goes by slot number and is meant for copies in
        // the inventory.
        if (item->IsWareHouse || !CheckEquipItem(*item)) kept.push_back(item);
    }
    return kept;
}

// A general item that belongs to no figure can't be worn, so it is answered before the player is
// asked. Without a player nothing is worn.
bool InventoryTable::CheckEquipItem(const ItemTableClass& item) const {
    const ItemInfo* info = Catalogue().GetEquipInfo(item.TableType, item.ID);
    if (!info || (item.TableType == TABLE_TYPE::GENERAL && info->Figure == FIGURE::NONE)) return false;
    return PlayerInfo::Inst() && PlayerInfo::Inst()->CheckEquipped(*info, item.SlotNum);
}

ItemList InventoryTable::GetWareHouseItem(FILTER_TYPE filter) const {
    struct Tab {
        FILTER_TYPE filter;
        TABLE_TYPE type;
        bool (*isStored)(const ItemTableClass&);  // what it takes from the warehouse
        // What the inventory offers for the tab, before WareHouseFillter.
        ItemList (*owned)(const InventoryTable&);
    };
    static constexpr auto all = [](const ItemTableClass&) { return true; };
// Expands to the last three members of a Tab. The lambdas capture nothing, which is what lets them
// become plain function pointers.
#define PART(type)                                                     \
    TABLE_TYPE::PARTS,                                                 \
        [](const ItemTableClass& item) {                               \
            const PartsInfo* part = Catalogue().GetPartsItem(item.ID); \
            return part && part->Type == PARTS_TYPE::type;             \
        },                                                             \
        [](const InventoryTable& inventory) { return inventory.GetPartsItem(PARTS_TYPE::type); }
// The condition is pasted into the lambda and reads its local variable type; the list is a call on
// the inventory, such as GetPetItem().
#define ACCESSORY_OF(condition, list)                    \
    TABLE_TYPE::ACCESSORY,                               \
        [](const ItemTableClass& item) {                 \
            ACCESSORY_TYPE type = AccessoryTypeOf(item); \
            return condition;                            \
        },                                               \
        [](const InventoryTable& inventory) { return inventory.list; }
    using A = ACCESSORY_TYPE;
    // Built once and shared by all inventories, which is possible because the rows hold no state
    // and get the inventory as an argument.
    static const Tab tabs[] = {
        {FILTER_TYPE::FACE, PART(PART_FACE)},
        {FILTER_TYPE::HAIR, PART(PART_HAIR)},
        {FILTER_TYPE::TUNIC, PART(PART_TUNIC)},
        {FILTER_TYPE::PANTS, PART(PART_PANTS)},
        {FILTER_TYPE::SHOES, PART(PART_SHOES)},
        {FILTER_TYPE::SET, TABLE_TYPE::SET, all, [](const InventoryTable& i) { return i.GetSetItem(); }},
        {FILTER_TYPE::ACCESSORY, ACCESSORY_OF(type != A::PET && type != A::SKIN, GetAccItem())},
        {FILTER_TYPE::PREM, TABLE_TYPE::ACCESSORY, IsPremiumAccessory,
         [](const InventoryTable& i) { return i.GetPremiumItem(); }},
        {FILTER_TYPE::PET, ACCESSORY_OF(type == A::PET, GetPetItem())},
        {FILTER_TYPE::BLUEPRINT, TABLE_TYPE::BLUEPRINT, all,
         [](const InventoryTable& i) { return i.GetBlueprintItem(); }},
        {FILTER_TYPE::BALLOON, ACCESSORY_OF(type == A::BALLOON, GetBallonItem())},
        {FILTER_TYPE::EFFECT, ACCESSORY_OF(type == A::EFFECT, GetEffectItem())},
        {FILTER_TYPE::RARE, ACCESSORY_OF(CustomFunction::IsRareItemTap(type), GetRareItem())},
        {FILTER_TYPE::BROOCH, ACCESSORY_OF(type == A::BROOCH, GetBroochItem(2))},
        {FILTER_TYPE::TABLE, ACCESSORY_OF(type == A::Table || type == A::TeamTable, GetTableItem())},
    };
#undef PART
#undef ACCESSORY_OF
    // Warehouses store no general items and no materials, so the tabs of those kinds stay empty.
    ItemList list;
    // No row below has these two filters, so the loop adds nothing to the full list.
    if (filter == FILTER_TYPE::NONE || filter == FILTER_TYPE::ALL) {
        list = GetWareHouseAllItem();
        Append(list, WareHouseFillter(GetAllItem(true)));
    }
    for (const Tab& tab : tabs) {
        if (tab.filter != filter) continue;
        // A kind may have no entry in the shown warehouse, hence find and not an access that would
        // create one.
        if (auto stored = m_WareHouseItem.find(tab.type); stored != m_WareHouseItem.end())
            for (const ItemPtr& item : stored->second)
                if (tab.isStored(*item)) list.push_back(item);
        Append(list, WareHouseFillter(tab.owned(*this)));
    }
    // Stored entries went in first and the sort is stable. A stored 7 with owned 5 and 7 gives 5,
    // the stored 7, the owned 7.
    SortById(list);
    return FilterList(list);
}

// A stored entry stays the same object until another warehouse is shown, so the same objects are the same items.
ItemList InventoryTable::GetExceptEffectItem(const ItemList& list, bool wareHouse) const {
    // The flag should fit the origin of the list: the warehouse tab also covers stored effects,
    // the other list just owned ones. GetAcc and GetAccInSlot return objects of their own, which
    // would never match here.
    ItemList effects = wareHouse ? GetWareHouseItem(FILTER_TYPE::EFFECT) : GetEffectItem();
    std::unordered_set<ItemPtr> left(effects.begin(), effects.end());
    ItemList kept;
    for (const ItemPtr& item : list)
        if (!left.contains(item)) kept.push_back(item);
    return kept;
}
