/*
 * Makes an avatar for each player of the bridge quiz and pairs it with a view slot, keyed by uid.
 * Init has to run first and clears Loading once the avatars are ready, which the game loop waits
 * for. After that the loop and the screen change poses by uid, and SettingResult turns the
 * server's list of gold into ranks, slot displays and gestures.
 */
#include "games/bridge/char_manager_rudeva_bridge.h"

#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "games/bridge/hud/rudeva_bridge_character_view.h"
#include "games/bridge/ingame_manager_rudeva_bridge.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"

REFLECT(CharManager_RudevaBridge, GameCast)

Ref<CharAni> CharManager_RudevaBridge::CharData::Ani() const {
    return charInfo->GetCharAni();
}

// ---- The avatars

Routine CharManager_RudevaBridge::Init(Ref<RudevaBridge_CharacterView> views) {
    for (size_t i = 0; i < m_User.size(); ++i) AddChar(int(i), *m_User[i], *views);
    int place = 0;
    // Places count from 1 in the order of the map's keys. Waiting for one avatar after another is
    // enough, since the loop ends when the slowest has loaded.
    for (const auto& [slot, avatar] : OrderedMap(m_CharInfo)) {
        avatar->PosIndex = ++place;
        co_await Until([avatar = avatar] { return !avatar->NowLoading(); });
    }
    Loading = false;
}

void CharManager_RudevaBridge::AddChar(int place, const UserInfo& user, RudevaBridge_CharacterView& views) {
    constexpr float FAR_AWAY = 9999, INTERVAL = 10;
    CharInfo& looks = MakeAvatar(user);
    // The first stands at x = 9999 and the fourth at 9969. The 10 between neighbours is well above
    // the 2 from which SetData films them.
    looks.Object().SetPosition({FAR_AWAY - INTERVAL * float(place), 0, 0});
    Ref<RudevaBridge_ViewSlot> view = views.GetSlot(place, user.NickName());
    if (view) view->SetData(user, looks.Object());
    m_CharData[user.m_UID] = {looks, view};
}

void CharManager_RudevaBridge::BeforeDressing(CharInfo& looks) {
    looks.Object().Add<CharCtrl>();
}

void CharManager_RudevaBridge::OnUserLeaves(const UserInfo& user) {
    // A reference into the map, so the slot has to be cleared before the entry is erased.
    const CharData& leaver = m_CharData.at(user.m_UID);
    if (leaver.viewSlot) leaver.viewSlot->Clear();
    m_CharData.erase(user.m_UID);
}

// The pointer leads into m_CharData and holds until that player leaves, so don't keep it across a
// wait.
const CharManager_RudevaBridge::CharData* CharManager_RudevaBridge::GetCharacterData(uint32_t uid) const {
    auto found = m_CharData.find(uid);
    return found == m_CharData.end() ? nullptr : &found->second;
}

void CharManager_RudevaBridge::SetStandAnimation(uint32_t uid, EStandType type) {
    for (const auto& [player, data] : m_CharData)
        if (uid == EVERYBODY || uid == player) data.Ani()->SetImmediatelyStandAnimation(type);
}

// ---- Results

// Players with the same gold share a rank. Who is alone has none.
void CharManager_RudevaBridge::SettingResult(const std::string& answer, std::vector<RudevaBridgeUserData> userDatas) {
    std::ranges::stable_sort(userDatas, std::ranges::greater(), &RudevaBridgeUserData::amountGold);
    // Gold of 300, 300 and 100 gives ranks 1, 1 and 2. Starting from 0 means that when nobody has
    // gold, everyone keeps rank 0, which shows no rank.
    uint32_t previous = 0;
    int rank = 0;
    for (const RudevaBridgeUserData& data : userDatas) {
        const CharData* player = GetCharacterData(data.UID);
        // Whoever has left is passed over before the rank is touched, so they leave no gap in the
        // ranking.
        if (!player) continue;
        bool isAlone = userDatas.size() < 2;
        if (!isAlone && data.amountGold != std::exchange(previous, data.amountGold)) ++rank;
        ShowResult(*player, data, data.rightAnswer == answer, rank);
    }
}

void CharManager_RudevaBridge::ShowResult(const CharData& player, const RudevaBridgeUserData& result, bool isSuccess,
                                          int rank) {
    if (player.viewSlot)
        player.viewSlot->Result(result.rightAnswer, isSuccess, rank, result.amountGold, result.increaseGold);
    int gesture = Chance::Cosmetic().Int(2, 4);
    player.Ani()->PlayEmotion(fmt::format("{}{}", isSuccess ? "Success" : "Fail", gesture));
    // An observer's own result is noted in RudevaBridgeUI::RoundResult instead, from the answer
    // picked there.
    if (result.UID == PlayerInfo::Inst()->m_UID) InGameManager_RudevaBridge::instance()->NoteOwnResult(isSuccess);
}
