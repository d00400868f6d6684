#pragma once
#include "platform/scene/enums.h"

// The short sounds. Those up to result_lose are loaded at the log-in and kept, the others with their scene.
// clang-format off
#define ESOUNDEFFECT_LIST(X)                                                                                        \
    X(SE_Snap, 0) X(SE_Clap1, 1) X(SE_Clap2, 2) X(SE_Touch, 3) X(SE_Drag, 4) X(SE_Ready, 5) X(SE_Go, 6)             \
    X(SE_Blueprint_01, 7) X(SE_Blueprint_02, 8) X(SE_Blueprint_03, 9) X(SE_ButtonType1, 10) X(Monster_Hit, 11)      \
    X(SE_Box_Open_01, 12) X(SE_Box_Open_02, 13) X(SE_ItemBuy_01, 14) X(SE_ItemBuy_02, 15) X(SE_Attendance, 16)      \
    X(SE_ItemGet, 17) X(SE_LevelUp, 18) X(Roll_Lock, 19) X(Gain_Coin, 20) X(Gain_Star, 21) X(intro_ranking, 22)     \
    X(intro_challenge, 23) X(result_win, 24) X(result_lose, 25) X(SE_Title_Applause, 26) X(SE_Title_FullWow, 27)    \
    X(SE_Title_Select1, 28) X(SE_Title_Select2, 29) X(SE_Title_Vote, 30) X(SE_SMTB_Win, 31) X(SE_SMTB_End, 32)      \
    X(SE_SMTB_Roll, 33) X(SE_SMTB_Intro, 34) X(SE_BS_Intro, 35) X(SE_BS_Bomb, 36) X(SE_BS_Siren, 37)                \
    X(SE_BS_Save, 38) X(SE_BS_Outro, 39) X(Meeting_Arrow, 40) X(Meeting_Fail, 41) X(Meeting_Success, 42)            \
    X(Meeting_Select, 43) X(Meeting_MoveArrow, 44) X(Meeting_NoArrow, 45) X(Zombie_Siren, 46) X(Zombie_Scrach, 47)  \
    X(Monster_Land, 48) X(Monster_TimeWatch, 49) X(Monster_Attack, 50) X(Explorer_Shield, 51)                       \
    X(Explorer_Attack, 52) X(Exp_Reset, 53) X(Exp_Shockwave, 54) X(Exp_Hammer, 55) X(Exp_Potal, 56)                 \
    X(Exp_Gaugeup, 57) X(Frozen_Ice, 58) X(DF_Ring, 59) X(PP_Splash, 60) X(PP_Watermelon1, 61)                      \
    X(PP_Watermelon2, 62) X(RPS_bankrupt, 63) X(Liar_bgm, 64) X(Liar_jobopen, 65) X(Liar_liarlose, 66)              \
    X(Liar_liaropen, 67) X(QZ_Timer, 68) X(RPS_coin, 69) X(Liar_WordResult, 70) X(Liar_roulette, 71)                \
    X(Liar_stamp, 72) X(Liar_Coin, 73) X(NpcTs_Intro, 74) X(jelly_BombMid, 75) X(jelly_BombEnd, 76)                 \
    X(jelly_BombStart, 77) X(jelly_catclash, 78) X(Suika_combine, 79) X(Suika_Button, 80) X(Suika_end, 81)
// clang-format on
ENUM(eSoundEffect, ESOUNDEFFECT_LIST)

// The key of an effect in the sound table, which is stored with it.
int32_t SoundEffectKey(std::string_view name);
