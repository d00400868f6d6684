#pragma once
#include "room/room_types.h"

// What the server says of the cats, as the hub passes it on.
struct JellyCatNetData {
    virtual ~JellyCatNetData() = default;
};

// How both towers and all players' cats stand. Lists by team begin with the red one.
struct JellyCatStanding : JellyCatNetData {
    struct Tower {
        int hp = 0, gauge = 0;
    };
    struct User {
        uint32_t slot = 0;
        bool sussecs = false;   // reached the target of the mission that was just judged
        uint32_t mission = 0;   // the next target, a MISSION_JUDGE
        uint32_t reword = 0;    // its grade, 1 to 4
        uint32_t jellyCat = 0;  // how many cats it releases
    };

    std::array<Tower, 2> towers;
    std::vector<User> users;

    const User* Find(uint32_t slot) const {
        auto found = std::ranges::find(users, slot, &User::slot);
        return found == users.end() ? nullptr : &*found;
    }
};

struct JellyCatNetDataInit : JellyCatStanding {};   // in full, before the song
struct JellyCatNetDatajudge : JellyCatStanding {};  // after each mission

// A full gauge: the team's tower fires. The judgement that follows has the damage already.
struct JellyCatNetDataFire : JellyCatNetData {
    TEAM team{};
    int count = 0;  // of balloons
};

struct JellyCatINI {
    static constexpr int CAT_DAMAGE = 1, FIRE_DAMAGE = 50;
    static constexpr float CAT_SPEED_MAX = 1, CAT_SPEED_MIN = 0.2f;                    // seconds of a cat's run
    static constexpr float CREATE_CAT_DELAY_MAX = 0.1f, CREATE_CAT_DELAY_MIN = 0.02f;  // between two cats of a team
    static constexpr float CREATE_FIRE_DELAY = 0.2f;                                   // between two balloons
    static constexpr float WOW_TIME = 1;                   // from a judgement to the player's next target
    static constexpr float QUIT_DELAY = 2, QUIT_TIME = 5;  // from the result to the banner, and to the result screen
};

inline size_t TeamIndex(TEAM team) {
    return team == TEAM::TEAM_A ? 0 : 1;
}

// The mark below which this loss has brought a tower, 50 or 30 percent; 0 for none. A large loss passes only the first.
int PassedMark(int hpBefore, int hp, int fullHp);
