/*
 * Keeps the players of the board game, from making their avatars to placing them after each round.
 * Build fills m_rankSort, and the other methods look players up there by UID, so it has to come
 * first. SetOrder sorts that list by turn and SetUserState by progress on the board, so its order
 * changes during the game. SetUserDataState breaks off whatever is moving and puts everybody where
 * the latest results say; OnUserLeaves relies on it when a move loses one of its players.
 */
#include "games/board/dice/char_manager_rps.h"

#include "avatar/animation/animation_records.h"
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/user_info.h"
#include "avatar/tags/char_name_tag.h"
#include "games/board/dice/camera_ctrl_rps.h"
#include "games/board/dice/in_game_manager_rps.h"
#include "games/board/dice/in_game_ui_rps.h"
#include "games/board/dice/rps_character_view.h"
#include "games/board/dice/rps_map_controller.h"
#include "games/common/player_emotes.h"
#include "platform/scene/scene.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"

REFLECT(CharManager_RPS, EmotingCast)

static constexpr glm::vec3 OFF_THE_BOARD{-9999, 0, 0}, TO_CAMERA{0, 0, -1};

uint32_t RPSPlayer::UID() const {
    return userInfo->m_UID;
}

CharAni& RPSPlayer::Ani() const {
    return *charInfo->GetCharAni();
}

// ---- Building

void CharManager_RPS::Build() {
    for (const User& user : m_User) {
        auto player = std::make_shared<RPSPlayer>();
        player->userInfo = user;
        player->charInfo = MakeAvatar(*user);
        player->charObj = player->charInfo->Object();
        m_rankSort.push_back(player);
        // Nobody has a tile yet, so the avatars wait far outside the picture.
        StepAside(*player);
        FaceCamera(*player);
    }
    AwaitEverybody();
}

Routine CharManager_RPS::AwaitEverybody() {
    // Goes through a copy, as OnUserLeaves may erase from m_rankSort during the waits. An avatar
    // that is gone counts as ready, so a leaver doesn't hold up the loading.
    for (Player player : std::vector(m_rankSort)) {
        Ref<CharInfo> looks = player->charInfo;
        co_await Until([looks] { return !looks || !(looks->NowLoading() || looks->IsLayerChangeCheck()); });
    }
    Loading = false;
}

void CharManager_RPS::FaceCamera(const RPSPlayer& player) const {
    player.charObj->SetEuler({0, 180, 0});
}

void CharManager_RPS::StepAside(const RPSPlayer& player) const {
    player.charObj->SetPosition(OFF_THE_BOARD);
}

// ---- Players

CharManager_RPS::Player CharManager_RPS::GetCharacterData(uint32_t uid) const {
    // Null for a UID that isn't in the list, such as that of somebody who has left; callers have
    // to check.
    auto found = std::ranges::find(m_rankSort, uid, &RPSPlayer::UID);
    return found == m_rankSort.end() ? nullptr : *found;
}

bool CharManager_RPS::CheckGamePlayEnd() const {
    // Also true when the list is empty.
    return std::ranges::all_of(m_rankSort, &RPSPlayer::IsOut);
}

void CharManager_RPS::SetOrder(const std::vector<RPSOrderInfo>& order) {
    for (const RPSOrderInfo& entry : order) {
        Player player = GetCharacterData(entry.UID);
        if (!player) continue;
        player->order = entry.order;
        player->acquireMoney = entry.startMoney;
    }
    std::ranges::stable_sort(m_rankSort, {}, &RPSPlayer::order);
}

void CharManager_RPS::SetUserState(const std::vector<RPSRoundUserInfo>& users) {
    for (const RPSRoundUserInfo& entry : users) {
        Player player = GetCharacterData(entry.UID);
        if (!player) continue;
        // Saved before the new tile overwrites it, so that both ends of the move are known.
        player->previousTile = player->nowTile;
        player->nowTile = entry.tile;
        player->increaseMoney = entry.increaseMoney;
        player->acquireMoney = entry.acquireMoney;
        // Zero means no slot yet. The check gives each player one slot, however many rounds
        // follow.
        if (player->IsOut() && player->outSlot == 0) player->outSlot = InGameManager_RPS::Inst()->Map()->GetOutSlot();
    }
    // The furthest player comes first, and equals keep their earlier order: tiles 5, 9, 5 become
    // 9, 5, 5 with the same 5 still ahead.
    std::ranges::stable_sort(m_rankSort, std::ranges::greater(), &RPSPlayer::nowTile);
}

