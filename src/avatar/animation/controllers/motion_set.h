#pragma once
#include "avatar/animation/animation_records.h"

// The rows behind a controller's basic states: they say how long each lasts, and which props and faces go with it.
struct MotionSet {
    using Row = std::shared_ptr<CharacterAniInfo>;
    using Rows = std::vector<Row>;

    Rows idles;
    Rows wonderIdles;           // while a quiz's question is open
    Rows actionIdles;           // while an action item is switched on
    bool idlesInOrder = false;  // those who share a ride keep in step
    bool keepsFirstIdles =
        false;  // an avatar that had idles before keeps their timing, and these become its second set
    Row walk, walkBegin, walkEnd;
    Row actionWalkBegin, actionWalkEnd;
    Row shopBuy, shopBuyHair;
    // Idles and emotes that the controller holds, by the name under which they are asked for.
    std::map<std::string, std::string> statesByName;

    std::string StateOf(const std::string& name) const {
        auto found = statesByName.find(name);
        return found == statesByName.end() ? name : found->second;
    }
};
