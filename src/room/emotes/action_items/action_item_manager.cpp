/*
 * Keeps a record of each user in the room with the action items that are on, and brings it up to
 * date from notices. A notice that comes before the user's avatar has loaded waits in
 * dicAddActionItem until AddChar or NoteLoaded takes it out. The player's own items outlast a
 * visit to the shop: OnDestroy puts them into PlayerInfo, and AddChar takes them back when it
 * records the player again. Init must have run, for GetChar finds nobody without the instance.
 */
#include "room/emotes/action_items/action_item_manager.h"

#include "app/scene_manager.h"
#include "avatar/model/figure_char.h"
#include "avatar/model/player_info.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "room/emotes/emotion_manager.h"

REFLECT(ActionItemManager, Component)

ActionItemManager::HEAD_TYPE ActionItemManager::GetType(int notice) {
    // Tried from the highest band down, so the first one below the notice is the right one: 300045
    // isn't above 400000 but is above 300000, which makes it PLAY_ACTION_ON for emote 45. The
    // comparison is strict, so a bare 100000, with no emote added, is NONE.
    for (HEAD_TYPE band : {PLAY_ACTION_OFF, PLAY_ACTION_ON, ADD_ACTION_OFF, ADD_ACTION_ON})
        if (notice > band) return band;
    return NONE;
}

void ActionItemManager::Init() {
    Clear();
    m_Inst = Scene::Create("ActionItemManager").Add<ActionItemManager>();
    EventHub::OnActionItem.Add(m_Inst, &ActionItemManager::RecvActionItem);
}

void ActionItemManager::Clear() {
    // The exchange empties m_Inst before the object goes, so a second call does nothing.
    if (m_Inst) Scene::Destroy(std::exchange(m_Inst, nullptr)->Object());
}

// After a visit to the shop they are on as before.
void ActionItemManager::OnDestroy() {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    bool goesShopping = SceneManager::PreScene() == SCENE::WAITINGROOM && SceneManager::NowScene() == SCENE::SHOP;
    if (!goesShopping || !player || !dic.contains(player->m_UID)) return;
    player->equipActionItem.clear();
    for (const EquipInfo* item : dic.at(player->m_UID).useActionItem)
        player->equipActionItem.push_back(std::make_shared<ItemTableClass>(item->TableType, item->ID));
}

ActionItemData* ActionItemManager::GetChar(uint32_t uid) {
    if (!m_Inst || SceneManager::NowScene() != SCENE::WAITINGROOM) return nullptr;
    auto found = m_Inst->dic.find(uid);
    return found == m_Inst->dic.end() ? nullptr : &found->second;
}

// ---- Users

static void SwitchOnIfAnnounced(ActionItemData& user, int notice) {
    if (ActionItemManager::GetType(notice) != ActionItemManager::ADD_ACTION_ON) return;
    int emote = ActionItemManager::ConvertEmotionID(notice);
    if (auto* item = ActionItemData::FindEmotionIDFromItemTableClass(emote, user.fIGURE)) user.SetActionItem(*item);
}

void ActionItemManager::AddChar(uint32_t uid, const FigureChar& look) {
    PlayerInfo& player = *PlayerInfo::Inst();
    // Must be asked before the record is made below, which would make it true for the player's own
    // first entry as well.
    bool isNewcomer = dic.contains(player.m_UID);
    ActionItemData& user = dic[uid] = {};
    user.uid = uid;
    user.fIGURE = look.m_Figure;
    // The figure has to be set by now, as the emote's item is looked up by it.
    SwitchOnIfAnnounced(user, TakeNotice(uid));
    if (isNewcomer) return AnnounceOwnItems();
    if (uid != player.m_UID) return;
    // The exchange leaves the saved list empty, so it is restored only once. Items that the player
    // has taken off meanwhile stay off.
    for (const auto& saved : std::exchange(player.equipActionItem, {})) {
        const EquipInfo* item = ItemManager::Item()->GetEquipInfo(saved->TableType, saved->ID);
        if (item && ActionItemData::IsWorn(*item, look)) user.SetActionItem(*item);
    }
}

// Once for each user in the room.
void ActionItemManager::AnnounceOwnItems() const {
    const ActionItemData& own = dic.at(PlayerInfo::Inst()->m_UID);
    // With three users recorded and two items on, six notices go out.
    for (size_t listener = 0; listener < dic.size(); ++listener)
        for (const EquipInfo* item : own.useActionItem)
            EmotionManager::Inst()->SandActionItem(ADD_ACTION_ON +
                                                   ActionItemData::GetEmotionIDFromItemTable(*item, own.fIGURE));
}

void ActionItemManager::ChargeChar(uint32_t uid, const FigureChar& look) {
    if (!dic.contains(uid)) return;
    ActionItemData& user = dic.at(uid);
    // The exchange stores the new figure and yields the old one. A change of figure switches
    // everything off; otherwise only what is no longer worn goes.
    bool isOtherBody = std::exchange(user.fIGURE, look.m_Figure) != look.m_Figure;
    std::erase_if(user.useActionItem,
                  [&](const EquipInfo* item) { return isOtherBody || !ActionItemData::IsWorn(*item, look); });
}

// ---- Notices

void ActionItemManager::RecvActionItem(uint32_t uid, int notice) {
    dicAddActionItem.erase(uid);
    if (!listLoadComplete.contains(uid)) dicAddActionItem[uid] = notice;
}

int ActionItemManager::TakeNotice(uint32_t uid) {
    auto kept = dicAddActionItem.extract(uid);
    return kept ? kept.mapped() : 0;
}

void ActionItemManager::NoteLoaded(uint32_t uid) {
    // Has to come before the event, since EmoteReactions ignores users who aren't in this set.
    listLoadComplete.insert(uid);
    int notice = TakeNotice(uid);
    if (GetType(notice) >= PLAY_ACTION_ON) EventHub::ActionItem(uid, notice);
    // The others' answer to the player's arrival may come just after their records.
    if (dic.contains(uid)) SwitchOnIfAnnounced(dic.at(uid), notice);
}
