/*
 * Listens for emotes from its creation on, and gives an avatar a CharCtrl and a collider before it
 * is dressed.
 */
#include "games/common/emoting_cast.h"

#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "events/event_hub.h"

REFLECT(EmotingCast, GameCast)

void EmotingCast::OnCreate() {
    GameCast::OnCreate();
    EventHub::OnEmotion.Add(this, &EmotingCast::Emotion);
}

void EmotingCast::BeforeDressing(CharInfo& looks) {
    looks.Object().Add<CharCtrl>();
    looks.SetCollder(true);
}
