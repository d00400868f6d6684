/*
 * Finds items that bring motions of their own, links them with emotes in both directions, and
 * keeps one user's list of such items in use. The static functions read the catalogue, the emotes
 * and the animation tables. The others work on that list, on the loaded item and on the last
 * played emote, whose number SwitchPlayedItem turns back into an item. Items are compared by
 * address, so they must be the catalogue's own rows and not copies.
 */
#include "room/emotes/action_items/action_item_data.h"

#include "avatar/animation/animation_manager.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_looks.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/device/text.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"
#include "room/state/waitingroom_state.h"

// ---- The catalogue

bool ActionItemData::IsActionItem(const EquipInfo& item) {
    // One motion out of the seven is enough.
    for (const SharedText* motion :
         {&item.ActionOn_AniFileNameIdle, &item.ActionOn_AniFileNameIdle2, &item.ActionOn_AniFileNameIdle3,
          &item.ActionOn_AniFileNameWalk, &item.ActionOn_AniFileNameBegin, &item.ActionOn_AniFileNameEnd,
          &item.ActionOn_AniFileNameSpecial})
        if (!motion->empty()) return true;
    return false;
}

ActionItemData::Items ActionItemData::GetEquipActionItems(const FigureChar& look) {
    const ItemTable& catalogue = *ItemManager::Item();
    Items worn;
    // The order counts: IsNewEquipActionItem takes the first that fits, so accessories come before
    // the face, the set and the other parts.
    for (const auto& [slot, accessory] : look.m_Acc) worn.push_back(accessory);
    worn.push_back(catalogue.GetPartsItem(look.m_Face));
    worn.push_back(catalogue.GetSetItem(look.m_Set));
    for (int part : {look.m_Shoes, look.m_Hair, look.m_Tunic, look.m_Pants})
        worn.push_back(catalogue.GetPartsItem(part));
    // Look-ups that found nothing are dropped here together with the ordinary items, so callers
    // get no null.
    std::erase_if(worn, [](const EquipInfo* item) { return !item || !IsActionItem(*item); });
    return worn;
}

bool ActionItemData::IsWorn(const EquipInfo& item, const FigureChar& look) {
    return std::ranges::count(GetEquipActionItems(look), &item) > 0;
}

// An emote's name begins with a word of its item's.
const EquipInfo* ActionItemData::FindEmotionIDFromItemTableClass(int emotionID, FIGURE figure) {
    std::shared_ptr<EmotionInfo> emote = EmotionManager::Inst()->GetEmotionInfo(emotionID);
    if (!emote || emote->EmotionName.empty()) return nullptr;
    // A name like "Dance_01" gives "dance"; one without an underscore is used whole.
    std::string key = Culture::ToLower(emote->EmotionName.substr(0, emote->EmotionName.find('_')));
    auto search = [&](const auto& rows, bool mindsCase) -> const EquipInfo* {
        for (const auto& [id, item] : rows) {
            if (item->Figure != figure && item->Figure != FIGURE::COMMON) continue;
            std::string_view name = item->m_assetName;
            // The key is in lower case, so parts and sets match only where the asset's name has it
            // in lower case too. Accessories match in either case.
            if (mindsCase ? name.find(key) != name.npos : Culture::ContainsIgnoreCase(name, key)) return &*item;
        }
        return nullptr;
    };
    const ItemTable& catalogue = *ItemManager::Item();
    // Accessories are searched first, then parts, then sets, and the first hit wins even if a
    // later table has one as well.
    if (const EquipInfo* accessory = search(catalogue.GetAccItem(), false)) return accessory;
    const EquipInfo* part = search(catalogue.GetPartsItem(), true);
    return part ? part : search(catalogue.GetSetItem(), true);
}

std::string ActionItemData::SpecialMotionOf(const EquipInfo& item, bool isNormal) {
    return (isNormal ? item.AniFileNameSpecial : item.ActionOn_AniFileNameSpecial).str();
}

std::string ActionItemData::GetAnimatorFromAnimationTable(const std::string& motion, FIGURE figure, bool isNormal) {
    std::vector<std::string> pieces = Text::Split(Culture::ToLower(motion), '_');
    // The piece that names the table is the first, or the second if "sht" occurs anywhere in the
    // motion: "bag_01" and "sht_bag_01" both give "bag".
    size_t family = Culture::ContainsIgnoreCase(motion, "sht") ? 1 : 0;
    // A motion that is just "sht" has no second piece and gives an empty result.
    if (family >= pieces.size()) return {};
    std::string table = "anitable_" + CustomFunction::GetTableName(pieces[family]);
    auto row = AnimationManager::GetCharacterAniListForTable(table, figure)
                   .get(isNormal ? "SpecialEmotion" : "ActionSpecialEmotion");
    return row ? row->AnimatorString : "";
}

int ActionItemData::GetEmotionIDFromItemTable(const EquipInfo& item, FIGURE figure) {
    // The item's action motion comes first; the normal one is used only if that is empty. The same
    // flag then picks the matching row of the animation table.
    bool isNormal = SpecialMotionOf(item, false).empty();
    std::string animator = GetAnimatorFromAnimationTable(SpecialMotionOf(item, isNormal), figure, isNormal);
    if (animator.empty()) return 0;
    EmotionManager::Emotions emotes = EmotionManager::Inst()->GetEmotionInfos(animator);
    // Several emotes can share an animator, and the first of them is taken. 0 stands for no emote.
    return emotes.empty() ? 0 : emotes.front()->ID;
}

// ---- One user's

void ActionItemData::SetActionItem(const EquipInfo& item) {
    if (IsActionItem(item) && IsLoadActionItemPlayDirection(item)) useActionItem.push_back(&item);
}

// True while the item is not in the list yet, which is how SetActionItem avoids adding it twice.
bool ActionItemData::IsLoadActionItemPlayDirection(const EquipInfo& item) const {
    return std::ranges::count(useActionItem, &item) == 0;
}

void ActionItemData::SwitchPlayedItem() {
    // The number is cleared as it is read, so one played emote switches its item only once.
    int played = std::exchange(PlayActionItemEnotionID, 0);
    const EquipInfo* item = played != 0 ? FindEmotionIDFromItemTableClass(played, fIGURE) : nullptr;
    // Playing the emote adds its item to those in use, and playing it again takes the item out.
    if (item) IsLoadActionItemPlayDirection(*item) ? SetActionItem(*item) : RemoveActionItem(*item);
}

void ActionItemData::LoadActionItem(const EquipInfo* item) {
    // Null clears the loaded item, while an ordinary item leaves the earlier one in place.
    if (!item || IsActionItem(*item)) m_loadActionItem = item;
}

// Without a room, or if the user is not in it, nothing counts as worn.
bool ActionItemData::Wears(const EquipInfo& item) const {
    std::shared_ptr<UserInfo> user = Waitingroom_State::Inst() ? Waitingroom_State::Inst()->GetUserInfo(uid) : nullptr;
    return user && IsWorn(item, user->m_FigureChar);
}

const EquipInfo* ActionItemData::IsNewEquipActionItem(const FigureChar& look) const {
    Items items = GetEquipActionItems(look);
    auto brought = std::ranges::find_if_not(items, [this](const EquipInfo* item) { return Wears(*item); });
    // If the look has A and B and the user already wears A, the result is B. If both are worn it
    // is A, the first, and a look without such items gives null.
    return brought != items.end() ? *brought : items.empty() ? nullptr : items.front();
}
