/*
 * Answers lookups of catalogue records, icons, body types, faces and boxes, mostly straight from
 * the tables that BinaryDataReader holds. OnCreate prepares what is derived from them or kept
 * beside them: default looks, icon addresses, face variants for another skin tone and the yaw of
 * skeleton bones. The face table must therefore be filled before OnCreate, which walks it once.
 * Records are handed out as the shared objects themselves, so a change made through one lookup is
 * seen by the next. Coupons and currencies have no item row, so GetItemInfo makes records for them
 * and keeps these in m_made.
 */
#include "data/catalogue/item_table.h"

#include "assets/bundle_loader.h"
#include "avatar/model/figure_char.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "platform/scene/log.h"
#include "platform/template/templates.h"
#include "shop/shop_records.h"

REFLECT(ItemTable, Component)

template <class Key, class T>
static T* EntryOf(const OrderedMap<Key, std::shared_ptr<T>>& table, const std::type_identity_t<Key>& key) {
    // The key type comes from the table alone, because type_identity_t keeps the second argument
    // out of the deduction. A missing key gives null and adds nothing to the table. The pointer is
    // borrowed: the shared_ptr in the table goes on owning the record.
    auto found = table.find(key);
    return found == table.end() ? nullptr : found->second.get();
}

void ItemTable::OnCreate() {
    // The loop counts through the enum's numbers, so every value from M1 up to and including F4
    // gets a look. A body type numbered outside that range would have no default.
    for (int figure = int(FIGURE::M1); figure <= int(FIGURE::F4); ++figure) {
        auto look = std::make_shared<FigureChar>();
        look->m_Figure = FIGURE(figure);
        m_Default.emplace(FIGURE(figure), look);
    }
    MakeIcons();
    BuildSubFaces();
    Categorize();
    // F1 and M2 are not noted here. GetDefaultRotY answers 0 and logs for a body type that has no
    // entry.
    for (FIGURE figure : {FIGURE::F2, FIGURE::F3, FIGURE::F4, FIGURE::M1, FIGURE::M3, FIGURE::M4})
        SetDefaultRotY(figure);
}

void ItemTable::OnDestroy() {
    UnloadItemDataBase();
}

// ---- Entries

PartsInfo* ItemTable::GetPartsItem(int id) const {
    return EntryOf(BinaryDataReader::dicPartsInfo, id);
}
AccessoryInfo* ItemTable::GetAccItem(int id) const {
    return EntryOf(BinaryDataReader::dicAccInfos, id);
}
SetInfo* ItemTable::GetSetItem(int id) const {
    return EntryOf(BinaryDataReader::dicSetInfos, id);
}
GeneralInfo* ItemTable::GetGeneralItem(int id) const {
    return EntryOf(BinaryDataReader::dicGeneralInfos, id);
}
BlueprintInfo* ItemTable::GetBlueprintInfo(int id) const {
    return EntryOf(BinaryDataReader::dicBluePrintTable, id);
}
MaterialInfo* ItemTable::GetMaterialInfo(int id) const {
    return EntryOf(BinaryDataReader::dicMaterialTable, id);
}
CoupleInfo* ItemTable::GetCoupleInfo(int id) const {
    return EntryOf(BinaryDataReader::dicCoupleItemTable, id);
}
ProfileItemInfo* ItemTable::GetProfileItemInfo(int id) const {
    return EntryOf(BinaryDataReader::dicProfileItemInfo, id);
}
FamProfileItemInfo* ItemTable::GetFamProfileItemInfo(int id) const {
    return EntryOf(BinaryDataReader::dicFamProfileItemInfo, id);
}
QuestBookInfo* ItemTable::GetQuestBookInfo(int id) const {
    return EntryOf(BinaryDataReader::dicQuestBookTable, id);
}
JewelInfo* ItemTable::GetJewelInfo(int id) const {
    return EntryOf(BinaryDataReader::dicJewelTable, id);
}
// Rows of the guild shop and coupons go out as shared_ptr, so a caller may hold one longer than
// the table does. The raw pointers above give no such hold.
std::shared_ptr<FamItemInfo> ItemTable::GetFamInfo(int id) const {
    return BinaryDataReader::dicFamItemTable.get(id);
}
std::shared_ptr<CouponTableInfo> ItemTable::GetCouponInfo(int id) const {
    return BinaryDataReader::dicCouponTable.get(id);
}

