/*
 * Changes how an item picks its look for a motion. Three variants take the state from StateFor and
 * pass it to the base's show and fire steps: one puts "Action" before it, and two append the
 * number of the emote. The last shows no renderers but scales the avatar's bones: Play collects
 * them with their scales, and each late frame writes them again.
 */
#include "avatar/render/controllers/premium_variants.h"

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/rides/room_avatars.h"
#include "core/tables/table_manager.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/small_item_records.h"
#include "platform/device/culture.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/renderer.h"
#include "room/emotes/action_items/action_item_manager.h"

REFLECT(PremiumAccessoryController_AddOn, PremiumAccessoryController,
        FIELDS(m_type, EmotionIds, itemIds, itemTableType, InGameView))
REFLECT(PremiumAccessoryController_Alchemy, PremiumAccessoryController, FIELDS(m_EmotionIDs, RePositonObject))
REFLECT(PremiumAccessoryController_Alchemy2, PremiumAccessoryController_Alchemy, FIELDS(m_type))
REFLECT(PremiumAccessoryController_Scale, PremiumAccessoryController, FIELDS(ScaletableID))

// ---- Action items

void PremiumAccessoryController_AddOn::OnStart() {
    // Has to run first: it hides all entries and finds the animator that Fire needs. Play does
    // nothing in games, so the look set below stays.
    PremiumAccessoryController::OnStart();
    if (!InGameView || !SceneManager::InGameMode()) return;
    ShowFirst(FIX);
    Fire(FIX);
}

// The last type that isn't NONE decides, so {ACCESSORY, NONE} is an accessory. An empty list
// isn't.
bool PremiumAccessoryController_AddOn::IsAccessory() const {
    auto last = std::find_if(itemTableType.rbegin(), itemTableType.rend(),
                             [](TABLE_TYPE type) { return type != TABLE_TYPE::NONE; });
    return last != itemTableType.rend() && *last == TABLE_TYPE::ACCESSORY;
}

// Needs m_rnd, which Play checks beforehand. Table and ID must match at the same place in both
// lists, since the ID alone could belong to another table's item.
bool PremiumAccessoryController_AddOn::IsInAction() const {
    const ActionItemData* user = m_rnd->m_Info ? ActionItemManager::GetChar(m_rnd->m_Info->m_UID()) : nullptr;
    for (size_t i = 0; user && i < std::min(itemIds.size(), itemTableType.size()); ++i)
        for (const EquipInfo* item : user->useActionItem)
            if (item->TableType == itemTableType[i] && item->ID == itemIds[i]) return true;
    return false;
}

void PremiumAccessoryController_AddOn::Play(const Motion& motion) {
    if (m_type != PremiumAccAddOnType::ACTION || SceneManager::InGameMode() || !m_rnd || !MainAnimator) return;
    bool isOwnEmotion = motion.emotionID == EmotionID || std::ranges::count(EmotionIds, motion.emotionID) > 0;
    // The prefix goes before whatever StateFor returns, so "Fix" becomes "ActionFix". Beside a
    // premium item, only accessories have to give way.
    std::string state = (IsInAction() ? "Action" : "") + StateFor(motion, isOwnEmotion, IsAccessory());
    ShowFirst(state);
    Fire(state);
}

// ---- Crafted items

void PremiumAccessoryController_Alchemy::OnStart() {
    PremiumAccessoryController::OnStart();
    for (Ref<SceneObject> object : RePositonObject)
        if (object) object->SetLocalPosition(glm::vec3(0));
}

// Counts from one: with {40, 52}, emote 52 gives "2".
std::string PremiumAccessoryController_Alchemy::NumberOf(int emotion) const {
    auto found = std::ranges::find(m_EmotionIDs, emotion);
    return found == m_EmotionIDs.end() ? "" : std::to_string(found - m_EmotionIDs.begin() + 1);
}

void PremiumAccessoryController_Alchemy::Play(const Motion& motion) {
    if (SceneManager::InGameMode()) return;
    std::string state = StateFor(motion, CheckEmotionID(motion.emotionID));
    Show(state);
    // The number goes to the trigger alone. All its emotes show the entries named "Emotion", while
    // the second fires "Emotion2".
    Fire(state + NumberOf(motion.emotionID));
}

void PremiumAccessoryController_Alchemy2::OnStart() {
    PremiumAccessoryController_Alchemy::OnStart();
    if (m_type != E_Type::PART || !SceneManager::InGameMode()) return;
    // The base has just hidden these renderers, and Play won't show them in a game.
    for (size_t entry = 0; entry < std::min(AnimationNames.size(), RendererList.size()); ++entry)
        if (AnimationNames[entry] == FIX && RendererList[entry]) RendererList[entry]->SetEnabled(true);
}

void PremiumAccessoryController_Alchemy2::Play(const Motion& motion) {
    if (SceneManager::InGameMode()) return;
    std::string number = NumberOf(motion.emotionID);
    // An emote with a number counts as its own and needn't give way, but it must still be a
    // special one. Walking or standing beside a premium item still ends in "Fix".
    std::string state = IsVipObserver(m_rnd) ? FIX : StateFor(motion, !number.empty(), number.empty());
    // The second emote shows the entry "Emotion2"; other states are looked up without a number.
    Show(state == "Emotion" ? state + number : state);
    Fire(state + number);
}

// ---- Scaled bones

void PremiumAccessoryController_Scale::Play(const Motion& motion) {
    if (SceneManager::NowScene() != SCENE::WAITINGROOM || !m_rnd || !m_rnd->m_Info) return;
    auto row = TableManager::GetScaleEventTable(ScaletableID, m_rnd->m_Info->m_Gender, m_rnd->m_Info->m_Figure);
    if (!row) return;
    // Built anew for each motion, so bones of an earlier lookup aren't scaled any more.
    m_data.clear();
    for (const auto& [bone, scale] : row->GetData()) m_data.emplace_back(m_rnd->GetBipTransform(bone), scale);
    bool isOnFoot =
        Culture::ContainsIgnoreCase(motion.name, "walk") || Culture::ContainsIgnoreCase(motion.name, "stand");
    // The name alone isn't enough, as an avatar on a ride may have a standing motion too.
    m_isEquip = isOnFoot && !motion.onRide && !motion.isSpecialEmotion;
    Equip(m_isEquip);
}

// Off means a scale of 1, not the scale the bone had before.
void PremiumAccessoryController_Scale::Equip(bool isOn) {
    for (auto [bone, scale] : m_data)
        if (bone) bone->SetLocalScale(isOn ? scale : glm::vec3(1));
}

void PremiumAccessoryController_Scale::OnDestroy() {
    PremiumAccessoryController::OnDestroy();
    // The bones are the avatar's and not the item's, so they would keep their size after the item
    // has gone.
    Equip(false);
}
