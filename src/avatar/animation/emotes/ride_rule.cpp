/*
 * Settles what an avatar's ride does during a special emote. An emote with neither a ServerSendSN
 * nor the premium flag is judged by the worn item that its group name points to; the others are
 * judged by the accessory in AccId, first by the model on the avatar and then by the accessory's
 * own OnLink.
 */
#include "avatar/animation/emotes/ride_rule.h"

#include "avatar/model/char_info.h"
#include "avatar/model/ride_slot.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/controllers/premium_add_move.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"
#include "platform/scene/scene_object.h"
#include "room/room_records.h"

// An emote that comes with something worn names that item's family.
static RideRule RideRuleOfFamily(const std::string& groupName, const CharInfo& avatar) {
    // "wing_fly" gives "wing". Without an underscore find returns npos, and substr then takes the
    // whole name.
    std::string written = groupName.substr(0, groupName.find('_')), family = Culture::ToLower(written);
    if (family != written) Log::Warning("해당 아이템의 EmotionTable의 대소문자 확인요망.");
    const EquipInfo* item = avatar.GetAlchemyEmotionItem(family);
    // With no such item worn, the ride is left as it is.
    if (!item) return RideRule::Keep;
    if (item->TableType != TABLE_TYPE::ACCESSORY) return RideRule::Hide;
    return IsRideSlot(static_cast<const AccessoryInfo*>(item)->Type) ? RideRule::Keep : RideRule::Hide;
}

RideRule RideRuleOf(const EmotionInfo& emote, const CharInfo& avatar, FIGURE figure) {
    if (emote.ServerSendSN == 0 && !emote.IsPremiumEmotion) return RideRuleOfFamily(emote.GroupName, avatar);
    const AccessoryInfo* accessory = ItemManager::Item()->GetAccItem(emote.AccId, figure);
    if (!accessory) return RideRule::Hide;
    Ref<SceneObject> model = avatar.GetCharRnd()->GetObj(accessory->Type);
    // The model is asked before OnLink, so an accessory with both counts as MoveAccessory.
    if (model && model->GetInChildren<PremiumAccesorryController_AddMove>(true)) return RideRule::MoveAccessory;
    return accessory->OnLink.empty() ? RideRule::Hide : RideRule::LinkRiders;
}