// These return the live tables, not copies. The map is const for the caller but the records in it
// are not, so writing to a record changes it for everyone.
const OrderedMap<int, std::shared_ptr<PartsInfo>>& ItemTable::GetPartsItem() const {
    return BinaryDataReader::dicPartsInfo;
}
const OrderedMap<int, std::shared_ptr<AccessoryInfo>>& ItemTable::GetAccItem() const {
    return BinaryDataReader::dicAccInfos;
}
const OrderedMap<int, std::shared_ptr<SetInfo>>& ItemTable::GetSetItem() const {
    return BinaryDataReader::dicSetInfos;
}
const OrderedMap<int, std::shared_ptr<GeneralInfo>>& ItemTable::GetGeneralItemInfo() const {
    return BinaryDataReader::dicGeneralInfos;
}
const OrderedMap<int, std::shared_ptr<MaterialInfo>>& ItemTable::GetMaterialItem() const {
    return BinaryDataReader::dicMaterialTable;
}
const OrderedMap<int, std::shared_ptr<BlueprintInfo>>& ItemTable::GetBluePrintItem() const {
    return BinaryDataReader::dicBluePrintTable;
}

// Tells body types from the other general items, such as boxes. GetEquipInfo relies on it to
// decide which general items can be worn.
bool ItemTable::ContainFigure(int id) const {
    const GeneralInfo* item = GetGeneralItem(id);
    return item && item->Type == GENERAL_TYPE::BONE;
}

// Walks the whole table and returns the first match in its order. The body type must be equal, so
// an item for COMMON is found only when COMMON is asked for.
AccessoryInfo* ItemTable::GetAccItem(const std::string& emotionId, FIGURE figure) const {
    for (const auto& [id, item] : BinaryDataReader::dicAccInfos)
        if (item->Figure == figure && item->AssetName() == emotionId) return item.get();
    return nullptr;
}

// Unlike the accessory lookup, this compares FileName and lets COMMON items serve every body type.
// When a COMMON item and one for the exact body type both match, the earlier in the table wins.
ProfileItemInfo* ItemTable::GetProfileItemInfo(const std::string& emotionName, FIGURE figure) const {
    for (const auto& [id, item] : BinaryDataReader::dicProfileItemInfo)
        if ((item->Figure == figure || item->Figure == FIGURE::COMMON) && item->FileName == emotionName)
            return item.get();
    return nullptr;
}

// Knows only the kinds that have a table of item records. Currencies and coupons end in the
// default case and give null; the overload for TABLE_TYPE makes records for those.
ItemInfo* ItemTable::GetItemInfo(eItemType type, int id) const {
    switch (type) {
        case eItemType::Item_Parts:
            return GetPartsItem(id);
        case eItemType::Item_Acce:
            return GetAccItem(id);
        case eItemType::Item_Gene:
            return GetGeneralItem(id);
        case eItemType::Item_Set:
            return GetSetItem(id);
        case eItemType::Item_Material:
            return GetMaterialInfo(id);
        case eItemType::Item_Blueprint:
            return GetBlueprintInfo(id);
        case eItemType::Item_Couple:
            return GetCoupleInfo(id);
        case eItemType::Item_FamProfile:
            return GetFamProfileItemInfo(id);
        case eItemType::Item_Profile:
            return GetProfileItemInfo(id);
        case eItemType::Item_QuestBook:
            return GetQuestBookInfo(id);
        default:
            return nullptr;
    }
}

