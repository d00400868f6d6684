#include "core/rules/custom_function_looks.h"

#include "app/scene_manager.h"
#include "assets/asset_bundle_loader.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_items.h"
#include "core/rules/helper.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"
#include "room/room_records.h"
#include "social/ranking/play_data.h"

namespace {

// The parts of a body that have items of their own, with their place in a look.
struct PartPlace {
    PARTS_TYPE type;
    int FigureChar::*id;
};
constexpr PartPlace FACE{PARTS_TYPE::PART_FACE, &FigureChar::m_Face};
constexpr PartPlace HAIR{PARTS_TYPE::PART_HAIR, &FigureChar::m_Hair};
constexpr PartPlace TUNIC{PARTS_TYPE::PART_TUNIC, &FigureChar::m_Tunic};
constexpr PartPlace PANTS{PARTS_TYPE::PART_PANTS, &FigureChar::m_Pants};
constexpr PartPlace SHOES{PARTS_TYPE::PART_SHOES, &FigureChar::m_Shoes};

// The numbers of a look's text, one after another. A field may hold a second one after "|".
class LookText {
public:
    explicit LookText(std::string_view text) : m_fields(Text::Split(text, ',')) {}
    // Each call within the text uses up one field, even one that it refuses. "20|3" returns 20 and
    // leaves 3 for Second() until the next call; "1|2|3", or a second part that isn't a number,
    // returns nothing, as does the end of the text.
    std::optional<int> Next() {
        m_second.reset();
        if (m_place >= m_fields.size()) return std::nullopt;
        std::vector<std::string> numbers = Text::Split(m_fields[m_place++], '|');
        if (numbers.size() == 2) m_second = Culture::ParseInt(numbers[1]);
        if (numbers.size() > 2 || (numbers.size() == 2 && !m_second)) return std::nullopt;
        return Culture::ParseInt(numbers[0]);
    }
    std::optional<int> Second() const { return m_second; }

private:
    std::vector<std::string> m_fields;
    size_t m_place = 0;
    std::optional<int> m_second;
};

// The order must stay that of the readers' loops. The closing comma lets the caller append the
// count directly.
std::string NumbersOf(const FigureChar& look) {
    return fmt::format("{},{},{},{},{},{},", look.m_Hair, look.m_Face, look.m_Tunic, look.m_Pants, look.m_Shoes,
                       look.m_Set);
}

}  // namespace

