/*
 * Holds the behaviour of the catalogue's records beyond their plain fields, along with the STORED
 * lists that name each record's base and fields. The ItemInfo setters pass asset values on to the
 * item's ABInfo. Owned copies are counted over inventory and warehouse, a FamItemInfo finds its
 * coupon on first use, and a quest book turns its time limit into text that GetDescript appends to
 * the description.
 */
#include "data/catalogue/item_records.h"

#include "core/rules/custom_function_items.h"
#include "core/rules/custom_function_texts.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/nrbf.h"
#include "platform/device/culture.h"

STORED(ItemInfo, void, ABInfo, IconABInfo, IconActionAbInfo, MaskABInfo, IsPreLoad, m_assetName, m_path, m_version, ID,
       ItemName, FileName, Description, Type, IsSellEnable, IsSaleEnable, Condition, PriceType, PriceDay, PriceWeek,
       PriceMonth, PriceIndefinite, PriceFixed, SelectDay, SelectCouponSlot, TableType, Gender, Figure, BuyDate,
       CouponInfo, CartCount, inventoryCount, TotalLimit, SharedTexture, FameInfoID, IsEquipableItem, EventState,
       LimitedItemType, LimitedCount, BuyingCount, BuyedDay, IsSmallSizeIcon, IsReloadEnable, Bonus_Exp, Bonus_Beat,
       Bonus_Fam, Bonus_Couple, HottestPoint)
STORED(EquipInfo, ItemInfo, AniFilename, AniFileNameIdle, ItemAni_Unuse, AniFileNameIdle2, AniFileNameIdle3,
       AniFileNameWalk, AniFileNameBegin, AniFileNameEnd, AniFileNameSpecial, AniFileNameSpecial2, AniFileNameSpecial3,
       ActionOn_AniFileNameIdle, ActionOn_AniFileNameIdle2, ActionOn_AniFileNameIdle3, ActionOn_AniFileNameWalk,
       ActionOn_AniFileNameBegin, ActionOn_AniFileNameEnd, ActionOn_AniFileNameSpecial, ActionOn_AniFileNameSpecial2,
       ActionOn_AniFileNameSpecial3, AddParticle_ParticleName, AddParticle_BipName, LinkedItem, NametagHeight,
       SpeedRate, Day, Month, Year)
STORED(ConsumeInfo, ItemInfo)
STORED(PartsInfo, EquipInfo, Type, Category, SharedMesh, PremiumFixedFace, PremiumFacialAniType, IsTradeEnable,
       ItemFilterType, IsStyleGenderMALE, ColorFillter, EmotionComposition, ItemGroup)
STORED(AccessoryInfo, EquipInfo, Type, Category, IsFixedPos, FixedPosx, FixedPosy, FixedPosz, ProfileCamPos,
       BalloonDepth, IsFixedScale, FixedScale, StartAngle, BoneFile, Premium, EmotionComposition, OnLink, Front_Fix,
       NoneBipAddPosX, NoneBipAddPosY, NoneBipAddPosZ, UseBlending, IsTradeEnable, ItemFilterType, IsStyleGenderMALE,
       ItemGroup, SkinBlendValue, ColorFillter)
STORED(SetInfo, EquipInfo, Type, Category, ItemGroup, IsTradeEnable, ItemFilterType, IsStyleGenderMALE, ColorFillter,
       Emotion_Composition)
STORED(GeneralInfo, EquipInfo, Type, Category, GeneralItemType, ItemGroup, RandomBox_LuckyCoin, RandomBox_MaxDraw)
STORED(CreateItemInfo, void, UID, ID, Gender, Figure, Sender, Subject, Message, Type, ItemNum, Day)
STORED(BlueprintInfo, ConsumeInfo, RatingType, LimitLevel, Materials, Optional, IsTradeEnable, IsPresentEnable)
STORED(MaterialInfo, ConsumeInfo, RatingType, ItemGroup, SingleLimit, LimitLevel, IsTradeEnable)
STORED(CoupleInfo, EquipInfo, Type, Category, ItemGroup, PerExp, PerBeat, AddFamPoint, AddCouplePoint, LimitLevel,
       IsUsed, IsBuyable, cameraPositionX, cameraPositionY, cameraPositionZ, CameraRotationX, CameraRotationY,
       CameraRotationZ, CameraSize)