ItemInfo* ItemTable::GetItemInfo(TABLE_TYPE type, int id) {
    struct Currency {
        TABLE_TYPE type;
        std::shared_ptr<ABInfo> ItemTable::*icon;
        TextEnum name;
    };
    // The list is static and thus shared by all instances, so it holds pointers to members and
    // text keys rather than icons and names. Both are resolved at each call, against this object
    // and the text manager.
    static const Currency currencies[] = {
        {TABLE_TYPE::NONE, &ItemTable::m_BeatIcon, TextEnum::Beat},
        {TABLE_TYPE::NPC_COIN, &ItemTable::m_NpcCoinIcon, TextEnum::NPCSHOP},
        {TABLE_TYPE::THANK_COIN, &ItemTable::m_ThanksCoinIcon, TextEnum::ThanksShop},
        {TABLE_TYPE::WHALE_COIN, &ItemTable::m_WhileCoinIcon, TextEnum::WhaleCoin},
        {TABLE_TYPE::PET_COIN, &ItemTable::m_PetCoinIcon, TextEnum::PetCoin},
        {TABLE_TYPE::ARCADE_COIN, &ItemTable::m_ArcadeCoinIcon, TextEnum::ArcadeCoin},
        {TABLE_TYPE::EXP, &ItemTable::m_ExpIcon, TextEnum::Exp},
        {TABLE_TYPE::COUPLE_POINT, &ItemTable::m_LoveIcon, TextEnum::Ranking_TypeList08_CouplePointRanking},
        {TABLE_TYPE::BONUS_CASH, &ItemTable::m_SubCashIcon, TextEnum::BonusCash},
        {TABLE_TYPE::CASH, &ItemTable::m_CashIcon, TextEnum::Cash},
        {TABLE_TYPE::FAM_BEAT, &ItemTable::m_FamBeatIcon, TextEnum::FamBeat},
        {TABLE_TYPE::FAM_CASH, &ItemTable::m_FamCashIcon, TextEnum::FamCash},
        {TABLE_TYPE::LUCKY_COIN, &ItemTable::m_LuckyCoinIcon, TextEnum::LuckyCoin},
        {TABLE_TYPE::GOLD, &ItemTable::m_GoldIcon, TextEnum::Gold},
    };
    // Coupons have a table of their own, whose rows are not ItemInfo, so a record is made from the
    // row. They must be handled before the cast below.
    if (type == TABLE_TYPE::DISCOUNT_COUPON || type == TABLE_TYPE::DISCOUNT_COUPON_ALL) {
        auto coupon = GetCouponInfo(id);
        if (!coupon) return nullptr;
        // It takes both a period and a full discount to count as a change coupon: a period with a
        // rate of 100 gets the change icon, a period with a rate of 50 the discount icon.
        bool isChange = coupon->Day != DAY::NONE && coupon->DiscountRate == 100;
        return Made(type, id, isChange ? m_ChangeCouponSimpleIcon : m_DiscountCouponSimpleIcon, coupon->ItemName, "");
    }
    for (const Currency& currency : currencies) {
        if (currency.type != type) continue;
        // The id of a currency ends up as its description: GOLD with id 500 gives a record whose
        // Description is "500". Each different id therefore adds a record of its own to m_made.
        return Made(type, id, this->*currency.icon, TextManager::GetText(currency.name), std::to_string(id));
    }
    // The cast holds only while both enums give the same number to each kind that has a table.
    // Keep them in step when adding a kind.
    return GetItemInfo(eItemType(type), id);
}

// A record for what has no row. It is kept, so that it lives as long as any other entry.
ItemInfo* ItemTable::Made(TABLE_TYPE type, int id, const std::shared_ptr<ABInfo>& icon, std::string name,
                          std::string text) {
    // A repeated request refills the record already there, so pointers handed out earlier stay
    // valid and show the new values. ID and TableType are not filled in, so the key cannot be read
    // back from the record.
    auto& made = m_made[{type, id}];
    if (!made) made = std::make_unique<ItemInfo>();
    made->IconABInfo = icon;
    made->ItemName = name;
    made->Description = text;
    return made.get();
}

EquipInfo* ItemTable::GetEquipInfo(TABLE_TYPE type, int id) const {
    switch (type) {
        case TABLE_TYPE::PARTS:
            return GetPartsItem(id);
        case TABLE_TYPE::ACCESSORY:
            return GetAccItem(id);
        case TABLE_TYPE::SET:
            return GetSetItem(id);
        case TABLE_TYPE::GENERAL:
            // Every GeneralInfo is an EquipInfo by type, but only body types count as equipment
            // here. A box gives null even though its row exists.
            return ContainFigure(id) ? GetGeneralItem(id) : nullptr;
        default:
            return nullptr;
    }
}