namespace CustomFunction {

// Keeps what was read before the first bad field, so the caller gets a look in any case and only
// the log tells that it was cut short. Part and accessory IDs aren't checked against the catalogue
// here, unlike in CostumeConverter.
FigureChar GetFigure(const std::string& text) {
    FigureChar look;
    LookText numbers(text);
    bool isWhole = true;
    // The first failure sticks: once isWhole is false, later calls return nothing without reading,
    // so numbers behind a bad field can't end up in the wrong place.
    auto next = [&] {
        std::optional<int> number = isWhole ? numbers.Next() : std::nullopt;
        isWhole = number.has_value();
        return number;
    };
    if (auto item = next(); item && ItemManager::Item()) look.m_Figure = ItemManager::Item()->GetFigureInfo(*item);
    for (PartPlace part : {HAIR, FACE, TUNIC, PANTS, SHOES})
        if (auto id = next()) look.*part.id = *id;
    if (auto set = next(); set && *set != -1) look.SetSet(*set);
    int count = next().value_or(0);
    // Testing isWhole ends the loop early when the count promises more accessories than the text
    // holds.
    for (int i = 0; i < count && isWhole; ++i)
        if (auto id = next()) look.AddAcc(*id);
    if (!isWhole) Log::Error("CustomFunction.GetFigure(string _str), _str : {}", text);
    return look;
}

std::shared_ptr<UserInfo> PlayDataToUserInfo(const PlayData& record) {
    auto user = std::make_shared<UserInfo>();
    user->m_UID = record.UserUID;
    user->SetNickName(record.UserName);
    user->m_FigureChar = record.Costume.value_or(FigureChar());
    user->Gender = GetGender(user->Figure());
    user->Level = 0;
    user->m_EnterType = ENTER_TYPE::PLAYER;
    return user;
}

// Returns null at the first field that is missing or unknown to the catalogue. The slot is cleared
// at the start and filled along the way, so after a null result it may hold only some of the
// places and shouldn't be used.
std::shared_ptr<FigureChar> CostumeConverter(const std::string& text, FigureChar_Slot& slot) {
    slot.Clear();
    Ref<ItemTable> catalogue = ItemManager::Item();
    // One body type, five parts, the set and the count make 1 + 5 + 1 + 1 = 8 fields, each closed
    // by a comma, so a text with fewer commas can't be whole.
    constexpr int fixedFields = 8;
    if (!catalogue || std::ranges::count(text, ',') < fixedFields) return nullptr;
    LookText numbers(text);
    auto look = std::make_shared<FigureChar>();
    auto figure = numbers.Next();
    if (!figure || !catalogue->ContainFigure(*figure)) return nullptr;
    look->m_Figure = catalogue->GetFigureInfo(*figure);
    for (PartPlace part : {HAIR, FACE, TUNIC, PANTS, SHOES}) {
        auto id = numbers.Next();
        if (!id || !catalogue->ContainParts(*id)) return nullptr;
        (*look).*part.id = *id;
    }
    auto set = numbers.Next();
    if (!set || (*set != -1 && !catalogue->ContainSet(*set))) return nullptr;
    if (*set != -1) look->SetSet(*set);
    auto count = numbers.Next();
    if (!count) return nullptr;
    for (int i = 0; i < *count; ++i) {
        auto id = numbers.Next();
        if (!id || !catalogue->ContainAcc(*id)) return nullptr;
        look->AddAcc(*id);
        if (auto place = numbers.Second()) slot.SetAcc(*place, *id);
    }
    return look;
}

// Writes what the reader above takes. Figure 1 with the parts 10 to 14, no set and accessory 20 in
// place 3 gives "1,10,11,12,13,14,-1,1,20|3,". Without a slot the "|3" is left out.
std::string CostumeConverter(const FigureChar& look, const FigureChar_Slot* slot) {
    int figure = ItemManager::Item() ? ItemManager::Item()->GetFigureID(look.m_Figure) : 0;
    std::string text = fmt::format("{},{}{},", figure, NumbersOf(look), look.AccCount());
    for (int id : look.GetAll_AccID()) {
        const AccessoryInfo* info = ItemManager::Item() ? ItemManager::Item()->GetAccItem(id) : nullptr;
        text += std::to_string(id);
        if (slot && info && slot->m_Acc.contains(info->Type)) text += fmt::format("|{}", slot->m_Acc.get(info->Type));
        text += ",";
    }
    return text;
}

FigureChar CopyFigureChar(const FigureChar& look) {
    FigureChar copy;
    copy.m_Figure = look.m_Figure;
    for (PartPlace part : {HAIR, FACE, TUNIC, PANTS, SHOES}) copy.*part.id = look.*part.id;
    copy.m_Set = look.m_Set;
    copy.m_SetType = look.m_SetType;
    for (int id : look.GetAll_AccID()) copy.AddAcc(id);
    return copy;
}

// Not a text for GetFigure: the body type is written by its enum name, and no count stands before
// the accessories. A part or set that isn't worn is written as -1.
std::string GetCurrentCostume() {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    if (!player) return "";
    auto id = [](const EquipInfo* item) { return item ? item->ID : -1; };
    std::string text =
        fmt::format("{},{},{},{},{},{},{},", EnumName(player->m_Figure), id(player->m_Hair), id(player->m_Face),
                    id(player->m_Tunic), id(player->m_Pants), id(player->m_Shoes), id(player->m_Set));
    for (const auto& [type, accessory] : player->m_Acc) text += fmt::format("{},", accessory->ID);
    return text;
}

GENDER GetGender(FIGURE figure) {
    return FigureChar::GenderOf(figure);
}

bool IsKid(FIGURE figure) {
    return figure == FIGURE::M3 || figure == FIGURE::F3;
}

std::string GetFigureFormString(FIGURE figure) {
    switch (figure) {
        case FIGURE::M1:
            return "FORM_00_MALE";
        case FIGURE::F2:
            return "FORM_01_FEMALE";
        case FIGURE::M3:
            return "FORM_02_MALE";
        case FIGURE::F3:
            return "FORM_02_FEMALE";
        case FIGURE::M4:
            return "FORM_03_MALE";
        case FIGURE::F4:
            return "FORM_03_FEMALE";
        default:
            return "";
    }
}

float GetDefaultHeadHeight(FIGURE figure) {
    switch (figure) {
        case FIGURE::M1:
            return 1.52f;
        case FIGURE::F2:
            return 1.284f;
        case FIGURE::M3:
        case FIGURE::F3:
            return 0.556f;
        case FIGURE::M4:
            return 1.63f;
        case FIGURE::F4:
            return 1.4f;
        default:
            return 0;
    }
}

// Only a kid paired with someone who isn't one changes the numbers: master M3 with slave F2 gives
// 3 and 2, master F2 with slave M3 gives 1 and 4. Other pairs give 1 and 2.
void GetOnlinkIndex(FIGURE master, FIGURE slave, int& masterIndex, int& slaveIndex) {
    masterIndex = IsKid(master) && !IsKid(slave) ? 3 : 1;
    slaveIndex = IsKid(slave) && !IsKid(master) ? 4 : 2;
}

// Changes the look in place: a part that is unknown or made for another body type gives way to the
// default one. Without defaults for the body type nothing is touched, not even the accessories or
// the set.
void CheckErrorFigure(FigureChar& look) {
    Ref<ItemTable> catalogue = ItemManager::Item();
    auto usual = catalogue ? catalogue->GetDefaultFigureInfo(look.m_Figure) : nullptr;
    if (!usual) return;
    for (PartPlace part : {FACE, HAIR, PANTS, SHOES, TUNIC}) {
        const PartsInfo* info = catalogue->GetPartsItem(look.*part.id);
        if (!info || info->Figure != look.m_Figure) look.*part.id = (*usual).*part.id;
    }
    std::vector<AccessoryInfo*> worn = look.GetAcc();
    std::erase_if(worn, [&](const AccessoryInfo* info) {
        return info->Figure != look.m_Figure && info->Figure != FIGURE::COMMON;
    });
    if (worn.size() != look.m_Acc.size()) {
        look.ResetAcc();
        for (AccessoryInfo* info : worn) look.AddAcc(*info);
    }
    const SetInfo* set = catalogue->GetSetItem(look.m_Set);
    // m_SetType stays as it was, so it means nothing until m_Set has been looked at, as
    // CheckDownloadedAsset does.
    if (!set || set->Figure != look.m_Figure) look.m_Set = -1;
}

bool CheckEqual(const FigureChar& first, const FigureChar& second) {
    auto parts = [](const FigureChar& look) {
        return std::tuple(look.m_Figure, look.m_Face, look.m_Tunic, look.m_Pants, look.m_Shoes, look.m_Hair,
                          look.m_Set);
    };
    if (parts(first) != parts(second) || first.m_Acc.size() != second.m_Acc.size()) return false;
    // Accessories are keyed by type, so with equal sizes it is enough to find each one of the
    // second look in the first with the same ID.
    return std::ranges::all_of(second.m_Acc, [&](const auto& entry) {
        const AccessoryInfo* worn = first.m_Acc.get(entry.first);
        return worn && worn->ID == entry.second->ID;
    });
}

std::vector<std::shared_ptr<ABInfo>> CheckDownloadedAsset(const FigureChar& look) {
    std::vector<std::shared_ptr<ABInfo>> missing;
    Ref<MyAssetBundleManager> registry = MyAssetBundleManager::Inst();
    Ref<ItemTable> catalogue = ItemManager::Item();
    if (!registry || !catalogue) return missing;
    auto need = [&](const ItemInfo* item) {
        if (item && !registry->CheckDownloaded(item->ABInfo)) missing.push_back(item->ABInfo);
    };
    for (const AccessoryInfo* accessory : look.GetAcc())
        if (IsNeedDownloadItem(accessory->Type) && accessory->Type != ACCESSORY_TYPE::PET) need(accessory);

    SET_TYPE set = look.m_Set < 1 ? SET_TYPE::NONE : look.m_SetType;
    if (look.m_Set >= 1) {
        need(catalogue->GetSetItem(look.m_Set));
        if (set == SET_TYPE::NONE) return missing;
    }
    for (PartPlace part : {FACE, TUNIC, PANTS, SHOES, HAIR}) {
        const PartsInfo* info = catalogue->GetPartsItem(look.*part.id);
        // A part that the set covers isn't shown by itself, so its file isn't asked for.
        if (!info || Helper::IsContainSetParts(part.type, set)) continue;
        if (part.type == PARTS_TYPE::PART_FACE)
            registry->CheckDownload_Face(*info, missing);
        else
            need(info);
    }
    return missing;
}

// Counts what a look loads, whether downloaded or not. With no accessories and a set that covers
// only tunic and pants, that is 1 for the set, 2 for hair and shoes, and 1 for the face plus its
// pictures: with 3 pictures, 7 in all.
int GetLoadingItemCount(const UserInfo& user) {
    Ref<ItemTable> catalogue = ItemManager::Item();
    if (!catalogue) return 0;
    const FigureChar& look = user.m_FigureChar;
    int count = 0;
    for (int id : look.GetAll_AccID()) {
        const AccessoryInfo* info = catalogue->GetAccItem(id);
        count += info && isSpecialAccRndering(info->Type) && IsNeedDownloadItem(info->Type) &&
                 info->Type != ACCESSORY_TYPE::Table && info->Type != ACCESSORY_TYPE::TeamTable;
    }
    const SetInfo* set = catalogue->GetSetItem(look.m_Set);
    if (set) ++count;
    // A set of type ALL replaces the whole body, so neither parts nor face add to the count.
    if (set && set->Type == SET_TYPE::ALL) return count;
    for (PartPlace part : {HAIR, TUNIC, PANTS, SHOES})
        count += !(set && Helper::IsContainSetParts(part.type, set->Type)) && catalogue->ContainParts(look.*part.id);
    if (const PartsInfo* face = catalogue->GetPartsItem(look.m_Face)) {
        const auto* pictures = catalogue->GetFaceABInfoArray(face);
        count += 1 + int(pictures ? pictures->size() : 0);
    }
    return count;
}

bool isSpecialAccRndering(ACCESSORY_TYPE type) {
    if (!SceneManager::InGameMode()) return true;
    switch (type) {
        case ACCESSORY_TYPE::PET:
        case ACCESSORY_TYPE::RARE_2:
        case ACCESSORY_TYPE::RIDING:
        case ACCESSORY_TYPE::DUALRIDING:
        case ACCESSORY_TYPE::EFFECT:
            return false;
        default:
            return true;
    }
}

void InputChar(CharInfo& avatar, FigureChar look, bool isRare) {
    std::vector<std::shared_ptr<ABInfo>> missing = CheckDownloadedAsset(look);
    CheckErrorFigure(look);
    if (missing.empty()) return avatar.SetEquip(look, isRare, false);
    // Needs no null check: without a catalogue CheckDownloadedAsset returns an empty list, and the
    // function has already left.
    Ref<ItemTable> catalogue = ItemManager::Item();
    if (auto usual = catalogue->GetDefaultFigureInfo(look.m_Figure)) {
        // Works on a copy, since SetSet would otherwise change the catalogue's own default look.
        FigureChar meanwhile = CopyFigureChar(*usual);
        meanwhile.SetSet(catalogue->GetLoadingClothes(look.m_Figure));
        if (AccessoryInfo* ride = look.m_Acc.get(ACCESSORY_TYPE::DUALRIDING)) meanwhile.AddAcc(*ride);
        avatar.WearStandIn(meanwhile, isRare);
    }
    // The list and the final look are handed over before any load starts, so that a load which
    // ends at once finds them in place.
    avatar.SetDownLoadingList(missing, look);
    // The callback copies address because the list it comes from is gone when this function
    // returns. The avatar is held by reference and must still exist when the callback runs.
    for (const auto& address : missing)
        AssetBundleLoader::Inst()->LoadPartsItem(address,
                                                 {&avatar, [&avatar, address] { avatar.DownloadAsset(*address); }});
}

void InputCharInfo(CharInfo& avatar, const FigureChar& look, bool isRare) {
    avatar.NameTag = false;
    InputChar(avatar, look, isRare);
}

void InputCharInfo(CharInfo& avatar, const UserInfo& user, bool isNametag, bool isRare) {
    if (isNametag) {
        avatar.m_NickName = user.OriginalNickName();  // by which its tag finds the name that a room gives it
        avatar.m_Level = user.Level;
        avatar.FamName = user.FamName;
        avatar.FamUID = user.FamUID;
        avatar.m_IQ = user.IQ;
        avatar.SetTitleID(user.TitleID1, user.TitleID2, user.TitleID3);
    }
    avatar.LadderGrade = user.LadderGrade;
    avatar.SetUID(user.m_UID);
    avatar.NameTag = isNametag;
    FigureChar look = user.m_FigureChar;
    // Repaired before the comparison because InputChar puts on the repaired look; comparing the
    // raw one could dress the avatar again on each call.
    CheckErrorFigure(look);
    if (avatar.Delivery || !CheckEqual(avatar.GetFigureChar(), look)) InputChar(avatar, look, isRare);
    if (user.EventBalloonID != 0) avatar.EventBalloon(user.EventBalloonID);
    if (isNametag) avatar.RefreshNametag();
}

// Order doesn't matter. With equal sizes a search in one direction is enough, as long as no new
// name appears twice.
bool IsDiffEmotionList(const std::vector<std::string>& newNames,
                       const std::vector<std::shared_ptr<EmotionInfo>>& oldEmotions) {
    return newNames.size() != oldEmotions.size() || std::ranges::any_of(newNames, [&](const std::string& name) {
               return std::ranges::none_of(oldEmotions, [&](const auto& old) { return old->EmotionName == name; });
           });
}

bool isLoopPlayFacial(const std::string& emotionName) {
    return emotionName == "QS_Prize";
}

// The bounds are values of AnimationOrder, so they must follow when its entries are moved.
bool IsAnimationAlchemy(AnimationOrder order) {
    // From the pants to the second rare accessory, without the speech balloon.
    return int(order) >= 2 && int(order) <= 38 && int(order) != 13;
}

// The code is cut from the front, so it should be a prefix: "F2Walk" and "MWalk" both become
// "walk", while "Idle" is only put in lower case. Two-character codes are tried first, since "m1"
// also contains an m and would otherwise lose just one character.
std::string GetTableName(const std::string& animationName) {
    std::string name = Culture::ToLower(animationName);
    for (const char* figure : {"f2", "f3", "f4", "m1", "m3", "m4"})
        if (name.find(figure) != name.npos) return name.substr(2);
    return name.find('m') != name.npos ? name.substr(1) : name;
}

}  // namespace CustomFunction
