#pragma once
#include "data/catalogue/small_item_records.h"
#include "data/inventory/item_table_class.h"
#include "platform/device/date_time.h"
#include "platform/scene/component.h"

struct EmotionInfo;
struct FigureChar;
struct FigureChar_Slot;
struct BoxItemInfo;
struct Paperdraw;
struct Reward_Attendance;
struct UserInfo;

// The item catalogue: the entry of every item by table type and id, its icon, and the lists that the shops show. It is
// built when the lobby is first built, from the tables of BinaryDataReader, whose rows it shares. What it hands out
// stays valid until the tables load again; a miss gives null, false or 0, never an error.
class ItemTable : public Component {
    COMPONENT(ItemTable)
public:
    template <class T>
    using Rows = OrderedMap<int, std::shared_ptr<T>>;
    using ItemList = std::vector<std::shared_ptr<ItemTableClass>>;

    void OnCreate() override;
    void OnDestroy() override;

    // ---- Entries
    // For currencies, points and coupons a record with icon and name; the id, an amount, is its description.
    ItemInfo* GetItemInfo(TABLE_TYPE type, int id);
    // Items only.
    ItemInfo* GetItemInfo(eItemType type, int id) const;
    // What can be worn: parts, accessories, sets and body types.
    EquipInfo* GetEquipInfo(TABLE_TYPE type, int id) const;
    ConsumeInfo* GetComsumeInfo(TABLE_TYPE type, int id) const;
    PartsInfo* GetPartsItem(int id) const;
    AccessoryInfo* GetAccItem(int id) const;
    SetInfo* GetSetItem(int id) const;
    GeneralInfo* GetGeneralItem(int id) const;
    BlueprintInfo* GetBlueprintInfo(int id) const;
    MaterialInfo* GetMaterialInfo(int id) const;
    CoupleInfo* GetCoupleInfo(int id) const;
    ProfileItemInfo* GetProfileItemInfo(int id) const;
    FamProfileItemInfo* GetFamProfileItemInfo(int id) const;
    QuestBookInfo* GetQuestBookInfo(int id) const;
    JewelInfo* GetJewelInfo(int id) const;
    bool IsJewel(int id) const { return GetJewelInfo(id) != nullptr; }
    std::shared_ptr<FamItemInfo> GetFamInfo(int id) const;
    std::shared_ptr<CouponTableInfo> GetCouponInfo(int id) const;
    // The first accessory with this asset name for the body type, and the first profile item with this file name that
    // fits it.
    AccessoryInfo* GetAccItem(const std::string& emotionId, FIGURE figure) const;
    ProfileItemInfo* GetProfileItemInfo(const std::string& emotionName, FIGURE figure) const;
    const Rows<PartsInfo>& GetPartsItem() const;
    const Rows<AccessoryInfo>& GetAccItem() const;
    const Rows<SetInfo>& GetSetItem() const;
    const Rows<GeneralInfo>& GetGeneralItemInfo() const;
    const Rows<MaterialInfo>& GetMaterialItem() const;
    const Rows<BlueprintInfo>& GetBluePrintItem() const;
    bool ContainParts(int id) const { return GetPartsItem(id) != nullptr; }
    bool ContainAcc(int id) const { return GetAccItem(id) != nullptr; }
    bool ContainSet(int id) const { return GetSetItem(id) != nullptr; }
    bool ContainEvent(int id) const { return GetGeneralItem(id) != nullptr; }
    bool ContainFigure(int id) const;

    // ---- Icons
    std::shared_ptr<ABInfo> GetIconABInfo(eItemType type, int id) const;
    std::shared_ptr<ABInfo> GetGachaABInfo(int kind) const;  // 6: nothing won, 7: the board starts anew
    static std::shared_ptr<ABInfo> IconAddress(const std::string& fileName);
    std::shared_ptr<ABInfo> GetdiscoundCoupon() const { return m_DiscountCouponIcon; }
    std::shared_ptr<ABInfo> GetChangeCoupon() const { return m_ChangeCouponIcon; }

    // ---- Body types. A body type is a general item named after its skeleton.
    static FIGURE GetFigure(std::string_view fileName);
    int GetFigureID(FIGURE figure) const;
    FIGURE GetFigureInfo(int id) const;
    // The look of a body type in the parts that everyone owns; none for one that has none.
    std::shared_ptr<FigureChar> GetDefaultFigureInfo(FIGURE figure) const;
    FigureChar_Slot GetDefaultFigureInfoSlot(FIGURE figure) const;
    int GetLoadingClothes(FIGURE figure) const;  // the set worn until the avatar's own parts are there
    // How far a bone is turned at rest, in degrees.
    float GetDefaultRotY(FIGURE figure, const std::string& bone) const;

