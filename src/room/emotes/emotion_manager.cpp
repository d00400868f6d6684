/*
 * Answers questions about emotes, their motions, faces and groups from the tables that
 * BinaryDataReader has loaded. Nearly all searches for emotes go through EmotesWhere or
 * FirstEmoteWhere with a test, and give back shared rows of the table, not copies. The lists for
 * the player also ask the inventory, the pet and the avatar in the room. A search without a result
 * gives null or an empty list, so callers have to test for it.
 */
#include "room/emotes/emotion_manager.h"

#include "avatar/animation/animation_records.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/rides/room_avatars.h"
#include "core/rules/custom_function_looks.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "data/tables/nested_lookup.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"
#include "room/room_records.h"

REFLECT(EmotionManager, Component)

using EmoteTest = std::function<bool(const EmotionInfo&)>;

static EmotionManager::Emotions EmotesWhere(const EmoteTest& test) {
    EmotionManager::Emotions found;
    for (const auto& [id, emote] : BinaryDataReader::dicEmotionTable)
        if (test(*emote)) found.push_back(emote);
    return found;
}

// If several emotes pass, the first in the table's order wins, so a test should fit one emote or
// the choice shouldn't matter.
static EmotionManager::Emotion FirstEmoteWhere(const EmoteTest& test) {
    for (const auto& [id, emote] : BinaryDataReader::dicEmotionTable)
        if (test(*emote)) return emote;
    return nullptr;
}

static EmoteTest IsEmoteNamed(const std::string& name) {
    // The name is captured by value, because the test outlives the call that made it.
    return [name](const EmotionInfo& emote) { return Culture::EqualsIgnoreCase(emote.EmotionName, name); };
}

void EmotionManager::OnCreate() {
    m_Inst = this;
    // Maps the lower-case form of each name to its spelling in the table, which GetFacialAni needs
    // as a key. Of two names that differ only in case, the first is kept.
    for (const auto& [name, faces] : BinaryDataReader::dicFacialAniTable)
        m_facialNames.emplace(Culture::ToLower(name), name);
    Listen();
}

// ---- Emotes

EmotionManager::Emotion EmotionManager::GetEmotionInfo(int id) const {
    return BinaryDataReader::dicEmotionTable.get(id);
}

EmotionManager::Emotion EmotionManager::GetEmotionInfo(const std::string& name) const {
    return FirstEmoteWhere(IsEmoteNamed(name));
}

EmotionManager::Emotion EmotionManager::GetEmotionInfoForProfile(int profilePoseId) const {
    return FirstEmoteWhere([=](const EmotionInfo& emote) { return emote.ProfilePoseId == profilePoseId; });
}

EmotionManager::Emotions EmotionManager::GetEmotionInfos(const std::string& partOfName) const {
    return EmotesWhere([&](const EmotionInfo& emote) {
        // Emotes without a name are left out, even when the part looked for is empty.
        return !emote.EmotionName.empty() && Culture::ContainsIgnoreCase(emote.EmotionName, partOfName);
    });
}

static EmotionManager::Emotion EmoteOfItem(int itemId) {
    return FirstEmoteWhere([=](const EmotionInfo& emote) { return emote.ServerSendSN == itemId; });
}

bool EmotionManager::IsEmotionItem(int itemId) const {
    return EmoteOfItem(itemId) != nullptr;
}

bool EmotionManager::IsSpecialEmotionItem(int itemId) const {
    Emotion emote = EmoteOfItem(itemId);
    return emote && emote->Type == EMOTION_TYPE::SPECIAL;
}

static bool IsEmoteOwned(const EmotionInfo& emote) {
    const InventoryTable& inventory = *ItemManager::Inventory();
    // Emotes from the couple shop are owned as poses under couplePoseId, others as general items
    // under ServerSendSN. Asking the wrong table would miss the item or find an unrelated one.
    return (emote.UseCoupleShop ? inventory.GetInvenItem(TABLE_TYPE::COUPLE, emote.couplePoseId)
                                : inventory.GetInvenItem(TABLE_TYPE::GENERAL, emote.ServerSendSN)) != nullptr;
}

EmotionManager::Emotions EmotionManager::GetEmotionInfoList(EMOTION_TYPE type) const {
    return EmotesWhere([type](const EmotionInfo& emote) {
        // Only emotes of the type TOGETHER have to be owned to be listed; for other types the
        // whole table counts.
        return emote.Type == type && (type != EMOTION_TYPE::TOGETHER || IsEmoteOwned(emote));
    });
}

EmotionManager::Emotions EmotionManager::GetEmotionInfoList(const std::vector<int>& ids) const {
    Emotions found;
    // Keeps the order of the ids and passes over those without an emote.
    for (int id : ids)
        if (Emotion emote = GetEmotionInfo(id)) found.push_back(emote);
    return found;
}

EmotionManager::Emotions EmotionManager::GetSpecialEmotionInfoList(const std::string& name) const {
    return GetSpecialEmotionInfoList(std::vector{name});
}

EmotionManager::Emotions EmotionManager::GetSpecialEmotionInfoList(const std::vector<std::string>& names) const {
    // Names must match in case here, unlike in IsEmoteNamed. The result follows the table's order,
    // not that of the names.
    return EmotesWhere([&](const EmotionInfo& emote) { return std::ranges::count(names, emote.EmotionName) > 0; });
}

