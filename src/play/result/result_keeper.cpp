#include "play/result/result_keeper.h"

#include "avatar/model/user_info.h"
#include "platform/scene/scene.h"

REFLECT(ResultKeeper, Component)

Ref<ResultKeeper> ResultKeeper::Find() {
    return Scene::FindFirst<ResultKeeper>(true);  // a ceremony may have put it out of sight
}

void ResultKeeper::NameLine(ResultSlot& line, const UserInfo& user) {
    line.Name = user.NickName();
    line.Level = user.Level;
    line.IsPlayer = user.IsPlayer();
}
