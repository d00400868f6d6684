#pragma once
#include "server/world/family.h"

namespace Local {

// What computer players have to tell by themselves: they shout, post their looks, write to people, and
// invite them into their rooms.
class Gossip : public Family {
public:
    using Family::Family;
    void KeepTalking();  // only when it is asked for

private:
    void Shout();
    void Post();
    void WriteLetters();
    void ThankForInvitation();
    void Invite();
};

}  // namespace Local
