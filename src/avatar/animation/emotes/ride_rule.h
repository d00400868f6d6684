#pragma once

class CharInfo;
enum class FIGURE : int;
struct EmotionInfo;

// What becomes of an avatar's ride while it plays a special emote.
enum class RideRule {
    Hide,           // the emote has nothing to do with it
    Keep,           // it is the ride's own
    MoveAccessory,  // the ride stays, and a premium accessory passes to the partner
    LinkRiders      // the ride stays, and carries the two on other bones
};

RideRule RideRuleOf(const EmotionInfo& emote, const CharInfo& avatar, FIGURE figure);
