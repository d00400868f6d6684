/*
 * Keeps the avatars of the liars' game and chooses the animations they play, on top of PartyCast.
 * Building them starts a wait in the background, and Loading falls only when no avatar is still on
 * its way, so callers wait for that flag first. The gesture methods share m_explainingSlot, which
 * marks the avatar whose explaining animation a player's own gesture may not interrupt.
 */
#include "games/party/liar/char_manager_liar.h"

#include "avatar/model/char_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/char_rnd.h"
#include "games/party/liar/stage_manager_liar.h"
#include "platform/scene/scene.h"
#include "play/stage/dancers/char_ctrl_ingame.h"

REFLECT(CharManager_Liar, PartyCast)

Ref<CharManager_Liar> CharManager_Liar::Find() {
    return Scene::FindFirst<CharManager_Liar>();
}

// Whoever has lost everything in the last game plays again.
void CharManager_Liar::SetInfo(const OrderedMap<uint32_t, User>& userDic) {
    PartyCast::SetInfo(userDic);
    for (const User& user : m_User) user->isGameOver = false;
}

// ---- Building

void CharManager_Liar::InitializeCharacter() {
    AddAvatars(m_User, m_Mode);
    if (Ref<StageManager_Liar> stage = Scene::FindFirst<StageManager_Liar>()) stage->SetData(m_CharDic);
    AwaitEverybody();
}

Routine CharManager_Liar::AwaitEverybody() {
    co_await Until([this] { return !IsAnyOnItsWay(); });
    for (const auto& [slot, avatar] : m_CharDic)  // the seats show what is said
        if (Ref<SceneObject> balloon = avatar->FindDeep("SpeechBalloon")) balloon->SetActive(false);
    Loading = false;
}

Ref<SceneObject> CharManager_Liar::HeadOf(int slot) const {
    Ref<SceneObject> avatar = GetAvatar(slot);
    return avatar ? avatar->FindDeep("Bip01 Head") : nullptr;
}

// ---- What they do

void CharManager_Liar::PlayIdle() {
    for (const auto& [slot, controller] : m_charCtrl) {
        controller->ChangeAnimationController(true, false);
        PlayEmotion(slot, DANCETYPE::LG_Idle);
    }
}

// Playing LG_Idle through PlayEmotion also takes the mark off the slot, so a second call finds -1
// and does nothing.
void CharManager_Liar::StopExplaining() {
    if (m_explainingSlot >= 0) PlayEmotion(m_explainingSlot, DANCETYPE::LG_Idle);
}

void CharManager_Liar::PlayEmotion(int slot, DANCETYPE type) {
    if (!m_charCtrl.get(slot)) return;
    // Clearing comes before setting, so a slot that starts LG_Explain twice in a row keeps its
    // mark, while another animation on it ends the explaining.
    if (slot == m_explainingSlot) m_explainingSlot = -1;
    if (type == DANCETYPE::LG_Explain) m_explainingSlot = slot;
    PartyCast::PlayEmotion(slot, type);
}

bool CharManager_Liar::PlayEmotion(int slot, const std::string& emotion) {
    return slot != m_explainingSlot && PartyCast::PlayEmotion(slot, emotion);
}

void CharManager_Liar::PlayEmotionAnotherName(int slot, const std::string& emotion, const std::string& aniName) {
    if (Ref<CharCtrl_Ingame> controller = m_charCtrl.get(slot)) controller->PlayEmotionAnotherName(emotion, aniName);
}

void CharManager_Liar::PlayRoundResult(uint32_t liarUID, bool isLiarWin) {
    // With isLiarWin false, the liar gives true == false and plays LG_Lose; another player gives
    // false == false and plays LG_Win.
    for (const User& user : m_User)
        PlayEmotion(user->m_SlotNum, (user->m_UID == liarUID) == isLiarWin ? DANCETYPE::LG_Win : DANCETYPE::LG_Lose);
}
