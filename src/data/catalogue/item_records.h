#pragma once
#include "assets/address_records.h"
#include "avatar/model/look_types.h"
#include "data/catalogue/coupon_records.h"
#include "data/catalogue/item_types.h"
#include "data/tables/ordered_map.h"

// The entries of the item catalogue, one record for each kind of item. A table type and an id together name an item
// everywhere. Every screen sees the same record, so the fields marked as working state are seen by all of them too.

struct ItemInfo {
    std::shared_ptr<::ABInfo> ABInfo = std::make_shared<::ABInfo>();
    std::shared_ptr<::ABInfo> IconABInfo;
    std::shared_ptr<::ABInfo> IconActionAbInfo;
    std::shared_ptr<::ABInfo> MaskABInfo;  // of profile skins
    bool IsPreLoad = false;
    SharedText m_assetName;
    SharedText m_path;
    int m_version = 0;
    int ID = 0;
    SharedText ItemName;
    SharedText FileName;
    SharedText Description;
    SharedText Type;
    bool IsSellEnable = false;
    bool IsSaleEnable = false;  // takes part in the sale event
    ITEM_CONDITION Condition{};
    PRICE_TYPE PriceType{};
    int PriceDay = 0;
    int PriceWeek = 0;
    int PriceMonth = 0;
    int PriceIndefinite = 0;
    int PriceFixed = 0;
    DAY SelectDay{};  // working state: the period chosen in the purchase dialog or the cart
    int SelectCouponSlot = 0;
    TABLE_TYPE TableType{};
    GENDER Gender{};
    FIGURE Figure{};
    BUY_DATE BuyDate{};
    std::shared_ptr<::CouponInfo> CouponInfo;  // working state: chosen in the purchase dialog
    int CartCount = 0;                         // working state: entries in the cart
    int inventoryCount = 0;                    // working state: copies in the inventory
    int TotalLimit = 0;                        // most copies in inventory, warehouse and cart together
    std::vector<std::string> SharedTexture;
    int FameInfoID = -1;  // the guild-shop row that sells the item
    bool IsEquipableItem = false;
    eEvent_State EventState{};
    uint32_t LimitedItemType = 0;  // 1: limited for each account, 2: for each day
    uint32_t LimitedCount = 0;
    uint32_t BuyingCount = 0;  // working state: bought under the limit
    uint32_t BuyedDay = 0;     // working state: day of the last limited purchase
    bool IsSmallSizeIcon = false;
    bool IsReloadEnable = false;
    uint32_t Bonus_Exp = 0;
    uint32_t Bonus_Beat = 0;
    uint32_t Bonus_Fam = 0;
    uint32_t Bonus_Couple = 0;
    int HottestPoint = 0;  // working state: rank in the hot list, larger is hotter

    const SharedText& AssetName() const { return m_assetName; }
    const SharedText& Path() const { return m_path; }
    int Version() const { return m_version; }
    // These change the model's address too.
    void SetAssetName(const SharedText& name);
    void SetPath(const SharedText& path);
    void SetVersion(int version);

    // Copies in the inventory and in all warehouses; setting changes the inventory's share only.
    int InvenCount() const;
    void SetInvenCount(int count) { inventoryCount = count; }
    // With those in the cart.
    int TotalCount() const { return CartCount + InvenCount(); }
};

// What an avatar can wear. The clip names replace the avatar's own motions while it does.
struct EquipInfo : ItemInfo {
    EquipInfo() { IsEquipableItem = true; }

    SharedText AniFilename;  // the item's own set: of face textures, of ride or of rare animations
    SharedText AniFileNameIdle;
    SharedText ItemAni_Unuse;  // set when VIP rooms show their own idle and walk instead
    SharedText AniFileNameIdle2;
    SharedText AniFileNameIdle3;
    SharedText AniFileNameWalk;
    SharedText AniFileNameBegin;
    SharedText AniFileNameEnd;
    SharedText AniFileNameSpecial;
    SharedText AniFileNameSpecial2;
    SharedText AniFileNameSpecial3;
    SharedText ActionOn_AniFileNameIdle;  // these while the item's action mode is on
    SharedText ActionOn_AniFileNameIdle2;
    SharedText ActionOn_AniFileNameIdle3;
    SharedText ActionOn_AniFileNameWalk;
    SharedText ActionOn_AniFileNameBegin;
    SharedText ActionOn_AniFileNameEnd;
    SharedText ActionOn_AniFileNameSpecial;
    SharedText ActionOn_AniFileNameSpecial2;
    SharedText ActionOn_AniFileNameSpecial3;
    SharedText AddParticle_ParticleName;
    SharedText AddParticle_BipName;
    int LinkedItem = 0;
    float NametagHeight = 0;
    float SpeedRate = 1;
    uint8_t Day = 0;  // the day of release
    uint8_t Month = 0;
    uint32_t Year = 0;
};