STORED(ProfileItemInfo, EquipInfo, Type, Category, ItemGroup, PerExp, PerBeat, AddFamPoint, AddCouplePoint, CameraType,
       LimitLevel, IsUsed, IsBuyable)
STORED(FamProfileItemInfo, EquipInfo, Type, Category, ItemGroup, PerExp, PerBeat, AddFamPoint, AddCouplePoint,
       CameraType, LimitLevel, IsUsed, IsBuyable)
STORED(FamItemInfo, void, ID, TableType, SubID, FamLevel, IsSellEnable, PriceType, PriceDay, PriceWeek, PriceMonth,
       PriceIndefinite, SelectDay, m_CouponInfo)
STORED(QuestBookInfo, ItemInfo, TimeAttackOption, TimeAttackValue, SkipOption, SkipPriceType, SkipPrice, RatingType,
       LimitLevel, Day, Month, Year, IsTradeEnable, ManItemType, ManItemSeq, ManItemOwner, WomanItemType, WomanItemSeq,
       WomanItemOwner, UI_Info)
STORED(QuestBookQuest, void, questUID, QuestBookUID, QuestOrder, QuestCount, Description, Man_itemtype, Man_itemseq,
       Man_itemowner, Woman_itemtype, Woman_itemseq, Woman_itemowner)

void ItemInfo::SetAssetName(const SharedText& name) {
    // The value is kept here even without an ABInfo; with one, it is written there too. An ABInfo
    // that is set later doesn't get it from here.
    m_assetName = name;
    if (ABInfo) ABInfo->AssetName = name;
}

void ItemInfo::SetPath(const SharedText& path) {
    m_path = path;
    if (ABInfo) ABInfo->Path = path;
}

void ItemInfo::SetVersion(int version) {
    m_version = version;
    if (ABInfo) ABInfo->Version = version;
}

int ItemInfo::InvenCount() const {
    // 3 copies in the inventory and 2 in the warehouse make 5. inventoryCount alone leaves the
    // warehouse out.
    return inventoryCount + CustomFunction::GetWareHouseCount(TableType, ID);
}

// Slot 0 holds the coupon that stands for none. Without an inventory the answer is null, so
// callers must reckon with that.
static std::shared_ptr<CouponInfo> NoCoupon() {
    return ItemManager::Inventory() ? ItemManager::Inventory()->GetDiscountCoupon(0) : nullptr;
}

std::shared_ptr<CouponInfo> FamItemInfo::CouponInfo() {
    // A null result isn't final: while no inventory exists, the next call asks again. A coupon
    // that is set already is not replaced.
    if (!m_CouponInfo) m_CouponInfo = NoCoupon();
    return m_CouponInfo;
}

// A table may write it as any date, or as the servers do.
static DateTime EndOf(const std::string& text) {
    // Parse has the first say, then the server form, and text that neither reads becomes a default
    // DateTime. Both parsers run even when the first succeeds, since value_or takes its argument
    // already worked out.
    return DateTime::Parse(text).value_or(DateTime::TryParseServerText(text).value_or(DateTime()));
}

std::string QuestBookInfo::Limit() const {
    // Option 1 reads the value as a number, so "30" hands 30 to ConvertDisplayLimit and unreadable
    // text hands it 0; option 2 reads it as a date. Any other option gives an empty text, which
    // GetDescript takes as no limit.
    if (TimeAttackOption == 1)
        return CustomFunction::ConvertDisplayLimit(Culture::ParseInt(TimeAttackValue).value_or(0));
    return TimeAttackOption == 2 ? CustomFunction::ConvertDisplayLimit(EndOf(TimeAttackValue)) : "";
}

std::string QuestBookInfo::GetDescript() const {
    std::string limit = Limit();
    if (limit.empty()) return Description;
    // The two line breaks leave one blank line between the description and the limit.
    return fmt::format("{}\n\n{}", Description, limit);
}
