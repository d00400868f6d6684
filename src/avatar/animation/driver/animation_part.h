#pragma once
#include "platform/scene/scene_object.h"

class CharAni;
class CharInfo;
class CharRnd;

// One job of an avatar's animation driver. Each is a component beside CharAni, so that it has routines and timers of
// its own, and is made when it is first needed.
class AnimationPart : public Component {
    COMPONENT(AnimationPart)
protected:
    CharAni& Ani() const;
    CharInfo& Info() const;
    CharRnd& Rnd() const;
    template <class T>
    T& Part() const {
        return Object().GetOrAdd<T>();
    }

    bool IsRiding() const;  // its motions are a ride's
    // Ends whatever moves the avatar, and starts nothing in its place. A controller that is being built goes on.
    void Interrupt() const;
};
