#pragma once
#include "avatar/model/look_types.h"
#include "data/catalogue/item_types.h"
#include "platform/scene/entity.h"

class Button;
class Sprite;
class Widget;
enum class USERINFO_TYPE : int;
struct BlueprintInfo;
struct FigureChar;
struct ItemInfo;
struct ItemTableClass;
struct QuestBookInfo;

// The rules of the game's item kinds that the catalogue, the closet, the shops and the warehouses share.
namespace CustomFunction {

using ItemList = std::vector<std::shared_ptr<ItemTableClass>>;

// Between the kinds of rewards and of items; None and NONE for what has no counterpart.
eItemType ConverteItemType(TABLE_TYPE type);
TABLE_TYPE ConvertTableType(eItemType type);
TABLE_TYPE ConvertTableTypeAll(eItemType type);  // every kind; beat counts as cash
// The part of the player's data that holds the kind.
USERINFO_TYPE ConvertTableType(TABLE_TYPE type);
std::string GetItemType(TABLE_TYPE type);  // as players read it
int GetTableClassItemCount(TABLE_TYPE type, const ItemList& items);
bool IsMultiSelectItem(const ItemInfo* info);

// Warehouses.
bool IsWareHouseItemType(TABLE_TYPE type);  // they store it
int GetWareHouseCount(TABLE_TYPE type, int id);
ItemList GetSametypeInWareHouse(bool isWare, int itemID, TABLE_TYPE type);  // or in the inventory
std::shared_ptr<ItemTableClass> GetWarehouseItem(uint64_t uid);             // or in the inventory
// The items among these that bring a waiting room of their own, or all others.
ItemList ParserVipRoom(const ItemList& items, bool isIncluded);

// Buying.
bool CouponDisable(const ItemTableClass& item, const ItemInfo& info);  // no coupon may be used
bool IncludeCoupon(DAY day, int date);                                 // whether a coupon with this period code applies
bool CheckBuyable(const ItemTableClass& item);
bool CheckBuyableItem(const FigureChar& look);  // any piece of it
bool CheckCart(const ItemTableClass& item);
bool CheckCartItem(const FigureChar& look);
bool CheckBuyLevel(TABLE_TYPE type, int id);
bool EnoughMoney(const ItemInfo& info, DAY day);

// Sprites. Missing widgets and items are passed over.
std::string GetItemPriceSpriteName(PRICE_TYPE priceType);
std::string GetItemSlotSpriteName(const ItemInfo& info);
std::string GetSlotBgName(const QuestBookInfo& questBookInfo);
std::string GetSlotBgName(const BlueprintInfo& blueprintInfo);
std::string GetRankIconName(int rank);
void SetItemTypeSprite(const ItemInfo* info, Ref<Sprite> sprite);
void SetItemTypeSprite(const ItemInfo* info, Ref<Sprite> sprite, Ref<Button> button);
void SetDimension(const ItemInfo& info, Widget& texture, int bigSize, int smallSize);

// The closet's tabs of accessories.
bool IsAccItemTap(ACCESSORY_TYPE type);
bool IsPremiumItemTap(ACCESSORY_TYPE type);
bool IsRareItemTap(ACCESSORY_TYPE type);
bool IsNeedDownloadItem(ACCESSORY_TYPE type);  // it has a model

}  // namespace CustomFunction
