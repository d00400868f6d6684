#pragma once
#include "platform/scene/component.h"

// A doggebi is an emote that calls somebody from elsewhere into the sender's room. This is the side of who is called.
class Doggebi : public Component {
    COMPONENT(Doggebi)
public:
    struct Invitation {
        int item = 0;
        std::string nickName;
        uint32_t serverUID = 0;
        int room = 0;
        std::string password;
    };

    static bool IsBarredHere();  // in rooms where nobody may be known, and in ranking matches
    void Alert(const Invitation& invitation);

private:
    Routine Ask(Invitation invitation);
    Routine Greet(std::string sender);
};
