/*
 * Builds the avatars of the merge game's players and ties each to the screen slot of the same
 * number, then follows leavers and emotes. InitializeCharacter waits for the avatars, binds them
 * one after another and clears Loading, on which InGameManager_Suika::Init waits. News of a leaver
 * goes out on the game's event channel, while an emote goes straight to the bound slot.
 */
#include "games/party/suika/char_manager_suika.h"

#include "avatar/animation/animation_records.h"
#include "avatar/model/char_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "games/party/suika/ingame_manager_suika.h"
#include "games/party/suika/net_scenario_ingame_suika.h"
#include "games/party/suika/suika_slot.h"
#include "platform/scene/scene.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/dancers/char_ctrl_ingame.h"

REFLECT(CharManager_Suika, PartyCast)

void CharManager_Suika::OnCreate() {
    PartyCast::OnCreate();
    EventHub::OnEmotion.Add(this, &CharManager_Suika::OnEmotion);
}

// ---- Building

Routine CharManager_Suika::InitializeCharacter(Slots slots) {
    AddAvatars(Info(), GAMEMODE::QUIZ_LIAR_GOLD);  // the motions of all party games
    co_await Until([this] { return !IsAnyOnItsWay(); });
    for (const User& user : GetUserInfo()) Bind(user, slots);
    Loading = false;
}

// A user without an avatar, or with a number outside the slots, stays unbound, and GetSlot then
// gives none for them.
void CharManager_Suika::Bind(const User& user, const Slots& slots) {
    int slot = user->m_SlotNum;
    Ref<CharCtrl_Ingame> avatar = m_charCtrl.get(slot);
    if (!avatar || slot < 0 || slot >= int(slots.size())) return;
    avatar->ChangeAnimationController(true, true);
    avatar->PlayAni("Idle", false, true);
    // The slot shows the name, and what is said.
    if (Ref<SceneObject> tag = avatar->Object().FindDeep("Tag")) tag->SetActive(false);
    slots[size_t(slot)]->Init(*user, avatar->Object());
    m_charSlotList[slot] = slots[size_t(slot)];
    // Comes after Init and the list entry: the news travels through the event channel, where an
    // unbound slot ignores it.
    if (Ref<NetScenario_Ingame> net = Object().Get<NetScenario_Ingame>())
        net->Channel<NetScenario_IngameSuika>().RepeatNews(slot);
}

// ---- Leaving

void CharManager_Suika::OnUserLeaves(const UserInfo& user) {
    InGameManager_Suika::EventDelegate(eSuika_Param::QUITUSER, std::to_string(user.m_SlotNum));
}

void CharManager_Suika::Forget(int slot) {
    PartyCast::Forget(slot);
    m_charSlotList.erase(slot);
}

void CharManager_Suika::OnCastChanged() {
    // EndGame acts on its first call alone, so further leavers don't end the game twice.
    if (PlayersLeft() <= SuikaINI::MINIMUM_USER_COUNT) InGameManager_Suika::inst()->EndGame(false);
}

// ---- Emotes

void CharManager_Suika::OnEmotion(int emotionID, uint32_t pUID, uint32_t) {
    std::shared_ptr<EmotionAniInfo> emote = PlayEmotionOf(pUID, emotionID);
    Ref<Suika_Slot> slot = emote ? GetSlot(UserOf(pUID)->m_SlotNum) : nullptr;
    if (slot) slot->OnEmotion(*emote);
}
