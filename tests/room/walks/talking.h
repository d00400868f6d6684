/*
 * Helpers for tests in a room: one types a line into the chat, the others look for a text in the
 * chat's lines or in the balloon over an avatar.
 */
#pragma once
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "avatar/tags/speech_balloon.h"
#include "platform/ui/label.h"
#include "support/lobby_world.h"

inline void SayInRoom(LobbyWorld& world, const std::string& text) {
    world.Touch("Write");
    world.bench.StepSeconds(0.5);
    world.bench.Type(text);
    world.bench.PressKey(Key::Return);
    world.bench.Step(3);
    world.bench.PressKey(Key::Escape);
}

/* Looks for the text anywhere in the label, so other lines don't disturb it. */
inline bool ChatComesToShow(LobbyWorld& world, const std::string& text) {
    return world.bench.StepUntil(
        [&] { return world.bench.Get<Label>("Chat/Lines/Text").Text().find(text) != std::string::npos; });
}

inline std::string BalloonOver(CharInfo& avatar) {
    return avatar.GetCharRnd()->GetBalloon()->Object().GetInChildren<Label>(true)->Text();
}
