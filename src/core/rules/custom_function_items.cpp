/*
 * Decides how items are converted, counted, bought and drawn, mostly by their TABLE_TYPE. The code
 * keeps no state of its own: each call asks the shared managers and tables afresh, and lookups
 * answer false, zero, empty or null while the inventory or catalogue doesn't exist. Checks on a
 * whole look run through AnyPiece, which hands its pieces one by one to CheckBuyable or CheckCart.
 * Slot sprite names come from a rating, an accessory type or the ending that FigureSlot gives a
 * body type.
 */
#include "core/rules/custom_function_items.h"

#include "avatar/model/player_info.h"
#include "core/rules/helper.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"
#include "platform/ui/button.h"
#include "platform/ui/sprite.h"
#include "requests/user_info_types.h"
#include "room/room_records.h"
#include "shop/prices/currency.h"

namespace CustomFunction {

// The cast relies on both enums giving these kinds the same numbers, so a kind may be added here
// only if its two values match. Unlisted kinds such as QUEST_BOOK become None.
eItemType ConverteItemType(TABLE_TYPE type) {
    switch (type) {
        case TABLE_TYPE::PARTS:
        case TABLE_TYPE::ACCESSORY:
        case TABLE_TYPE::GENERAL:
        case TABLE_TYPE::SET:
        case TABLE_TYPE::QUEST:
        case TABLE_TYPE::MATERIAL:
        case TABLE_TYPE::BLUEPRINT:
        case TABLE_TYPE::FAM:
        case TABLE_TYPE::COUPLE:
        case TABLE_TYPE::FAMPROFILEITEM:
        case TABLE_TYPE::PROFILEITEM:
        case TABLE_TYPE::EXP:
        case TABLE_TYPE::CASH:
        case TABLE_TYPE::DISCOUNT_COUPON:
        case TABLE_TYPE::DISCOUNT_COUPON_ALL:
            return eItemType(type);
        default:
            return eItemType::None;
    }
}

// Narrower than the way there: a QUEST, FAM or COUPLE kind passes ConverteItemType but comes back
// as NONE. Item_Beat has its own case because it becomes CASH instead of being cast.
TABLE_TYPE ConvertTableType(eItemType type) {
    switch (type) {
        case eItemType::Item_Beat:
            return TABLE_TYPE::CASH;
        case eItemType::Item_Parts:
        case eItemType::Item_Acce:
        case eItemType::Item_Gene:
        case eItemType::Item_Set:
        case eItemType::Item_Material:
        case eItemType::Item_Blueprint:
        case eItemType::Item_Exp:
        case eItemType::Item_Cash:
            return TABLE_TYPE(type);
        default:
            return TABLE_TYPE::NONE;
    }
}

// Casts without a list of kinds, so a value without a counterpart comes out as a TABLE_TYPE that
// has no name. Callers that switch on the result need a default case.
TABLE_TYPE ConvertTableTypeAll(eItemType type) {
    return type == eItemType::Item_Beat ? TABLE_TYPE::CASH : TABLE_TYPE(type);
}

USERINFO_TYPE ConvertTableType(TABLE_TYPE type) {
    switch (type) {
        case TABLE_TYPE::PARTS:
            return USERINFO_TYPE::PARTS_INVEN;
        case TABLE_TYPE::ACCESSORY:
            return USERINFO_TYPE::ACC_INVEN;
        case TABLE_TYPE::GENERAL:
            return USERINFO_TYPE::GENERAL_INVEN;
        case TABLE_TYPE::SET:
            return USERINFO_TYPE::SET_INVEN;
        case TABLE_TYPE::QUEST:
            return USERINFO_TYPE::QUEST_INVEN;
        case TABLE_TYPE::MATERIAL:
            return USERINFO_TYPE::MATERIAL_INVEN;
        case TABLE_TYPE::BLUEPRINT:
            return USERINFO_TYPE::BLUEPRINT_INVEN;
        case TABLE_TYPE::PROFILEITEM:
            return USERINFO_TYPE::PROFILEITEM;
        case TABLE_TYPE::QUEST_BOOK:
            return USERINFO_TYPE::QUESTBOOK_INVEN;
        default:
            return USERINFO_TYPE::NONE;
    }
}

std::string GetItemType(TABLE_TYPE type) {
    switch (type) {
        case TABLE_TYPE::PARTS:
            return "파츠";
        case TABLE_TYPE::ACCESSORY:
            return "액세서리";
        case TABLE_TYPE::GENERAL:
            return "일반";
        case TABLE_TYPE::SET:
            return "세트";
        case TABLE_TYPE::QUEST:
            return "퀘스트";
        case TABLE_TYPE::MATERIAL:
            return "재료";
        case TABLE_TYPE::BLUEPRINT:
            return "도안";
        case TABLE_TYPE::FAM:
            return "팸 아이템";
        case TABLE_TYPE::COUPLE:
            return "커플";
        case TABLE_TYPE::FAMPROFILEITEM:
            return "팸 프로필";
        case TABLE_TYPE::PROFILEITEM:
            return "개인 프로필";
        case TABLE_TYPE::EXP:
            return "경험치";
        case TABLE_TYPE::CASH:
            return "캐쉬";
        case TABLE_TYPE::DISCOUNT_COUPON:
        case TABLE_TYPE::DISCOUNT_COUPON_ALL:
            return "할인쿠폰";
        default:
            return "";
    }
}

// For general items and materials the first entry is taken as the whole stack, so the list should
// be of one item: a single entry with the text "25" counts as 25, not 1. Text that isn't a number
// counts as 0.
int GetTableClassItemCount(TABLE_TYPE type, const ItemList& items) {
    if (type != TABLE_TYPE::GENERAL && type != TABLE_TYPE::MATERIAL) return int(items.size());
    // Stacks keep their count in place of a date.
    return items.empty() ? 0 : Culture::ParseInt(items.front()->Expiration).value_or(0);
}

bool IsMultiSelectItem(const ItemInfo* info) {
    return info && info->TableType == TABLE_TYPE::MATERIAL;
}

bool IsWareHouseItemType(TABLE_TYPE type) {
    return type == TABLE_TYPE::PARTS || type == TABLE_TYPE::ACCESSORY || type == TABLE_TYPE::SET ||
           type == TABLE_TYPE::BLUEPRINT;
}

int GetWareHouseCount(TABLE_TYPE type, int id) {
    Ref<InventoryTable> inventory = ItemManager::Inventory();
    return inventory ? inventory->GetWareHouseCount(type, id) : 0;
}

// Erases from its own copy of the list, so the inventory keeps its entries; the items in the
// result are still the shared ones.
ItemList GetSametypeInWareHouse(bool isWare, int itemID, TABLE_TYPE type) {
    Ref<InventoryTable> inventory = ItemManager::Inventory();
    if (!inventory) return {};
    ItemList items = isWare ? inventory->GetWareHouseAllItem() : inventory->GetAllItem(true);
    std::erase_if(items, [&](const auto& item) { return item->ID != itemID || item->TableType != type; });
    return items;
}

std::shared_ptr<ItemTableClass> GetWarehouseItem(uint64_t uid) {
    Ref<InventoryTable> inventory = ItemManager::Inventory();
    if (!inventory) return nullptr;
    for (const ItemList& items : {inventory->GetWareHouseAllItem(), inventory->GetAllItem(true)})
        for (const auto& item : items)
            if (item->ItemUid == uid) return item;
    return nullptr;
}

// One comparison serves both directions: with premium room 5 and items 5 and 9, true returns 5 and
// false returns 9. Null entries are dropped either way, and the order is kept.
ItemList ParserVipRoom(const ItemList& items, bool isIncluded) {
    std::unordered_set<int> rooms;
    for (const auto& [id, room] : TableManager::m_WaittingRoomTable)
        if (room->IsPremium()) rooms.insert(int(room->ItemID));
    ItemList found;
    for (const auto& item : items)
        if (item && rooms.contains(item->ID) == isIncluded) found.push_back(item);
    return found;
}

static ItemInfo* InfoOf(const ItemTableClass& item) {
    return ItemManager::Item() ? ItemManager::Item()->GetItemInfo(item.TableType, item.ID) : nullptr;
}

// Asks for one piece of a look after another until one says yes.
static bool AnyPiece(const FigureChar& look, bool (*test)(const ItemTableClass&)) {
    // The test gets a temporary item with just a kind and an ID, so it may rely on nothing else,
    // such as a uid. Pieces aren't checked beforehand, because both tests in use answer false when
    // no info is found.
    Ref<ItemTable> catalogue = ItemManager::Item();
    if (!catalogue) return false;
    if (test({TABLE_TYPE::GENERAL, catalogue->GetFigureID(look.m_Figure)})) return true;
    if (test({TABLE_TYPE::SET, look.m_Set})) return true;
    for (int part : {look.m_Hair, look.m_Face, look.m_Tunic, look.m_Pants, look.m_Shoes})
        if (test({TABLE_TYPE::PARTS, part})) return true;
    return std::ranges::any_of(look.m_AccList, [&](int id) { return test({TABLE_TYPE::ACCESSORY, id}); });
}

bool CouponDisable(const ItemTableClass& item, const ItemInfo& info) {
    if (info.LimitedItemType != 0) return true;
    if (item.TableType == TABLE_TYPE::GENERAL && (item.ID == 61 || (info.ID >= 373 && info.ID <= 375))) return true;
    return item.TableType == TABLE_TYPE::FAMPROFILEITEM && ItemManager::Item() &&
           ItemManager::Item()->FindFamAttandanceData(item.ID);
}

// A coupon is for every period (1 and 2) or for one.
bool IncludeCoupon(DAY day, int date) {
    // With NONE every code passes. Otherwise the codes for one period start after the two general
    // ones: a day whose enum value is 1 would take 1, 2 and 3, but not 4. A new DAY is refused,
    // even for codes 1 and 2, until it gets a case here.
    switch (day) {
        case DAY::NONE:
            return true;
        case DAY::Day1:
        case DAY::Day7:
        case DAY::Day30:
            return date == 1 || date == 2 || date == 2 + int(day);
        default:
            return false;
    }
}

// BASIC items and items at their limit are refused first: with a TotalLimit of 1 and a TotalCount
// of 1 the answer is no. A FameInfoID of -1 means there is no fam offer; with one, the player's
// fam level must reach the offer's.
bool CheckBuyable(const ItemTableClass& item) {
    const ItemInfo* info = InfoOf(item);
    if (!info || info->Condition == ITEM_CONDITION::BASIC || info->TotalCount() >= info->TotalLimit) return false;
    if (info->FameInfoID == -1) return info->Condition != ITEM_CONDITION::SOLDOUT;
    // Item() needs no check here: without a catalogue InfoOf returns null, and the function has
    // already left.
    auto offer = ItemManager::Item()->GetFamInfo(info->FameInfoID);
    return offer && PlayerInfo::Inst() && PlayerInfo::Inst()->FamLevel() >= offer->FamLevel;
}

bool CheckBuyableItem(const FigureChar& look) {
    return AnyPiece(look, CheckBuyable);
}

bool CheckCart(const ItemTableClass& item) {
    const ItemInfo* info = InfoOf(item);
    return info && info->CartCount > 0;
}

bool CheckCartItem(const FigureChar& look) {
    return AnyPiece(look, CheckCart);
}

bool CheckBuyLevel(TABLE_TYPE type, int id) {
    // The boosts for beginners.
    if (type != TABLE_TYPE::GENERAL || (id != 81 && id != 82)) return true;
    // The limit itself is already too high: with a limit of 10, level 9 may buy and level 10 may
    // not. Without a player the answer is no.
    return PlayerInfo::Inst() && PlayerInfo::Inst()->m_Level < TextManager::GetNumber(TextEnum::AriExpBonus_LevelLimit);
}

bool EnoughMoney(const ItemInfo& info, DAY day) {
    return !Currency::Refusal(info.PriceType, Helper::GetRealPrice(info, day));
}

std::string GetItemPriceSpriteName(PRICE_TYPE priceType) {
    const Currency* currency = Currency::Of(priceType);
    return currency ? currency->icon : "";
}

// The ending that the slots of a body type's items have; empty for body types that share theirs.
static std::string FigureSlot(FIGURE figure) {
    switch (figure) {
        case FIGURE::M1:
            return "m1";
        case FIGURE::F2:
            return "f2";
        case FIGURE::M3:
            return "m3";
        case FIGURE::F3:
            return "f3";
        case FIGURE::M4:
            return "m4";
        case FIGURE::F4:
            return "f4";
        default:
            return "";
    }
}

// M1 is written as a plain "m" while the others keep their ending: M1 gives item_slot_print_m, F2
// gives item_slot_print_f2. Empty stays empty, so the caller can choose what to show instead.
static std::string SecretBlueprintSlot(FIGURE figure) {
    std::string ending = FigureSlot(figure);
    return ending.empty() ? "" : "item_slot_print_" + (ending == "m1" ? "m" : ending);
}

// The kind must be checked before each static_cast, since it alone tells which struct info really
// is. Accessories without a slot of their own fall through to the body type's slot at the end, as
// do the kinds that aren't handled before it.
std::string GetItemSlotSpriteName(const ItemInfo& info) {
    if (info.TableType == TABLE_TYPE::ACCESSORY) {
        ACCESSORY_TYPE type = static_cast<const AccessoryInfo&>(info).Type;
        if (type == ACCESSORY_TYPE::BROOCH) return "item_slot_brooch";
        if (type == ACCESSORY_TYPE::TeamTable) return "item_slot_table_team";
        if (type == ACCESSORY_TYPE::Table) return "item_slot_table_solo";
    }
    if (info.TableType == TABLE_TYPE::MATERIAL) {
        bool isMagic = static_cast<const MaterialInfo&>(info).RatingType == RATING_TYPE::MAGIC;
        return isMagic ? "item_slot_magic_material" : "item_slot_material";
    }
    if (info.TableType == TABLE_TYPE::BLUEPRINT) {
        RATING_TYPE rating = static_cast<const BlueprintInfo&>(info).RatingType;
        if (rating == RATING_TYPE::EVENT) return "item_slot_event_blueprint";
        if (rating == RATING_TYPE::MAGIC) return "item_slot_magic_blueprint";
        std::string secret = rating == RATING_TYPE::SECRET ? SecretBlueprintSlot(info.Figure) : "";
        return secret.empty() ? "item_slot_blueprint" : secret;
    }
    if (info.TableType == TABLE_TYPE::QUEST_BOOK) return GetSlotBgName(static_cast<const QuestBookInfo&>(info));
    std::string ending = FigureSlot(info.Figure);
    return "item_slot_" + (ending.empty() ? "unisex" : ending);
}

std::string GetSlotBgName(const QuestBookInfo& questBookInfo) {
    if (questBookInfo.RatingType == RATING_TYPE::MAGIC) return "item_slot_magic_quest";
    return questBookInfo.RatingType == RATING_TYPE::EVENT ? "item_slot_event_quest" : "item_slot_quest";
}

std::string GetSlotBgName(const BlueprintInfo& blueprintInfo) {
    switch (blueprintInfo.RatingType) {
        case RATING_TYPE::NORMAL:
            return "item_slot_blueprint";
        case RATING_TYPE::MAGIC:
            return "item_slot_magic_blueprint";
        case RATING_TYPE::EVENT:
            return "item_slot_event_blueprint";
        case RATING_TYPE::SECRET:  // by whom its result is for
            // Uses the Figure of the first entry in Optional, where GetItemSlotSpriteName uses the
            // blueprint's own. There is no fallback to the plain slot here, so callers must expect
            // an empty name.
            return blueprintInfo.Optional.empty() ? "" : SecretBlueprintSlot(blueprintInfo.Optional[0]->Figure);
        default:
            return "";
    }
}

// Ranks count from 1 and the array from 0: rank 1 is brone01, rank 4 silver01, rank 10 diamond01.
// The upper bound must change together with the names, or the index would run past the array.
std::string GetRankIconName(int rank) {
    constexpr const char* names[] = {"brone01",  "brone02", "brone03", "silver01", "silver02",
                                     "silver03", "gold01",  "gold02",  "gold03",   "diamond01"};
    return rank >= 1 && rank <= 10 ? std::string("ranking_01_") + names[rank - 1] : "";
}

void SetItemTypeSprite(const ItemInfo* info, Ref<Sprite> sprite) {
    if (info && sprite) sprite->SetSpriteName(GetItemSlotSpriteName(*info));
}

// Nothing changes unless all three are there, so a missing button also leaves the sprite as it
// was.
void SetItemTypeSprite(const ItemInfo* info, Ref<Sprite> sprite, Ref<Button> button) {
    if (!info || !sprite || !button) return;
    SetItemTypeSprite(info, sprite);
    button->SetNormalSprite(GetItemSlotSpriteName(*info));
}

void SetDimension(const ItemInfo& info, Widget& texture, int bigSize, int smallSize) {
    int size = info.IsSmallSizeIcon ? smallSize : bigSize;
    texture.SetSize(size, size);
}

// CheckDownloadedAsset and GetLoadingItemCount skip the accessories refused here. A new type
// counts as a download until it is excluded.
bool IsNeedDownloadItem(ACCESSORY_TYPE type) {
    return type != ACCESSORY_TYPE::BALLOON && type != ACCESSORY_TYPE::SKIN && type != ACCESSORY_TYPE::BROOCH &&
           type != ACCESSORY_TYPE::EVENT;
}

// A new accessory type lands in this tab by default. DUALRIDING and the two RARE types are left to
// the tests below; balloons, skins, brooches and tables pass none of the three.
bool IsAccItemTap(ACCESSORY_TYPE type) {
    switch (type) {
        case ACCESSORY_TYPE::BALLOON:
        case ACCESSORY_TYPE::RARE_1:
        case ACCESSORY_TYPE::RARE_2:
        case ACCESSORY_TYPE::DUALRIDING:
        case ACCESSORY_TYPE::SKIN:
        case ACCESSORY_TYPE::BROOCH:
        case ACCESSORY_TYPE::Table:
        case ACCESSORY_TYPE::TeamTable:
            return false;
        default:
            return true;
    }
}

bool IsPremiumItemTap(ACCESSORY_TYPE type) {
    return type == ACCESSORY_TYPE::DUALRIDING;
}

bool IsRareItemTap(ACCESSORY_TYPE type) {
    return type == ACCESSORY_TYPE::RARE_1 || type == ACCESSORY_TYPE::RARE_2;
}

}  // namespace CustomFunction
