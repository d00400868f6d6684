#include "games/party/liar/char_manager_liar.h"

#include "avatar/animation/dance_table.h"
#include "avatar/model/char_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/char_rnd.h"
#include "games/party/liar/stage_manager_liar.h"
#include "platform/scene/scene.h"
#include "play/stage/dancers/char_ctrl_ingame.h"

REFLECT(CharManager_Liar, GameCast)

Ref<CharManager_Liar> CharManager_Liar::Find() {
    return Scene::FindFirst<CharManager_Liar>();
}

// Whoever has lost everything in the last game plays again.
void CharManager_Liar::SetInfo(const OrderedMap<uint32_t, User>& userDic) {
    GameCast::SetInfo(userDic);
    for (const User& user : m_User) user->isGameOver = false;
}

void CharManager_Liar::OnDestroy() {
    GameCast::OnDestroy();
    Scene::Destroy(m_danceTable);
}

// ---- Building

void CharManager_Liar::InitializeCharacter() {
    SceneObject& table = Scene::Create("DanceTable");
    m_danceTable = table;
    table.Add<DanceTable>().LoadTable(m_Mode);
    for (const User& user : m_User) AddController(user, MakeAvatar(*user));
    if (Ref<StageManager_Liar> stage = Scene::FindFirst<StageManager_Liar>()) stage->SetData(m_CharDic);
    AwaitEverybody();
}

void CharManager_Liar::AddController(const User& user, CharInfo& looks) {
    auto& controller = looks.Object().Add<CharCtrl_Ingame>();
    controller.m_Slot = user->m_SlotNum;
    controller.m_Gender = user->Gender;
    controller.m_Figure = user->Figure();
    controller.SetUserInfo(user);
    controller.SetCharInfo(looks);
    controller.Init();
    controller.LoadGenericAnimation(m_Mode, false, false);
    m_charCtrl[user->m_SlotNum] = controller;
}

// Each load ends by itself, with or without its asset.
Routine CharManager_Liar::AwaitEverybody() {
    for (const User& user : GetUserInfo()) {
        int slot = user->m_SlotNum;
        co_await Until([this, slot] {
            Ref<CharInfo> looks = m_CharInfo.get(slot);
            return !looks || !(looks->NowLoading() || m_charCtrl.get(slot)->NowLoadingGeneric());
        });
    }
    for (const auto& [slot, avatar] : m_CharDic)  // the seats show what is said
        if (Ref<SceneObject> balloon = avatar->FindDeep("SpeechBalloon")) balloon->SetActive(false);
    Loading = false;
}

Ref<SceneObject> CharManager_Liar::HeadOf(int slot) const {
    Ref<SceneObject> avatar = GetAvatar(slot);
    return avatar ? avatar->FindDeep("Bip01 Head") : nullptr;
}

// ---- Leaving

void CharManager_Liar::OnUserLeaves(const UserInfo& user) {
    UserOf(user.m_UID)->isQuit = true;
}

void CharManager_Liar::Forget(int slot) {
    GameCast::Forget(slot);
    m_charCtrl.erase(slot);
}

// ---- What they do

void CharManager_Liar::PlayIdle() {
    for (const auto& [slot, controller] : m_charCtrl) {
        controller->ChangeAnimationController(true, false);
        PlayEmotion(slot, DANCETYPE::LG_Idle);
    }
}

void CharManager_Liar::StopExplaining() {
    if (m_explainingSlot >= 0) PlayEmotion(m_explainingSlot, DANCETYPE::LG_Idle);
}

void CharManager_Liar::PlayEmotion(int slot, DANCETYPE type) {
    Ref<CharCtrl_Ingame> controller = m_charCtrl.get(slot);
    if (!controller) return;
    if (slot == m_explainingSlot) m_explainingSlot = -1;
    switch (type) {
        case DANCETYPE::LG_Win:
            return controller->PlayAni("Win", false, false);
        case DANCETYPE::LG_Lose:
            return controller->PlayAni("Lose", false, false);
        case DANCETYPE::LG_Idle:
            return controller->PlayAni("Idle", false, true);
        case DANCETYPE::LG_Explain:
            m_explainingSlot = slot;
            return controller->PlayAni("Explain", false, true);
        default:
            return;
    }
}

bool CharManager_Liar::PlayEmotion(int slot, const std::string& emotion) {
    Ref<CharCtrl_Ingame> controller = m_charCtrl.get(slot);
    if (!controller || slot == m_explainingSlot) return false;
    controller->PlayEmotion(emotion);
    return true;
}

void CharManager_Liar::PlayEmotionAnotherName(int slot, const std::string& emotion, const std::string& aniName) {
    if (Ref<CharCtrl_Ingame> controller = m_charCtrl.get(slot)) controller->PlayEmotionAnotherName(emotion, aniName);
}

void CharManager_Liar::PlayRoundResult(uint32_t liarUID, bool isLiarWin) {
    for (const User& user : m_User)
        PlayEmotion(user->m_SlotNum, (user->m_UID == liarUID) == isLiarWin ? DANCETYPE::LG_Win : DANCETYPE::LG_Lose);
}
