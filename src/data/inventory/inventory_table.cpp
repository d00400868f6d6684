/*
 * Files the player's copies into one store per kind and answers lookups by slot, id, expiry and
 * body type. AddInven puts a copy into its slot, raises the counts and has NoteWorn update the
 * looks and body types from it. To refresh a kind, call RemoveInven first, because a taken slot
 * refuses a new copy, then AddInven for each copy and SetItemCount for stacks. Lookups reach the
 * stores through StoreOf, which gives null for a kind without one.
 */
#include "data/inventory/inventory_table.h"

#include "avatar/wardrobe/collections/collection_manager.h"
#include "core/rules/custom_function_items.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"

REFLECT(InventoryTable, Component)

InventoryTable::InventoryTable() : m_UsedItemSlot(std::make_shared<FigureChar_Slot>()) {
    // Gives each body type an empty default look. NoteWorn fills just looks that exist here, and
    // the loop needs the values from M1 to F4 to be consecutive.
    for (int figure = int(FIGURE::M1); figure <= int(FIGURE::F4); ++figure) m_DefaultItemSlot.emplace(FIGURE(figure));
}

// The position in Kinds is also the index into m_stores, so a new kind needs just an entry there.
// Quest books have none and give null.
const InventoryTable::Store* InventoryTable::StoreOf(TABLE_TYPE type) const {
    auto kind = std::ranges::find(Kinds, type);
    return kind == Kinds.end() ? nullptr : &m_stores[kind - Kinds.begin()];
}

InventoryTable::ItemList InventoryTable::All(TABLE_TYPE type) const {
    ItemList list;
    if (const Store* store = StoreOf(type))
        for (const auto& [slot, item] : store->items) list.push_back(item);
    return list;
}

// ---- Copies

void InventoryTable::AddInven(const ItemPtr& item, int slotNum) {
    item->SlotNum = slotNum;
    Store* store = StoreOf(item->TableType);
    // The first copy in a slot stays. Leaving here also keeps the counts from rising twice for one
    // slot.
    if (!store || store->items.contains(slotNum)) return;
    ItemInfo* info = ItemManager::Item()->GetItemInfo(eItemType(item->TableType), item->ID);
    if (!info) return;
    ++info->inventoryCount;
    store->items.emplace(slotNum, item);
    // Must come after the catalogue check, because NoteWorn dereferences the catalogue records
    // without testing them.
    NoteWorn(*item, slotNum);
    ++store->counts[item->ID];
    using enum TABLE_TYPE;
    bool isClothing = item->TableType == PARTS || item->TableType == ACCESSORY || item->TableType == SET;
    // Parts, accessories and sets count for the collections; other kinds are never registered.
    if (auto collections = CollectionManager::Inst(); collections && isClothing)
        collections->RegisterItem(info, false, {});
}

// What the copy means for the looks: worn parts, the parts that everyone owns, and body types.
void InventoryTable::NoteWorn(const ItemTableClass& item, int slot) {
    const ItemTable& catalogue = *ItemManager::Item();
    FigureChar_Slot& worn = *m_UsedItemSlot;
    if (item.TableType == TABLE_TYPE::PARTS) {
        const PartsInfo& part = *catalogue.GetPartsItem(item.ID);
        auto setSlot = [&](FigureChar_Slot& look) {
            look.m_Figure = part.Figure;
            look.SetPartSlot(part.Type, slot);
        };
        // A basic part goes into the default look of its figure whether it is worn or not. If it
        // is worn, the next step enters it into the worn look too.
        if (part.Condition == ITEM_CONDITION::BASIC && m_DefaultItemSlot.contains(part.Figure))
            setSlot(m_DefaultItemSlot[part.Figure]);
        if (item.IsUsed) setSlot(worn);
    } else if (item.TableType == TABLE_TYPE::ACCESSORY && item.IsUsed) {
        const AccessoryInfo& accessory = *catalogue.GetAccItem(item.ID);
        // An accessory for everyone says nothing about the body, so the figure set by other items
        // stays.
        if (accessory.Figure != FIGURE::COMMON) worn.m_Figure = accessory.Figure;
        worn.m_Acc.emplace(accessory.Type, slot);  // the first one of a place stays
    } else if (item.TableType == TABLE_TYPE::SET && item.IsUsed) {
        const SetInfo& set = *catalogue.GetSetItem(item.ID);
        worn.m_SetSlot = slot;
        worn.m_Figure = set.Figure;
        worn.m_SetType = set.Type;
    } else if (item.TableType == TABLE_TYPE::GENERAL) {
        // The old body types are dropped when the first general item arrives and not in
        // RemoveInven. Until then isHavingFigure still answers from the previous list.
        if (std::exchange(m_isFigureListOld, false)) m_FigureSlotnum.clear();
        const GeneralInfo& general = *catalogue.GetGeneralItem(item.ID);
        // A file name with "Bone" in it marks a body type. With two copies for one figure, the
        // slot of the first is kept.
        if (general.FileName.find("Bone") != std::string::npos)
            m_FigureSlotnum.emplace(GetFigure(general.FileName), slot);
    }
}