// Materials and blueprints are the records derived from ConsumeInfo. A quest book is a plain
// ItemInfo, so it gives null here.
ConsumeInfo* ItemTable::GetComsumeInfo(TABLE_TYPE type, int id) const {
    if (type == TABLE_TYPE::MATERIAL) return GetMaterialInfo(id);
    if (type == TABLE_TYPE::BLUEPRINT) return GetBlueprintInfo(id);
    return nullptr;
}

// ---- Icons

std::shared_ptr<ABInfo> ItemTable::IconAddress(const std::string& fileName) {
    // One name serves as both the asset and the last part of the path: "goldicon_icon" is looked
    // for under "/QuaveraM/(os)/itemicon/goldicon_icon". The "(os)" goes into the address as it
    // stands.
    return std::make_shared<ABInfo>(fileName, 1, "/QuaveraM/(os)/itemicon/" + fileName);
}

void ItemTable::MakeIcons() {
    m_BeatIcon = IconAddress("beaticon_icon");
    m_CashIcon = IconAddress("cashicon_icon");
    m_SubCashIcon = IconAddress("icon_cash_bonus_icon");
    m_ExpIcon = IconAddress("expicon_icon");
    m_DiscountCouponIcon = IconAddress("discount_coupon_icon");
    m_ChangeCouponIcon = IconAddress("discount_change_icon");
    m_LoveIcon = IconAddress("lovepointicon_icon");
    m_LuckyCoinIcon = IconAddress("luckycoin_icon");
    m_GoldIcon = IconAddress("goldicon_icon");
    m_FamBeatIcon = IconAddress("icon_fambeat_icon");
    m_FamCashIcon = IconAddress("icon_famcash_icon");
    m_DiscountCouponSimpleIcon = IconAddress("discount_coupon_quest_icon");
    // Here the bundle and the asset inside it have different names, so the asset name is replaced
    // after the address is built. The path keeps ending in "discount_coupon_quest_icon".
    m_DiscountCouponSimpleIcon->AssetName = "discount_coupon_icon";
    m_ChangeCouponSimpleIcon = IconAddress("discount_change_quest_icon");
    m_ChangeCouponSimpleIcon->AssetName = "discount_change_icon";
    m_Gacha_fail_Icon = IconAddress("gacha_fail_icon");
    m_Gacha_initialization_Icon = IconAddress("gacha_replay_icon");
    m_RecycleIcon = IconAddress("recyclecoin_icon");
    m_NpcCoinIcon = IconAddress("mscoin_icon");
    m_ThanksCoinIcon = IconAddress("tscoin_icon");
    m_WhileCoinIcon = IconAddress("whalecoin_icon");
    m_ArcadeCoinIcon = IconAddress("arcadecoinicon_icon");
    m_PetCoinIcon = IconAddress("petcoin_icon");
}

// Fixed icons are the shared objects made by MakeIcons, so a caller that writes to one changes it
// everywhere. Before MakeIcons has run they are null.
std::shared_ptr<ABInfo> ItemTable::GetIconABInfo(eItemType type, int id) const {
    switch (type) {
        case eItemType::Item_Beat:
            return m_BeatIcon;
        case eItemType::Item_NpcCoin:
            return m_NpcCoinIcon;
        case eItemType::Item_ThanksCoin:
            return m_ThanksCoinIcon;
        case eItemType::Item_WhaleCoin:
            return m_WhileCoinIcon;
        case eItemType::Item_PetCoin:
            return m_PetCoinIcon;
        case eItemType::Item_ArcadeCoin:
            return m_ArcadeCoinIcon;
        case eItemType::Item_RecycleCoin:
            return m_RecycleIcon;
        case eItemType::Item_Exp:
            return m_ExpIcon;
        case eItemType::Item_Love:
            return m_LoveIcon;
        case eItemType::item_BonusCash:
            return m_SubCashIcon;
        case eItemType::Item_Cash:
            return m_CashIcon;
        case eItemType::Item_LuckyCoin:
            return m_LuckyCoinIcon;
        case eItemType::Item_Gold:
            return m_GoldIcon;
        case eItemType::Item_Coupon: {
            auto coupon = GetCouponInfo(id);
            if (!coupon) return nullptr;
            // In this lookup the period alone decides; the discount rate plays no part.
            return coupon->Day != DAY::NONE ? m_ChangeCouponIcon : m_DiscountCouponIcon;
        }
        default: {
            // Null can mean either that there is no such row or that the row has no icon address.
            const ItemInfo* item = GetItemInfo(type, id);
            return item ? item->IconABInfo : nullptr;
        }
    }
}

