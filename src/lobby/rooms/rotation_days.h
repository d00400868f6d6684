#pragma once
#include "lobby/rooms/rotation_game_mode.h"
#include "platform/scene/component.h"

enum class GAMEMODE : int;

// What is played in the rotation rooms on a day of the week.
struct RotationDay {
    RotationGameMode day = RotationGameMode::NONE;
    GAMEMODE classic{}, bubble{};
    const char* picture = nullptr;

    static RotationDay Of(RotationGameMode day);  // empty for a day without such rooms
    bool IsForStakes() const { return day == RotationGameMode::DICE || day == RotationGameMode::YUT; }
    std::optional<int> SmallestStake() const;  // in beat; none too when the table lacks it
};

// On the rotation tile's button: the picture of the day's mode.
class RotationModeSprite : public Component {
    COMPONENT(RotationModeSprite)
public:
    void SetMode(RotationGameMode mode);
};

// On the tiles of the day: in which style their game is played. The player chooses that in the options.
class StyleSign : public Component {
    COMPONENT(StyleSign)
public:
    void OnCreate() override;
    void Show(GAMEMODE style);
};

// On the meeting tile's ground, which follows the player's style of play.
class MeetingRoomModeSprite : public Component {
    COMPONENT(MeetingRoomModeSprite)
public:
    void OnCreate() override;
    void SetMeetingModeSprite(GAMEMODE mode);
};
