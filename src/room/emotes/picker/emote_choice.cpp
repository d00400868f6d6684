/*
 * Builds the list of emotes that one picker tab shows. The tab's type picks a source, which is cut
 * down to what the player can use now, except for the general kinds on the shop tab; a last pass
 * drops emotes without an icon path and repeats. Nothing is kept between calls, so each call sees
 * the inventory, the worn items and the stored lists as they are then.
 */
#include "room/emotes/picker/emote_choice.h"

#include "app/player_prefs_manager.h"
#include "assets/address_records.h"
#include "avatar/model/player_info.h"
#include "core/time/time_manager.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/culture.h"
#include "room/emotes/action_items/action_item_manager.h"
#include "room/room_records.h"

namespace EmoteChoice {

using Emotions = EmotionManager::Emotions;

bool IsPose(const EmotionInfo& emote) {
    return emote.UseCoupleShop || emote.UseProfileEmotion();
}

// The couple flag decides first, so an emote with both flags is looked up by couplePoseId. Call it
// for poses only, as anything else would be looked up among the profile items, and expect null.
std::shared_ptr<ItemTableClass> OwnedPoseItem(const EmotionInfo& emote) {
    const InventoryTable& inventory = *ItemManager::Inventory();
    return emote.UseCoupleShop ? inventory.GetInvenItem(TABLE_TYPE::COUPLE, emote.couplePoseId)
                               : inventory.GetInvenItem(TABLE_TYPE::PROFILEITEM, emote.ProfilePoseId);
}

static bool IsUsable(const EmotionInfo& emote) {
    if (!IsPose(emote)) return emote.Permanent || emote.Count() > 0;
    std::shared_ptr<ItemTableClass> item = OwnedPoseItem(emote);
    // Unlimited is tested first because it is a marker and not a date to convert. An item that
    // runs out exactly now still counts.
    return item && (item->Expiration == ItemTableClass::Unlimited ||
                    TimeManager::ConvertDateTime(item->Expiration) >= TimeManager::GetDateTime());
}

// ---- Those that worn things bring

// The action item whose emote has this name. Rides have none.
static const EquipInfo* ActionItemOf(const std::string& name, const ActionItemData& own) {
    // Without an underscore, find gives npos and substr the whole name, so family equals name and
    // the name is refused. For "cap_on" the family is "cap" and the table looked for is
    // "anitable_cap".
    std::string family = name.substr(0, name.find('_')), lower = Culture::ToLower(family);
    if (family == name || family == "sht" || lower.starts_with("dr")) return nullptr;
    if (!BinaryDataReader::dicItemAniTable.contains("anitable_" + lower)) return nullptr;
    EmotionManager::Emotion emote = EmotionManager::Inst()->GetEmotionInfo(name);
    const EquipInfo* item = emote ? ActionItemData::FindEmotionIDFromItemTableClass(emote->ID, own.fIGURE) : nullptr;
    return item && ActionItemData::IsActionItem(*item) ? item : nullptr;
}

// An action item brings two emotes, of which only the one that switches it now is offered.
static bool IsOutOfTurn(const std::string& name) {
    const ActionItemData* own = ActionItemManager::GetChar(PlayerInfo::Inst()->m_UID);
    const EquipInfo* item = own ? ActionItemOf(name, *own) : nullptr;
    if (!item) return false;
    bool isNormal = own->IsLoadActionItemPlayDirection(*item);
    // If the item has no motion for its present direction, the other direction's is compared
    // instead, so an item with a single motion is judged by that one in both states.
    if (ActionItemData::SpecialMotionOf(*item, isNormal).empty()) isNormal = !isNormal;
    std::string motion = ActionItemData::SpecialMotionOf(*item, isNormal);
    return !Culture::EqualsIgnoreCase(name,
                                      ActionItemData::GetAnimatorFromAnimationTable(motion, own->fIGURE, isNormal));
}

static Emotions OwnedSpecials() {
    std::vector<std::string> names = PlayerInfo::Inst()->m_specialAnimationNames;
    std::erase_if(names, IsOutOfTurn);
    return EmotionManager::Inst()->GetOwnedSpecialEmotionInfoList(names);
}

// ---- The tabs

static Emotions Remembered(const PlayerPrefsManager::IntList& ids) {
    Emotions emotes = EmotionManager::Inst()->GetEmotionInfoList(ids.value_or(std::vector<int>()));
    Emotions specials = OwnedSpecials();
    // A special may have been stored while its item was worn, so it stays only if it is on offer
    // now. The test compares pointers and relies on the manager handing out the same object for
    // the same emote.
    std::erase_if(emotes, [&](const auto& emote) {
        return emote->Type == EMOTION_TYPE::SPECIAL && !std::ranges::count(specials, emote);
    });
    return emotes;
}

static Emotions UsableOf(Emotions emotes) {
    std::erase_if(emotes, [](const auto& emote) { return !IsUsable(*emote); });
    return emotes;
}

static Emotions ForSale() {
    using enum EMOTION_TYPE;
    constexpr int NEVER_SOLD = 29;
    Emotions emotes;
    // These four kinds skip the usability test, since an emote with a count of zero can still be
    // bought. The SHOP kind follows them and does have to be usable.
    for (EMOTION_TYPE type : {GENERAL, GROUP, TOGETHER, FUNCTION})
        for (const auto& emote : EmotionManager::Inst()->GetEmotionInfoList(type))
            if (emote->isShopListShow && emote->ServerSendSN != 0 && emote->ServerSendSN != NEVER_SOLD)
                emotes.push_back(emote);
    std::ranges::move(UsableOf(EmotionManager::Inst()->GetEmotionInfoList(SHOP)), std::back_inserter(emotes));
    return emotes;
}

static Emotions Candidates(EMOTION_TYPE tab) {
    switch (tab) {
        case EMOTION_TYPE::SHOP:
            return ForSale();
        case EMOTION_TYPE::SPECIAL:
            return UsableOf(OwnedSpecials());
        case EMOTION_TYPE::USE:
            return UsableOf(Remembered(PlayerPrefsManager::UseEmotionList({})));
        case EMOTION_TYPE::BOOKMARK:
            return UsableOf(Remembered(PlayerPrefsManager::BookMarkEmotionList({})));
        case EMOTION_TYPE::PET:
            return UsableOf(EmotionManager::Inst()->GetPetEmotionInfoList());
        default:
            return UsableOf(EmotionManager::Inst()->GetEmotionInfoList(tab));
    }
}

Emotions OfTab(EMOTION_TYPE tab) {
    Emotions shown;
    for (const auto& emote : Candidates(tab))
        if (emote->ABInfo && !emote->ABInfo->Path.empty() && !std::ranges::count(shown, emote)) shown.push_back(emote);
    return shown;
}

}  // namespace EmoteChoice