    // ---- Faces
    // The textures of a face. Null for a face that has none.
    const std::vector<std::shared_ptr<ABInfo_Face>>* GetFaceABInfoArray(const PartsInfo* face) const;
    const std::vector<std::shared_ptr<ABInfo_Face>>* GetFaceABInfoArray(const std::string& key) const;
    const std::vector<std::shared_ptr<ABInfo_Face>>* GetFaceABInfoArray(int id) const;
    bool ExistSubFacial(const std::string& key) const {
        return m_SubFaceTexture.contains(key);
    }  // in another skin tone
    std::shared_ptr<ABInfo> GetFaceModel(const std::string& mesh) const;

    // ---- Boxes, for the local player's gender
    std::vector<std::shared_ptr<BoxItemInfo>> GetRandomBox(int id) const;
    std::vector<std::shared_ptr<BoxItemInfo>> GetPackageBox(int id) const;
    std::vector<std::shared_ptr<BoxItemInfo>> GetSelectBox(int id) const;

    // ---- The shops' lists. Their entries carry a table type and an id only, and those of the fam shop their row too.
    struct Lists {
        ItemList AllItem, NewItem, HotItem, TableHotItem, HairItem, FaceItem, TunicItem, PantsItem, ShoesItem, AccItem,
            SkinItem, SetItem, GeneralItem, BalloonItem, EffectItem, LimitedItem, PremiumItem, BroochItem,
            QuizTableItem;
    };
    Lists Male, Female;
    Lists FamMale, FamFemale;
    ItemList BlueprintItem, MaterialItem, EmotionItem, QuestBookItem;
    ItemList FamBlueprintItem, FamMaterialItem;
    ItemList TestItemList;  // on test servers

    // The server's ranking: ids by table type, the hottest first.
    void SetHotItemList(const OrderedMap<uint32_t, std::vector<int>>& ranking, int itemTotalCount);
    // The player has bought `buy` of a limited item on `day` (yyyymmdd).
    void UpdateLimitedItem(uint32_t uid, uint32_t day, uint32_t buy);

    // ---- The sale event
    struct Sale {
        bool onSale = false;
        DateTime startTime, endTime;
        int thisYear = 0;
        uint8_t thisYearSaleRate = 0, oneYearSaleRate = 0, twoYearsSaleRate = 0, threeYearsSaleRate = 0;
        std::array<bool, 12> OnSaleMonth{};  // of the items' release
        bool OnSaleHair = false, OnSaleFace = false, OnSaleTunic = false, OnSalePants = false, OnSaleShoes = false,
             OnSaleAcc = false, OnSaleSet = false;

        using Kind = std::pair<FILTER_TYPE, bool Sale::*>;
        static const std::array<Kind, 7> KINDS;  // of clothes, in the server's order
        bool Includes(FILTER_TYPE kind) const;
        bool Covers(const EquipInfo& item) const;  // whenever it was released
    };
    void SetSaleItem(Sale sale);  // the year is set here
    const Sale& SaleItem() const { return m_sale; }
    bool ExistSaleItem() const;
    int GetSaleRate(const ItemInfo& item) const;  // in percent

    // ---- Queries
    // The couple's items with the ones in use first, then owned ones, then those it can buy.
    std::vector<CoupleInfo*> GetCoupleItemList(COUPLE_TYPE type) const;
    std::vector<ProfileItemInfo*> GetProfileItemList(COUPLE_TYPE type) const;
    std::vector<FamProfileItemInfo*> GetFamProfileItemList(COUPLE_TYPE type) const;
    int GetGroupID(TABLE_TYPE type, int id) const;  // 0: in no group
    std::vector<ItemInfo*> GetGroupItem(TABLE_TYPE type, int group) const;
    bool IsHanveGroupItem(TABLE_TYPE type, int id) const;      // the player owns an item of its group
    std::vector<AccessoryInfo*> GetSameAccItem(int id) const;  // those that share its animation
    AccessoryInfo* GetAccItem_Slot(int slot) const;            // of the inventory
    std::shared_ptr<Paperdraw> GetPaperDrawGeneral(int id) const;
    bool FindFamAttandanceData(int itemId) const;
    std::shared_ptr<FamProfileItemInfo> GetFamAttendanceData(int id) const;
    std::vector<std::shared_ptr<Reward_Attendance>> GetRewardAttendanceData(int itemId) const;  // reports a miss
    std::vector<std::shared_ptr<Reward_Attendance>> GetRewardAttendanceListData(int itemId) const;
    std::shared_ptr<UserInfo> GetSpecialChar(int id) const;
    bool IsGeneralInEmotionItem(const ItemTableClass& item) const { return m_emotionIds.contains(item.ID); }
    // The emotes among them, or all others.
    ItemList GeneralInEmotionExcluding(GENDER gender, const ItemList& items, bool emotions) const;
    std::shared_ptr<RareInfo> GetRareInfo(FIGURE figure) const;
    const OrderedMap<uint32_t, std::shared_ptr<QuestBookQuest>>* GetQuestBookQuest(uint32_t questBookUID) const;
    ItemList GetQuestBook(const ItemList& items, bool isQuestBook) const;  // story books, or map books

