/*
 * Turns a stage's data into what the game needs to play it: a mode and an opponent.
 */
#include "social/challenge/daily_challenge_info.h"

#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "social/social_records.h"

GAMEMODE DailyChallengeInfo::Mode() const {
    // Any number but 1 gives Bubble.
    return GameMode == 1 ? GAMEMODE::CHALLENGE_CLASSIC : GAMEMODE::CHALLENGE_BUBBLE;
}

std::shared_ptr<UserInfo> DailyChallengeInfo::Opponent() const {
    constexpr int SLOT = 1;
    auto user = std::make_shared<UserInfo>();
    user->m_SlotNum = SLOT;
    user->m_EnterType = ENTER_TYPE::PLAYER;
    user->Level = 0;
    user->SetNickName(DJ->DJ_Name);
    user->SpeechBalloonID = user->EventBalloonID = DJ->BalloonID;
    user->Gender = DJ->Gender();
    // Without a costume the new user keeps its default figure.
    if (DJ->Costume) user->m_FigureChar = *DJ->Costume;
    return user;
}
