#pragma once
#include "play/cast/game_cast.h"

// The players of a game whose avatars play the emotes of the waiting room. They can be touched, too.
class EmotingCast : public GameCast {
    COMPONENT(EmotingCast)
public:
    void OnCreate() override;

protected:
    bool AlwaysHasMaster() const override { return true; }
    void BeforeDressing(CharInfo& looks) override;
    virtual void Emotion(int emotionID, uint32_t playUser, uint32_t targetUser) = 0;  // somebody has sent one
};