std::shared_ptr<ABInfo> ItemTable::GetGachaABInfo(int kind) const {
    return kind == 7 ? m_Gacha_initialization_Icon : kind == 6 ? m_Gacha_fail_Icon : nullptr;
}

// ---- Body types

FIGURE ItemTable::GetFigure(std::string_view fileName) {
    static constexpr std::pair<std::string_view, FIGURE> skeletons[] = {
        {"Bone_male", FIGURE::M1},    {"Bone_female", FIGURE::F1},  {"Bone_male2", FIGURE::M2},
        {"Bone_female2", FIGURE::F2}, {"Bone_male3", FIGURE::M3},   {"Bone_female3", FIGURE::F3},
        {"Bone_male4", FIGURE::M4},   {"Bone_female4", FIGURE::F4},
    };
    for (const auto& [name, figure] : skeletons)
        if (name == fileName) return figure;
    // An unknown name cannot be told from "Bone_female", since both give F1. The comparison is
    // exact, case included.
    return FIGURE::F1;
}

// The reverse of GetFigureInfo. An id of 0 stands for a body type without an item.
int ItemTable::GetFigureID(FIGURE figure) const {
    const GeneralInfo* item = m_FigureItem.get(figure);
    return item ? item->ID : 0;
}

FIGURE ItemTable::GetFigureInfo(int id) const {
    // The map is keyed by body type, so finding one by id means walking it. Its entries must not
    // be null, as the id is read straight through them.
    for (const auto& [figure, item] : m_FigureItem)
        if (item->ID == id) return figure;
    return FIGURE::NONE;
}

std::shared_ptr<FigureChar> ItemTable::GetDefaultFigureInfo(FIGURE figure) const {
    auto look = m_Default.get(figure);
    // Each call makes a new copy, so a caller can assign to the fields of its look without
    // altering the default that later callers start from.
    return look ? std::make_shared<FigureChar>(*look) : nullptr;
}

FigureChar_Slot ItemTable::GetDefaultFigureInfoSlot(FIGURE figure) const {
    Ref<InventoryTable> inventory = ItemManager::Inventory();
    // While there is no inventory the answer is a default-constructed slot, not an error.
    return inventory ? inventory->GetDefaultPartsSlot(figure) : FigureChar_Slot();
}

int ItemTable::GetLoadingClothes(FIGURE figure) const {
    switch (figure) {
        case FIGURE::M1:
            return 6;
        case FIGURE::F2:
            return 3;
        case FIGURE::M3:
            return 7;
        case FIGURE::F3:
            return 4;
        case FIGURE::M4:
            return 8;
        case FIGURE::F4:
            return 5;
        default:
            // Body types without a case, F1 and M2 among them, share the answer 0.
            return 0;
    }
}

void ItemTable::SetDefaultRotY(FIGURE figure) {
    // The entry is created before the skeleton is looked up, so a body type without a template is
    // left with an empty one. GetDefaultRotY then reports the bone as missing, not the body type.
    auto& yaws = m_DefaultRotY[figure];
    // A lambda cannot name itself, so it receives itself as the first argument in order to descend
    // to the children. The return type has to be written out, because the recursive call comes
    // before it could be deduced.
    auto note = [&](auto& self, const SceneObject& bone) -> void {
        yaws.emplace(bone.Name(), bone.Euler().y);
        for (Ref<SceneObject> child : bone.Children()) self(self, *child);
    };
    std::string name = fmt::format("BIP/{}_BIP", EnumName(figure));
    if (const SceneObject* skeleton = Templates::Has(name) ? Templates::Get(name) : nullptr) note(note, *skeleton);
}