// What is used up instead.
struct ConsumeInfo : ItemInfo {};

// Replaces one part of the body.
struct PartsInfo : EquipInfo {
    PartsInfo() {
        TableType = TABLE_TYPE::PARTS;
        TotalLimit = 1;
    }

    PARTS_TYPE Type{};
    PARTS_CATEGORY Category{};
    SharedText SharedMesh;  // the face model of a face; empty for the body type's own
    SharedText PremiumFixedFace;
    SharedText PremiumFacialAniType;  // not empty for a premium face
    bool IsTradeEnable = false;
    ItemFillterType ItemFilterType{};
    bool IsStyleGenderMALE = false;
    std::vector<::ColorFillter> ColorFillter;
    bool EmotionComposition = false;
    int ItemGroup = 0;
};

struct AccessoryInfo : EquipInfo {
    AccessoryInfo() {
        TableType = TABLE_TYPE::ACCESSORY;
        TotalLimit = 1;
    }

    ACCESSORY_TYPE Type{};
    ACCESSORY_CATEGORY Category{};
    bool IsFixedPos = false;
    float FixedPosx = 0;
    float FixedPosy = 0;
    float FixedPosz = 0;
    float ProfileCamPos = 0;
    float BalloonDepth = 0;
    bool IsFixedScale = false;
    float FixedScale = 0;
    float StartAngle = 0;
    SharedText BoneFile;
    int Premium = 0;
    bool EmotionComposition = false;
    SharedText OnLink;  // link names of a ride, separated by "|"
    bool Front_Fix = false;
    float NoneBipAddPosX = 0;
    float NoneBipAddPosY = 0;
    float NoneBipAddPosZ = 0;
    bool UseBlending = false;
    bool IsTradeEnable = false;
    ItemFillterType ItemFilterType{};
    bool IsStyleGenderMALE = false;
    int ItemGroup = 0;
    float SkinBlendValue = 0;
    std::vector<::ColorFillter> ColorFillter;

    glm::vec3 AddPosition() const { return {NoneBipAddPosX, NoneBipAddPosY, NoneBipAddPosZ}; }
};

// Dresses several parts of the body at once.
struct SetInfo : EquipInfo {
    SetInfo() {
        TableType = TABLE_TYPE::SET;
        TotalLimit = 1;
    }

    SET_TYPE Type{};
    SET_CATEGORY Category{};
    int ItemGroup = 0;
    bool IsTradeEnable = false;
    ItemFillterType ItemFilterType{};
    bool IsStyleGenderMALE = false;
    std::vector<::ColorFillter> ColorFillter;
    bool Emotion_Composition = false;
};

// Body types, boxes, premium items and whatever else is used.
struct GeneralInfo : EquipInfo {
    GeneralInfo() { TableType = TABLE_TYPE::GENERAL; }

    GENERAL_TYPE Type{};
    GENERAL_CATEGORY Category{};
    SharedText GeneralItemType;  // "Premium", "Randombox", "Selectbox", "Packagebox", "UseItem" ...
    int ItemGroup = 0;           // for boxes the list of their contents
    int RandomBox_LuckyCoin = 0;
    int RandomBox_MaxDraw = 0;
};

// One item that a blueprint can create.
struct CreateItemInfo {
    int UID = 0;
    int ID = 0;  // the blueprint
    GENDER Gender{};
    FIGURE Figure{};
    std::string Sender;
    std::string Subject;
    std::string Message;
    TABLE_TYPE Type{};
    int ItemNum = 0;
    DAY Day{};
};

struct BlueprintInfo : ConsumeInfo {
    BlueprintInfo() {
        TableType = TABLE_TYPE::BLUEPRINT;
        TotalLimit = 1;
    }

    RATING_TYPE RatingType{};
    int LimitLevel = 0;
    OrderedMap<int, int> Materials;  // how many of each material it takes
    std::vector<std::shared_ptr<CreateItemInfo>> Optional;
    bool IsTradeEnable = false;
    bool IsPresentEnable = false;
};

struct MaterialInfo : ConsumeInfo {
    MaterialInfo() { TableType = TABLE_TYPE::MATERIAL; }

    RATING_TYPE RatingType{};
    int ItemGroup = 0;
    int SingleLimit = 0;
    int LimitLevel = 0;
    bool IsTradeEnable = false;
};

struct CoupleInfo : EquipInfo {
    CoupleInfo() { TableType = TABLE_TYPE::COUPLE; }

