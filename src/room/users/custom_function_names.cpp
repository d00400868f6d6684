/*
 * Looks up what belongs to a nickname in the present game or room: the name to show, a gender or a
 * team. In a game the answers come from the GameCast; outside it, names and genders are asked
 * first of the waiting room's state.
 */
#include "room/users/custom_function_names.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "play/cast/game_cast.h"
#include "room/state/waitingroom_state.h"

namespace CustomFunction {

std::string GetAnonymousNickName(const std::string& userName) {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    if (!player || player->nowRotationMode == RotationGameMode::DICE) return userName;
    Ref<GameCast> cast = GameCast::Find();
    if (SceneManager::IsIngame() && !cast) return "";
    if (!player->IsAnonymousMode()) return userName;
    if (!SceneManager::IsIngame() && Waitingroom_State::Inst())
        return Waitingroom_State::Inst()->GetAnonymousNickName(userName);
    // Reached outside a game only when there is no waiting room; the cast is then asked just for
    // YUT.
    bool asksCast = cast && (SceneManager::IsIngame() || player->nowRotationMode == RotationGameMode::YUT);
    return asksCast ? cast->GetAnonymousNickName(userName) : "";
}

GENDER GetMeetingGender(const std::string& userName) {
    int gender = 0;
    if (!PlayerInfo::Inst() || !PlayerInfo::Inst()->InMeetingRoom) return GENDER::NONE;
    if (!SceneManager::IsIngame() && Waitingroom_State::Inst())
        gender = Waitingroom_State::Inst()->GetMeetingGender(userName);
    else if (Ref<GameCast> cast = GameCast::Find())
        gender = cast->GetMeetingGender(userName);
    // 1 and 2 are the known values; the starting 0, kept when neither source exists, becomes NONE.
    return gender == 1 ? GENDER::MALE : gender == 2 ? GENDER::FEMALE : GENDER::NONE;
}

TEAM GetTeamByNickName(const std::string& userName) {
    Ref<GameCast> cast = SceneManager::IsIngame() ? GameCast::Find() : nullptr;
    return cast ? cast->GetTeamByNickName(userName) : TEAM::NONE;
}

}  // namespace CustomFunction