void CharManager_RPS::SetCameraTarget(uint32_t uid) {
    Player player = GetCharacterData(uid);
    if (!player) return;
    InGameManager_RPS& game = *InGameManager_RPS::Inst();
    // A player on tile 0 stands off the board, so the camera looks at tile 1 instead.
    bool isOnBoard = player->nowTile != 0;
    game.Camera()->ChangeTarget(isOnBoard ? player->charObj : game.Map()->GetTileData(1).place);
}

void CharManager_RPS::SetUserDataState(bool isAllReset) {
    InGameManager_RPS& game = *InGameManager_RPS::Inst();
    // The routines stop before anybody is placed, or they could go on moving avatars afterwards.
    // The UIDs go back to 0 for nobody.
    m_ieCharacterMove.Stop();
    m_ieOutSlot.Stop();
    m_moveUserUID = m_targetHoleUserUID = m_outUserUID = 0;
    game.Map()->StopMove();
    game.UI()->StopSound(true);  // footsteps
    if (m_ieTexEffect.IsRunning()) {
        m_ieTexEffect.Stop();
        // The effect was cut off midway, so the map is given its level directly.
        game.Map()->SetGoldType(m_nowTexLevel);
    }
    for (const Player& player : m_rankSort) {
        // A slot for those who are out comes before their tile; who has neither waits off the
        // board.
        if (player->IsOut() && player->outSlot != 0)
            player->charObj->SetPosition(game.Map()->GetOutSlotPosition(player->outSlot));
        else if (player->nowTile > 0)
            player->charObj->SetPosition(game.Map()->GetTileData(player->nowTile).Position());
        else
            StepAside(*player);
        if (isAllReset && player->outSlot != 0)
            player->Ani().PlayEmotion("RPS_Punish", -1, 0.95f, true, true);
        else if (isAllReset)
            player->Ani().PlayAni(AniState::IdleStart, true, true);
        FaceCamera(*player);
        // Emotion turns away a sender without this flag.
        player->isNowEmotion = true;
        game.UI()->Views()->ReturnLayer(*player);
        if (isAllReset) game.UI()->Views()->SetMoney(*player);
    }
    // The short form only puts the players in place; the full one also brings the map, the prize
    // money and the camera up to date.
    if (!isAllReset) return;
    game.Map()->SetPrizeMoney(game.PrizeMoney());
    game.Map()->ActionTexUpAll();
    game.Map()->TileStateAll();
    game.Map()->HideTexEffect();
    game.Map()->HideMoveFlag();
    game.Camera()->ResetCaemra();
}

// ---- Leaving

// Who leaves in the middle of a move takes its show along: footsteps, darkness, and the camera's way.
void CharManager_RPS::OnUserLeaves(const UserInfo& user) {
    Player player = GetCharacterData(user.m_UID);
    if (!player) return;
    Ref<InGameManager_RPS> game = InGameManager_RPS::Inst();
    // Asked before SetUserDataState, which sets these UIDs to 0.
    bool hadMove = IsMoving() && (user.m_UID == m_moveUserUID || user.m_UID == m_targetHoleUserUID);
    if (user.m_UID == m_outUserUID) m_ieOutSlot.Stop();
    // The local pointer keeps the player alive, as the order is still needed for hiding the slot.
    // The list is put right even when there is no game any more.
    std::erase(m_rankSort, player);
    if (!game) return;
    game->UI()->Views()->HideSlot(player->order);
    if (!hadMove) return;
    SetUserDataState(true);
    // The broken-off move can't lead on to the next state any more, so that is done here.
    game->NextState();
}

// Nobody is left to win against.
void CharManager_RPS::OnCastChanged() {
    if (m_rankSort.size() <= 1 && InGameManager_RPS::Inst()) InGameManager_RPS::Inst()->GameEnd(false);
}

// ---- Emotes

void CharManager_RPS::Emotion(int emotionID, uint32_t playUser, uint32_t targetUser) {
    Player sender = GetCharacterData(playUser), target = GetCharacterData(targetUser);
    std::shared_ptr<EmotionInfo> emote = EmotionManager::Inst()->GetEmotionInfo(emotionID);
    if (!sender || !emote || !sender->isNowEmotion) return;
    std::optional<EmoteTarget> at;
    CharCtrl& avatar = *sender->charObj->Get<CharCtrl>();
    // An emote aimed at oneself or at somebody unknown is shown without a target.
    if (target && target != sender) {
        at = EmoteTarget{target->userInfo->NickName(), target->charObj->Position()};
        // The same way that FaceCamera turns them: 180 degrees about y takes +z to -z.
        avatar.SetEmotionEndDir(TO_CAMERA);
    }
    ShowEmotion(*emote, avatar, sender->userInfo->NickName(), at);
    // Whoever has a slot is out, and gets the same animation lined up that a full reset plays for
    // them.
    if (sender->outSlot != 0) sender->Ani().SetReservationEmotion("RPS_Punish", false, true);
}