void InventoryTable::RemoveInven(TABLE_TYPE type) {
    Store* store = StoreOf(type);
    if (!store) return;
    // The ids come from the store, so this must run before it is emptied. The counters go back to
    // 0 because AddInven counts up from there.
    for (const auto& [slot, item] : store->items)
        if (ItemInfo* info = ItemManager::Item()->GetItemInfo(eItemType(type), item->ID)) info->inventoryCount = 0;
    *store = {};
    if (type == TABLE_TYPE::GENERAL) m_isFigureListOld = true;

    // The worn look refers to slots that are now empty. For accessories the clearing is essential:
    // NoteWorn uses emplace, which would keep an old slot over the new one.
    FigureChar_Slot& worn = *m_UsedItemSlot;
    if (type == TABLE_TYPE::PARTS)
        worn.m_HairSlot = worn.m_FaceSlot = worn.m_TunicSlot = worn.m_PantsSlot = worn.m_ShoesSlot = -1;
    if (type == TABLE_TYPE::ACCESSORY) worn.m_Acc.clear();
    if (type == TABLE_TYPE::SET) {
        worn.m_SetSlot = -1;
        worn.m_SetType = SET_TYPE::NONE;
    }
}

// Call it after AddInven, which adds 1 per slot. For 20 pieces in one slot, AddInven gives 1 and
// this sets 20; the other way round the count would end at 21.
void InventoryTable::SetItemCount(TABLE_TYPE type, int id, int count) {
    if (type != TABLE_TYPE::GENERAL && type != TABLE_TYPE::MATERIAL) return;
    if (ItemInfo* info = ItemManager::Item()->GetItemInfo(eItemType(type), id)) info->inventoryCount = count;
    StoreOf(type)->counts[id] = count;
}

int InventoryTable::GetItemCount(TABLE_TYPE type, int id) const {
    const Store* store = StoreOf(type);
    return store ? store->counts.get(id) : 0;
}

static bool HasSlots(TABLE_TYPE type) {
    return type == TABLE_TYPE::PARTS || type == TABLE_TYPE::ACCESSORY || type == TABLE_TYPE::GENERAL ||
           type == TABLE_TYPE::SET;
}

// Also -1 for kinds that HasSlots leaves out, so a blueprint's slot gives no id here.
int InventoryTable::GetID(TABLE_TYPE type, int slot) const {
    ItemPtr item = HasSlots(type) ? GetInvenItem_Slot(type, slot) : nullptr;
    return item ? item->ID : -1;
}

InventoryTable::ItemPtr InventoryTable::GetInvenItem_Slot(TABLE_TYPE type, int slot) const {
    const Store* store = StoreOf(type);
    return store && type != TABLE_TYPE::FAMPROFILEITEM ? store->items.get(slot) : nullptr;
}

InventoryTable::ItemPtr InventoryTable::GetInvenItem(TABLE_TYPE type, int id) const {
    // Quest books have no store, so they are looked up in their own list.
    if (type == TABLE_TYPE::QUEST_BOOK) {
        for (const ItemPtr& book : GetQuestBookItem())
            if (book->ID == id) return book;
        return nullptr;
    }
    const Store* store = StoreOf(type);
    if (!store) return nullptr;
    ItemPtr last;
    for (const auto& [slot, item] : store->items) {
        if (item->ID != id) continue;
        last = item;
        // Of blueprints one that can be used now; of couple and profile items the newest.
        bool isTaken =
            type != TABLE_TYPE::COUPLE && type != TABLE_TYPE::FAMPROFILEITEM && type != TABLE_TYPE::PROFILEITEM;
        // With three copies of a blueprint of which just the second is ready, the second is
        // returned. If none is ready, the result is the last one, still waiting, so a caller may
        // have to look at NextDiyTime.
        if (type == TABLE_TYPE::BLUEPRINT)
            isTaken = item->NextDiyTime.empty() || !TimeManager::Compare(item->NextDiyTime);
        if (isTaken) break;
    }
    return last;
}

InventoryTable::ItemPtr InventoryTable::GetInvenItem(TABLE_TYPE type, int id, const std::string& expiration) const {
    const Store* store = StoreOf(type);
    if (!store) return nullptr;
    // For the other kinds the given expiration is ignored and the id alone decides.
    bool isDated = type == TABLE_TYPE::PARTS || type == TABLE_TYPE::ACCESSORY || type == TABLE_TYPE::SET ||
                   type == TABLE_TYPE::BLUEPRINT;
    ItemPtr last;
    for (const auto& [slot, item] : store->items) {
        if (item->ID != id || (isDated && item->Expiration != expiration)) continue;
        last = item;
        // Couple and profile items stop at the first match here, unlike in the overload without an
        // expiration.
        if (type != TABLE_TYPE::BLUEPRINT || item->NextDiyTime.empty() || !TimeManager::Compare(item->NextDiyTime))
            break;
    }
    return last;
}