EmotionManager::Emotions EmotionManager::GetPetEmotionInfoList() const {
    constexpr int Solo = 1, FirstDuet = 2, SecondDuet = 4;
    std::vector<int> ids;
    // Each plug is asked on its own, and an id of 0 adds nothing, so the list has three emotes at
    // most.
    for (int plug : {Solo, FirstDuet, SecondDuet})
        if (int id = PlayerInfo::Inst()->GetPetSpecialAnimationID(plug)) ids.push_back(id);
    return GetEmotionInfoList(ids);
}

EmotionManager::Emotions EmotionManager::GetOwnedSpecialEmotionInfoList(
    const std::vector<std::string>& wornNames) const {
    Emotions owned;
    for (const std::string& name : wornNames) {
        Emotions named = EmotesWhere(IsEmoteNamed(name));
        // A name borne by exactly one emote settles it. With none, or with several that share it,
        // the worn item has to decide, through GetAlchemySpecialEmotion.
        if (Emotion emote = named.size() == 1 ? named.front() : GetAlchemySpecialEmotion(name)) owned.push_back(emote);
    }
    for (const Emotion& emote : GetEmotionInfoList(EMOTION_TYPE::SPECIAL))
        if (emote->Count() >= 1 && !std::ranges::count(owned, emote)) owned.push_back(emote);
    return owned;
}

EmotionManager::Emotion EmotionManager::GetAlchemySpecialEmotion(const std::string& equipSpecial) const {
    // Needs the player's avatar in the room; without it, or without a fitting item on it, there is
    // no emote.
    Ref<CharRnd> avatar = FindRoomAvatar(PlayerInfo::Inst()->m_UID);
    const EquipInfo* item = avatar ? avatar->GetInfo()->GetAlchemySpecialItem(equipSpecial) : nullptr;
    if (!item) return nullptr;
    // The item's special file name leads to a table name, and the emote is the first whose
    // GroupName equals that.
    std::string table = CustomFunction::GetTableName(item->AniFileNameSpecial);
    return FirstEmoteWhere([&](const EmotionInfo& emote) { return Culture::EqualsIgnoreCase(emote.GroupName, table); });
}

// ---- Motions

static bool HasEmoteMotions(FIGURE figure) {
    return BinaryDataReader::dicEmotionAnimationTable.contains(figure) ||
           BinaryDataReader::dicVIPEmotionAnimationTable.contains(figure);
}

std::shared_ptr<EmotionAniInfo> EmotionManager::GetEmotionAniInfo(const std::string& name, FIGURE figure) const {
    // An unknown figure is only logged, and the search goes on.
    if (!HasEmoteMotions(figure)) Log::Error("EmotionManager.GetEmotionAniInfo, None Figure : ");
    // The ordinary table comes first, so a VIP row of the same name is used only if that has none
    // for the figure.
    std::shared_ptr<EmotionAniInfo> row = GetNested(BinaryDataReader::dicEmotionAnimationTable, figure, name);
    return row ? row : GetNested(BinaryDataReader::dicVIPEmotionAnimationTable, figure, name);
}

std::shared_ptr<EmotionAniInfo> EmotionManager::GetEmotionAniInfo(int id, FIGURE figure) const {
    if (!HasEmoteMotions(figure)) Log::Error("EmotionManager.GetEmotionAniInfo, None Figure : {}", EnumName(figure));
    for (const auto* table :
         {&BinaryDataReader::dicEmotionAnimationTable, &BinaryDataReader::dicVIPEmotionAnimationTable}) {
        // Tested because at() would throw for a figure that only the other table has.
        if (!table->contains(figure)) continue;
        // The rows are keyed by name, so an id can only be found by going through all of the
        // figure's rows.
        for (const auto& [name, row] : table->at(figure))
            if (row->ID == id) return row;
    }
    return nullptr;
}

// ---- Faces

EmotionManager::Faces EmotionManager::GetFacialAni(FIGURE figure, const std::string& name) const {
    // Any mix of upper and lower case finds the name here, while the premium and ride lookups
    // below pass it on as it is given.
    auto spelled = m_facialNames.find(Culture::ToLower(name));
    if (spelled == m_facialNames.end()) return {};
    return GetNested(BinaryDataReader::dicFacialAniTable, spelled->second, figure);
}

EmotionManager::Faces EmotionManager::GetFacialAni_Premium(FIGURE figure, const std::string& name) const {
    return GetNested(BinaryDataReader::dicFacialAniTable_Premium, name, figure);
}

EmotionManager::Faces EmotionManager::GetRideFacialAni(const std::string& rideName, const std::string& name) const {
    // The outer key is the face's name and the inner one the ride's, the reverse of the
    // parameters' order.
    return GetNested(BinaryDataReader::dicRideFacialAni, name, rideName);
}

// ---- Groups

std::shared_ptr<GroupAniInfo> EmotionManager::GetGroupEmotion(int id) const {
    return BinaryDataReader::dicGroupEmotionTable.get(id);
}

std::shared_ptr<GroupAniInfo> EmotionManager::GetGroupEmotion(const std::string& groupName,
                                                              const std::string& type) const {
    for (const auto& [id, group] : BinaryDataReader::dicGroupEmotionTable)
        if (group->groupName == groupName && (type.empty() || group->groupType == type)) return group;
    return nullptr;
}
