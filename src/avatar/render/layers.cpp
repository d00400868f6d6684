/*
 * Numbers the layers at program start and finds those of a player by counting on from Player1, so
 * the player names must stay together and in order.
 */
#include "avatar/render/layers.h"

#include "platform/scene/scene.h"

// clang-format off
static const bool s_layersNumbered = (Layers::Number({
    "Default", "BG", "Ignore Raycast", "NameTag", "Item", "UI", "LowerUI", "UpperUI", "ViewUI", GameLayers::HIDDEN,
    "Player1", "Player2", "Player3", "Player4", "Player5", "Player6",
    "Player1_RndTarget", "Player2_RndTarget", "Player3_RndTarget",
    "Player4_RndTarget", "Player5_RndTarget", "Player6_RndTarget",
    "TargetCamera", "HIDEMASK_RndTarget", "Bullet", "Enumy",
    "RunnerBack", "Runner", "RunnerHud"}), true);
// clang-format on

int GameLayers::Player(int number) {
    return Layers::Index("Player1") + number - 1;
}

int GameLayers::PlayerRenderTarget(int number) {
    // Player 3 lands six places after Player3, on Player3_RndTarget.
    return Player(number) + RENDER_TARGET_OFFSET;
}
