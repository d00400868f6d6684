#pragma once

// The layers of the game. They are numbered in one fixed list, because screens count with them.
namespace GameLayers {

inline constexpr const char* HIDDEN = "HIDEMASK";  // no camera of a scene draws it

// Each of six players has a layer that a portrait camera can draw alone, and this many further on another one.
inline constexpr int RENDER_TARGET_OFFSET = 6;
int Player(int number);  // from 1
int PlayerRenderTarget(int number);

}  // namespace GameLayers
