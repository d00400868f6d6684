#include "avatar/render/rides/room_avatars.h"

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "platform/scene/scene.h"

Ref<CharRnd> FindRoomAvatar(uint32_t uid) {
    if (SceneManager::NowScene() != SCENE::WAITINGROOM) return nullptr;
    for (Ref<CharInfo> avatar : Scene::FindAll<CharInfo>())
        if (avatar->m_isWaitingroomChar && avatar->m_UID() == uid) return avatar->GetCharRnd();
    return nullptr;
}

bool IsVipObserver(Ref<CharRnd> avatar) {
    if (!avatar || SceneManager::NowScene() != SCENE::WAITINGROOM) return false;
    // pending: WaitingRoom_ObserverChar.IsVipRoom, and Waitingroom_State.m_ObserverDic holds the avatar's uid
    return false;
}