    COUPLE_TYPE Type{};
    COUPLE_CATEGORY Category{};
    int ItemGroup = 0;
    int PerExp = 0;
    int PerBeat = 0;
    int AddFamPoint = 0;
    int AddCouplePoint = 0;
    int LimitLevel = 0;
    bool IsUsed = false;     // working state: the couple uses it
    bool IsBuyable = false;  // working state: the couple's level is high enough
    float cameraPositionX = 0;
    float cameraPositionY = 1.027771f;
    float cameraPositionZ = -2.777778f;
    float CameraRotationX = 0;
    float CameraRotationY = 0;
    float CameraRotationZ = 0;
    float CameraSize = 1.4f;

    glm::vec3 CameraPosition() const { return {cameraPositionX, cameraPositionY, cameraPositionZ}; }
    void SetCameraPosition(glm::vec3 to) {
        std::tie(cameraPositionX, cameraPositionY, cameraPositionZ) = std::tie(to.x, to.y, to.z);
    }
    glm::vec3 CameraRotation() const { return {CameraRotationX, CameraRotationY, CameraRotationZ}; }
    void SetCameraRotation(glm::vec3 to) {
        std::tie(CameraRotationX, CameraRotationY, CameraRotationZ) = std::tie(to.x, to.y, to.z);
    }
};

// Dresses a player's profile.
struct ProfileItemInfo : EquipInfo {
    ProfileItemInfo() { TableType = TABLE_TYPE::PROFILEITEM; }

    COUPLE_TYPE Type{};
    COUPLE_CATEGORY Category{};
    int ItemGroup = 0;
    int PerExp = 0;
    int PerBeat = 0;
    int AddFamPoint = 0;
    int AddCouplePoint = 0;
    int CameraType = 0;
    int LimitLevel = 0;
    bool IsUsed = false;     // working state
    bool IsBuyable = false;  // working state
};

// Dresses a guild's profile. Its table type is that of profile items.
struct FamProfileItemInfo : EquipInfo {
    FamProfileItemInfo() { TableType = TABLE_TYPE::PROFILEITEM; }

    COUPLE_TYPE Type{};
    COUPLE_CATEGORY Category{};
    int ItemGroup = 0;
    int PerExp = 0;
    int PerBeat = 0;
    int AddFamPoint = 0;
    int AddCouplePoint = 0;
    int CameraType = 0;
    int LimitLevel = 0;
    bool IsUsed = false;     // working state
    bool IsBuyable = false;  // working state
};

// Offers an item of the catalogue in the guild shop, at guild prices.
struct FamItemInfo {
    int ID = 0;
    TABLE_TYPE TableType{};
    int SubID = 0;  // the item sold
    int FamLevel = 0;
    bool IsSellEnable = false;
    PRICE_TYPE PriceType{};
    int PriceDay = 0;
    int PriceWeek = 0;
    int PriceMonth = 0;
    int PriceIndefinite = 0;
    DAY SelectDay{};                             // working state
    std::shared_ptr<::CouponInfo> m_CouponInfo;  // working state

    // Without one of its own, the row takes the coupon of slot 0.
    std::shared_ptr<::CouponInfo> CouponInfo();
    void SetCouponInfo(std::shared_ptr<::CouponInfo> coupon) { m_CouponInfo = std::move(coupon); }
};

// A list of quests with a reward for all of them. Books of the type "Map" feed the quest map.
struct QuestBookInfo : ItemInfo {
    QuestBookInfo() { TableType = TABLE_TYPE::QUEST_BOOK; }

    uint8_t TimeAttackOption = 0;  // 1: the value is a duration in seconds, 2: an end date
    std::string TimeAttackValue;
    bool SkipOption = false;  // can be completed at once for the skip price
    PRICE_TYPE SkipPriceType{};
    uint32_t SkipPrice = 0;
    RATING_TYPE RatingType{};
    uint32_t LimitLevel = 0;
    uint8_t Day = 0;
    uint8_t Month = 0;
    uint32_t Year = 0;
    bool IsTradeEnable = false;
    std::vector<TABLE_TYPE> ManItemType;  // the rewards, as parallel lists
    std::vector<int> ManItemSeq;
    std::vector<BUY_DATE> ManItemOwner;
    std::vector<TABLE_TYPE> WomanItemType;
    std::vector<int> WomanItemSeq;
    std::vector<BUY_DATE> WomanItemOwner;
    std::shared_ptr<CustomABInfo> UI_Info;  // the map's screen

    bool IsMap() const { return Type == "Map"; }
    std::string Limit() const;        // how long there is for it, or until when; empty for one without an end
    std::string GetDescript() const;  // the description, with the limit below it when there is one
};

struct QuestBookQuest {
    uint32_t questUID = 0;
    uint32_t QuestBookUID = 0;
    int QuestOrder = 0;
    uint32_t QuestCount = 0;  // what the count must reach
    std::string Description;
    int Man_itemtype = 0;
    int Man_itemseq = 0;
    int Man_itemowner = 0;
    int Woman_itemtype = 0;
    int Woman_itemseq = 0;
    int Woman_itemowner = 0;
};
