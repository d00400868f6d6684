/*
 * Builds the avatars of a party game, gives each a controller and plays idle, win, lose and emote
 * clips on them. Build creates everything first and then starts one waiting routine for each
 * player, which sets the avatar idling once its loads have ended. Controllers and layers are kept
 * by slot, so a slot number leads to both. Emotes that arrive by user and number are first
 * resolved to a slot and a clip name.
 */
#include "games/common/party_cast.h"

#include "avatar/animation/animation_records.h"
#include "avatar/animation/dance_table.h"
#include "avatar/model/char_info.h"
#include "avatar/model/user_info.h"
#include "data/tables/binary_data_reader.h"
#include "platform/scene/scene.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "room/emotes/emotion_manager.h"

REFLECT(PartyCast, GameCast)

ModeDancers PartyCast::Motions() {
    using enum DANCETYPE;
    // An emote clip has the slot it fills and the name of its emote. The two may differ: "Fail"
    // plays LG_Sweat.
    auto emote = [](const char* slot, const char* name) { return ModeClip{slot, {}, ModeClip::Source::Emote, name}; };
    return {.dances = &BinaryDataReader::dicLiarGameDance,
            .generic = GenericClips{"AniCtrl/Quiz_Liar",
                                    {{"Idle", LG_Idle},
                                     {"Explain", LG_Explain},
                                     {"Win", LG_Win},
                                     {"Lose", LG_Lose},
                                     emote("LG_Sweat", "LG_Sweat"),
                                     emote("Fail", "LG_Sweat"),
                                     emote("LG_Smile", "LG_Smile"),
                                     emote("LG_handcuff", "LG_handcuff"),
                                     emote("LG_Question", "LG_Question"),
                                     emote("LG_Victory", "LG_Victory")}}};
}

void PartyCast::OnDestroy() {
    GameCast::OnDestroy();
    // The dance table is an object of its own, made in AddAvatars, and has to be removed
    // separately.
    Scene::Destroy(m_danceTable);
}

void PartyCast::Build(const Users& users) {
    AddAvatars(users, m_Mode);
    // Started only after all avatars have their controllers, since IsAnyOnItsWay looks at every
    // slot and not just this one.
    for (const User& user : users) IdleWhenReady(user->m_SlotNum);
}

void PartyCast::AddAvatars(const Users& users, GAMEMODE motions) {
    SceneObject& table = Scene::Create("DanceTable");
    m_danceTable = table;
    table.Add<DanceTable>().LoadTable(motions);
    for (const User& user : users) AddController(user, MakeAvatar(*user));
}

void PartyCast::AddController(const User& user, CharInfo& looks) {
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
bool PartyCast::IsOnItsWay(int slot) const {
    Ref<CharInfo> looks = m_CharInfo.get(slot);
    // An empty slot is not on its way, so the wait for a player who has been forgotten ends too.
    // An avatar that is there must already have its controller.
    return looks && (looks->NowLoading() || looks->IsLayerChangeCheck() || m_charCtrl.get(slot)->NowLoadingGeneric());
}

bool PartyCast::IsAnyOnItsWay() const {
    return std::ranges::any_of(m_CharInfo, [this](const auto& avatar) { return IsOnItsWay(avatar.first); });
}

Routine PartyCast::IdleWhenReady(int slot) {
    co_await Until([this, slot] { return !IsOnItsWay(slot); });
    // Each routine that ends asks about all the slots, so the flag falls with the last load. It is
    // set before the check below so that a player who has gone can't keep it up.
    Loading = IsAnyOnItsWay();
    Ref<CharCtrl_Ingame> controller = m_charCtrl.get(slot);
    // The player may have been forgotten during the wait.
    if (!controller) co_return;
    controller->ChangeAnimationController(true, false);
    PlayEmotion(slot, DANCETYPE::LG_Idle);
    if (!m_layers.contains(slot)) co_return;
    // The layer may have been set while the avatar was still loading, so it is applied again now
    // that its parts are there.
    SetLayer(slot, m_layers[slot]);
    controller->DisableNameTag();  // the portrait's frame has the name
}

void PartyCast::SetLayer(int slot, int layer) {
    // Remembered even if there is no avatar yet; IdleWhenReady makes up for it.
    m_layers[slot] = layer;
    if (Ref<SceneObject> avatar = GetAvatar(slot)) avatar->SetLayerDeep(layer);
}

void PartyCast::OnUserLeaves(const UserInfo& user) {
    // Only marks the player; the controller stays in its slot until Forget.
    UserOf(user.m_UID)->isQuit = true;
}

void PartyCast::Forget(int slot) {
    GameCast::Forget(slot);
    m_charCtrl.erase(slot);
}

void PartyCast::PlayEmotion(int slot, DANCETYPE type) {
    Ref<CharCtrl_Ingame> controller = m_charCtrl.get(slot);
    if (!controller) return;
    switch (type) {
        case DANCETYPE::LG_Win:
            return controller->PlayAni("Win", false, false);
        case DANCETYPE::LG_Lose:
            return controller->PlayAni("Lose", false, false);
        case DANCETYPE::LG_Idle:
            return controller->PlayAni("Idle", false, true);
        case DANCETYPE::LG_Explain:
            return controller->PlayAni("Explain", false, true);
        default:
            // Other types do nothing here; emotes go by name through the overload below.
            return;
    }
}

bool PartyCast::PlayEmotion(int slot, const std::string& emotion) {
    Ref<CharCtrl_Ingame> controller = m_charCtrl.get(slot);
    if (controller) controller->PlayEmotion(emotion);
    // Tells whether the slot has a controller, not whether the clip was found.
    return bool(controller);
}

std::shared_ptr<EmotionAniInfo> PartyCast::PlayEmotionOf(uint32_t uid, int emotionID) {
    User user = UserOf(uid);
    auto emote = user ? EmotionManager::Inst()->GetEmotionAniInfo(emotionID, user->Figure()) : nullptr;
    // The record is handed back only if the avatar was there to play it. An unknown user, an emote
    // that isn't found for this figure, or a slot without a controller gives null.
    return emote && PlayEmotion(user->m_SlotNum, emote->EmotionType) ? emote : nullptr;
}
