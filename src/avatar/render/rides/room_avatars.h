#pragma once
#include "platform/scene/entity.h"

class CharRnd;

// The avatar with which a user walks about the waiting room; none in other scenes.
Ref<CharRnd> FindRoomAvatar(uint32_t uid);
// It only looks on in a VIP room, where items keep quiet.
bool IsVipObserver(Ref<CharRnd> avatar);