// With an id added in slot 3 and then in slot 9, asking for 3 gives 3, while asking for 5 gives 9,
// the last one found. The overload without a wish gives 3.
int InventoryTable::GetSlotNum(TABLE_TYPE type, int id, int slotNumber) const {
    if (!HasSlots(type) && type != TABLE_TYPE::MATERIAL && type != TABLE_TYPE::BLUEPRINT) return -1;
    int last = -1;
    for (const auto& [slot, item] : StoreOf(type)->items) {
        if (item->ID != id) continue;
        last = slot;
        if (slot == slotNumber) break;
    }
    return last;
}

int InventoryTable::GetSlotNum(TABLE_TYPE type, int id) const {
    if (!HasSlots(type) && type != TABLE_TYPE::MATERIAL && type != TABLE_TYPE::BLUEPRINT) return -1;
    for (const auto& [slot, item] : StoreOf(type)->items)
        if (item->ID == id) return slot;
    return -1;
}

int InventoryTable::GetSlotNum(FIGURE figure) const {
    auto found = m_FigureSlotnum.find(figure);
    return found == m_FigureSlotnum.end() ? -1 : found->second;
}

// Changes to the result don't reach the inventory. Just these six values are passed on; others,
// such as FusionCount, are as the constructor leaves them.
static std::shared_ptr<ItemTableClass> DetachedCopy(const ItemTableClass& item) {
    return std::make_shared<ItemTableClass>(item.TableType, item.ID, item.SlotNum, item.ItemUid, item.IsUsed,
                                            item.Expiration);
}

InventoryTable::ItemPtr InventoryTable::GetAcc(uint64_t itemUid) const {
    for (const auto& [slot, item] : StoreOf(TABLE_TYPE::ACCESSORY)->items)
        if (item->ItemUid == itemUid) return DetachedCopy(*item);
    return nullptr;
}

InventoryTable::ItemPtr InventoryTable::GetAccInSlot(int slot) const {
    ItemPtr item = GetInvenItem_Slot(TABLE_TYPE::ACCESSORY, slot);
    return item ? DetachedCopy(*item) : nullptr;
}

InventoryTable::ItemList InventoryTable::GetAllItem(bool getBlueprintContents) const {
    ItemList all;
    for (TABLE_TYPE type : {TABLE_TYPE::PARTS, TABLE_TYPE::ACCESSORY, TABLE_TYPE::SET, TABLE_TYPE::GENERAL,
                            TABLE_TYPE::BLUEPRINT, TABLE_TYPE::MATERIAL}) {
        // This ends the loop, so without blueprints the materials after them are left out too. The
        // order of the kinds above therefore matters.
        if (type == TABLE_TYPE::BLUEPRINT && !getBlueprintContents) break;
        ItemList list = All(type);
        all.insert(all.end(), list.begin(), list.end());
    }
    return all;
}

// ---- Body types

bool InventoryTable::isHavingFigure(FIGURE figure) const {
    return figure == FIGURE::COMMON || m_FigureSlotnum.contains(figure);
}

// Turns a figure into an index of m_RequestedFigures: M1 gives 0, the next one 1. COMMON and other
// values outside M1 to F4 have no place.
static std::optional<size_t> RequestPlace(FIGURE figure) {
    if (figure < FIGURE::M1 || figure > FIGURE::F4) return std::nullopt;
    return size_t(figure) - size_t(FIGURE::M1);
}

void InventoryTable::RequestFigure(FIGURE figure) {
    if (auto place = RequestPlace(figure)) m_RequestedFigures[*place] = true;
}

// Nobody is asked for a body type that can't be bought.
bool InventoryTable::IsRequestedFigure(FIGURE figure) const {
    auto place = RequestPlace(figure);
    // No place counts as already requested, which keeps the shop from asking.
    return !place || m_RequestedFigures[*place];
}

FIGURE InventoryTable::GetFigure(std::string_view fileName) {
    return ItemTable::GetFigure(fileName);
}

// Gives the first worn brooch that NoteWorn met, or -1 without one.
int InventoryTable::GetUsedBroochSlotNumber() const {
    auto brooch = m_UsedItemSlot->m_Acc.find(ACCESSORY_TYPE::BROOCH);
    return brooch == m_UsedItemSlot->m_Acc.end() ? -1 : brooch->second;
}

// The coupon in slot 0 is in the list as well if it was added.
std::vector<std::shared_ptr<CouponInfo>> InventoryTable::GetDiscountCoupon() const {
    std::vector<std::shared_ptr<CouponInfo>> coupons;
    for (const auto& [slot, coupon] : m_CouponInven) coupons.push_back(coupon);
    return coupons;
}
