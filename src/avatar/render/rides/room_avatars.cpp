/*
 * Searches the scene's CharInfo components for avatars, and answers null or false outside the
 * waiting room, so that callers needn't check the scene first.
 */
#include "avatar/render/rides/room_avatars.h"

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "platform/scene/scene.h"
#include "room/vip/waiting_room_observer_char.h"

Ref<CharRnd> FindRoomAvatar(uint32_t uid) {
    if (SceneManager::NowScene() != SCENE::WAITINGROOM) return nullptr;
    for (Ref<CharInfo> avatar : Scene::FindAll<CharInfo>())
        if (avatar->m_isWaitingroomChar && avatar->m_UID() == uid) return avatar->GetCharRnd();
    return nullptr;
}

bool IsVipObserver(Ref<CharRnd> avatar) {
    if (!avatar || SceneManager::NowScene() != SCENE::WAITINGROOM) return false;
    // An avatar whose object has no CharInfo counts as no observer.
    Ref<CharInfo> info = avatar->Object().Get<CharInfo>();
    return info && WaitingRoom_ObserverChar::IsVipSlot(info->m_UID());
}
