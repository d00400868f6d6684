#pragma once
#include "avatar/animation/controllers/motion_set.h"

class CharInfo;
struct WR_INFO;

// What a controller is made of: a base, a clip for each of its slots, and the rows that go with them. Plans only read
// the tables; ControllerBuilder carries them out. A row that the tables lack is left out.
struct ControllerPlan {
    enum class Kind { Fixed, Item, Ride, Passenger, Couple };
    struct Clip {
        std::string slot;
        std::shared_ptr<ABInfo> address;
    };
    // What an avatar's items ask for.
    struct Items {
        AnimationOrder order{};
        AnimationList list;
        bool hasActionItem = false;
    };
    static constexpr std::array<const char*, 3> IdleSlots{"Stand1", "Stand2", "Stand3"};

    static ControllerPlan Normal(FIGURE figure);
    static ControllerPlan Shop(FIGURE figure);
    static ControllerPlan VipRoom(FIGURE figure, const WR_INFO& stage);
    static ControllerPlan BoardGame(FIGURE figure);
    static ControllerPlan Quiz(FIGURE figure);
    // `vipStage` is a stage with motions of its own, if the avatar stands on one.
    static ControllerPlan Item(FIGURE figure, const Items& items, const CharInfo& avatar, const WR_INFO* vipStage);
    static ControllerPlan Ride(FIGURE figure, const std::string& rideName, DualRideAniType role, const Items& items);
    static ControllerPlan Couple(const std::vector<std::shared_ptr<CouplePoseAniInfo>>& rows);

    Kind kind = Kind::Fixed;
    std::string base = "AniCtrl/Base";
    std::vector<Clip> clips;  // in the order of loading
    MotionSet motions;
    // Set when the worn items' special emotes are to be offered: for which role on a shared ride.
    std::optional<DualRideAniType> specialsRole;
    // What all seats of a ride for six share, and the bone of each.
    std::vector<std::shared_ptr<ABInfo>> props;
    std::vector<std::string> propBones;
};