    // ---- Pets
    std::shared_ptr<PetInfo> GetPetInfo(int accId) const;
    std::vector<int> GetPetIds(int accId) const;  // the stages of its life
    std::shared_ptr<PetLevel> PetMaxLevel() const;
    std::shared_ptr<PetLevel> PetLvel(int level) const;    // the highest for one beyond it
    std::shared_ptr<PetLevel> PetLevelExp(int exp) const;  // none below the first

    // ---- Recipes of alchemy and dyeing, from the item database or, without one, from the table
    static bool LoadItemDataBase(const std::string& path);
    static void UnloadItemDataBase();
    // Those that use the item, or the item group, as a material.
    std::vector<std::shared_ptr<CompositionTable>> GetCompositionMatrialTableData(TABLE_TYPE type, bool isGroup, int id,
                                                                                  bool isDyeing) const;
    std::shared_ptr<CompositionTable> GetCompositionTable(TABLE_TYPE type, int rewardId,
                                                          CompositionType composition) const;
    const std::vector<std::shared_ptr<CompositionTable>>& compositionTable() const;
    bool GetDyeingGroupID(TABLE_TYPE type, int id) const;  // can be dyed
    std::shared_ptr<DyeingTable> GetDyeingTable(TABLE_TYPE type, int group) const;

    // The magic closet's current draw.
    std::string m_NowRareName;
    AccessoryInfo* m_NowRare1 = nullptr;
    AccessoryInfo* m_NowRare2 = nullptr;
    uint32_t m_NowLuckyCoin = 0;

private:
    void BuildSubFaces();
    void SetDefaultRotY(FIGURE figure);
    void MakeIcons();
    ItemInfo* Made(TABLE_TYPE type, int id, const std::shared_ptr<ABInfo>& icon, std::string name, std::string text);

    void Categorize();
    void MarkLimitedItems();
    bool IsLimitedItem(const ItemInfo& item);
    void AddItemList(GENDER gender, ITEM_CONDITION condition, const std::shared_ptr<ItemTableClass>& entry);
    void AddParts();
    void AddAccessories();
    void AddSets();
    void AddGeneralItems();
    void AddFamItem(const std::shared_ptr<FamItemInfo>& row);

    OrderedMap<std::string, std::vector<std::shared_ptr<ABInfo_Face>>> m_SubFaceTexture;
    OrderedMap<FIGURE, GeneralInfo*> m_FigureItem;
    OrderedMap<FIGURE, std::shared_ptr<FigureChar>> m_Default;
    std::map<FIGURE, std::unordered_map<std::string, float>> m_DefaultRotY;
    std::unordered_set<int> m_emotionIds;
    std::vector<std::pair<TABLE_TYPE, int>> m_ranked;  // of the last ranking
    std::map<std::pair<TABLE_TYPE, int>, std::unique_ptr<ItemInfo>> m_made;
    Sale m_sale;

    std::shared_ptr<ABInfo> m_BeatIcon, m_CashIcon, m_SubCashIcon, m_ExpIcon, m_DiscountCouponIcon, m_ChangeCouponIcon,
        m_LoveIcon, m_LuckyCoinIcon, m_GoldIcon, m_FamBeatIcon, m_FamCashIcon, m_DiscountCouponSimpleIcon,
        m_ChangeCouponSimpleIcon, m_Gacha_fail_Icon, m_Gacha_initialization_Icon, m_RecycleIcon, m_NpcCoinIcon,
        m_ThanksCoinIcon, m_WhileCoinIcon, m_ArcadeCoinIcon, m_PetCoinIcon;
};