// Both misses are logged and give 0, which is also a possible yaw, so the result alone does not
// tell whether the bone was found.
float ItemTable::GetDefaultRotY(FIGURE figure, const std::string& bone) const {
    auto bones = m_DefaultRotY.find(figure);
    if (bones == m_DefaultRotY.end()) {
        Log::Error("m_DefaultRotY에 해당하는 체형이 없습니다. : {}", EnumName(figure));
        return 0;
    }
    auto angle = bones->second.find(bone);
    if (angle == bones->second.end()) {
        Log::Error("m_DefaultRotY_{}에 해당하는 체형이 없습니다. : {}", EnumName(figure), bone);
        return 0;
    }
    return angle->second;
}

// ---- Faces

// A face has the variant for another skin tone only when all its textures have.
void ItemTable::BuildSubFaces() {
    for (const auto& [key, face] : BinaryDataReader::dicFaceInfos) {
        std::vector<std::shared_ptr<ABInfo_Face>> variants;
        for (const auto& texture : face) {
            // The suffix goes on asset name and path alike: "face_a" becomes "face_a_skin01" in
            // both. FaceName is not among the constructor's arguments here and is set separately.
            auto variant = std::make_shared<ABInfo_Face>(texture->AssetName + "_skin01", 0, texture->Path + "_skin01");
            variant->FaceName = texture->FaceName + "_skin01";
            Ref<BundleLoader> loader = BundleLoader::Present();
            // Stopping at the first missing bundle leaves the list short, and the size check below
            // then drops the face. With three textures of which the second is missing, one variant
            // stands against three. Without a loader every face that has textures is dropped, so
            // the loader must exist before OnCreate.
            if (!loader || !loader->IsAssetBundle(*variant)) break;
            variants.push_back(variant);
        }
        if (variants.size() == face.size()) m_SubFaceTexture.emplace(key, std::move(variants));
    }
}

// The pointer leads into the table itself and is good only as long as that entry stays. Null means
// that the key is unknown.
const std::vector<std::shared_ptr<ABInfo_Face>>* ItemTable::GetFaceABInfoArray(const std::string& key) const {
    auto found = BinaryDataReader::dicFaceInfos.find(key);
    return found == BinaryDataReader::dicFaceInfos.end() ? nullptr : &found->second;
}

const std::vector<std::shared_ptr<ABInfo_Face>>* ItemTable::GetFaceABInfoArray(const PartsInfo* face) const {
    if (!face || !face->ABInfo) return nullptr;
    // One field marks a premium face and another names its textures: PremiumFacialAniType is
    // tested, PremiumFixedFace is the key. This comes first, so a premium face ignores
    // AniFilename.
    if (!face->PremiumFacialAniType.empty()) return GetFaceABInfoArray(face->PremiumFixedFace.str());
    // A face's own set goes before its asset name: with AniFilename "set_b" and asset "face_a" the
    // key is "set_b", and with no AniFilename it is "face_a".
    return GetFaceABInfoArray((face->AniFilename.empty() ? face->AssetName() : face->AniFilename).str());
}

const std::vector<std::shared_ptr<ABInfo_Face>>* ItemTable::GetFaceABInfoArray(int id) const {
    // An unknown id needs no check here, because the overload for records takes null and returns
    // null.
    return GetFaceABInfoArray(GetPartsItem(id));
}

std::shared_ptr<ABInfo> ItemTable::GetFaceModel(const std::string& mesh) const {
    return BinaryDataReader::dicFaceModel.get(mesh);
}

// ---- Boxes

std::vector<std::shared_ptr<BoxItemInfo>> ItemTable::GetRandomBox(int id) const {
    // The list is returned by value, so the caller may sort or cut it freely. Its entries are
    // shared pointers, though, and a change to one reaches whoever else holds it. The same goes
    // for the two below.
    return BinaryDataReader::GetRandombox(id);
}
std::vector<std::shared_ptr<BoxItemInfo>> ItemTable::GetPackageBox(int id) const {
    return BinaryDataReader::GetPackageboxTable(id);
}
std::vector<std::shared_ptr<BoxItemInfo>> ItemTable::GetSelectBox(int id) const {
    return BinaryDataReader::GetSelectBoxTable(id);
}
