/*
 * Answers, for the player's own action items, which emotes belong to them and which icon is lit,
 * and sends the notices that tell the others. Both questions start from the player's record in
 * ActionItemManager and the item that the catalogue ties to the emote, so outside a room both
 * answers are false.
 */
#include "avatar/model/player_info.h"
#include "platform/device/culture.h"
#include "requests/rooms/net_component_emotion.h"
#include "room/emotes/action_items/action_item_manager.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"

// The name of the emote that the item plays while it is off, or while it is on; empty for none.
static std::string EmoteOfActionItem(const EquipInfo& item, FIGURE figure, bool isNormal) {
    return ActionItemData::GetAnimatorFromAnimationTable(ActionItemData::SpecialMotionOf(item, isNormal), figure,
                                                         isNormal);
}

void EmotionManager::SandActionItem(int notice) {
    m_NetEmotion->SetAction(notice);
}

bool EmotionManager::CheckActionItemSlot(int emotionID) const {
    const ActionItemData* own = ActionItemManager::GetChar(PlayerInfo::Inst()->m_UID);
    const EquipInfo* item = own ? ActionItemData::FindEmotionIDFromItemTableClass(emotionID, own->fIGURE) : nullptr;
    // An item was only looked up if there is a record, so past this test own isn't null either.
    if (!item || !own->Wears(*item)) return false;
    // The emote's name need only contain the animator's name, in either state of the item. A state
    // without a special motion can't match.
    auto isItsEmote = [&](bool isNormal) {
        return !ActionItemData::SpecialMotionOf(*item, isNormal).empty() &&
               Culture::ContainsIgnoreCase(GetEmotionInfo(emotionID)->EmotionName,
                                           EmoteOfActionItem(*item, own->fIGURE, isNormal));
    };
    return isItsEmote(true) || isItsEmote(false);
}

bool EmotionManager::IsActionIconActive(const EmotionInfo& emote) const {
    const ActionItemData* own = ActionItemManager::GetChar(PlayerInfo::Inst()->m_UID);
    const EquipInfo* item = own ? ActionItemData::FindEmotionIDFromItemTableClass(emote.ID, own->fIGURE) : nullptr;
    if (!item || own->IsLoadActionItemPlayDirection(*item)) return false;
    std::string whileOn = EmoteOfActionItem(*item, own->fIGURE, false);
    // An item with no emote of its own for being on shows the one that switched it on.
    return Culture::EqualsIgnoreCase(emote.EmotionName,
                                     whileOn.empty() ? EmoteOfActionItem(*item, own->fIGURE, true) : whileOn);
}
