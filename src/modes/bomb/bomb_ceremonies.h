#pragma once
#include "platform/scene/scene_object.h"

class CameraCtrl_Base;

// How a bomb game opens and closes, in either style. Only a match of two fams has more than its result.
namespace BombCeremonies {

constexpr float SECONDS_OF_OPENING = 5;

bool IsFamMatch();
void Open(Ref<CameraCtrl_Base> camera);       // the fams meet
void BeginPlay(Ref<CameraCtrl_Base> camera);  // all take their places. Only once
void ClearScreen();                           // before anything is made of the result
Routine Close(Ref<CameraCtrl_Base> camera);   // the winners are honoured

}  // namespace BombCeremonies
