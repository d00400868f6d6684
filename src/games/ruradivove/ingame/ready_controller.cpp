/*
 * Shows the banner before a run. On creation the pieces are found, their full heights are noted
 * and all are folded to nothing. PlayReadyAnimation then starts the pieces one by one, waits until
 * each has finished its own PopUp, and folds them away in the same order. The coroutines share
 * m_playedAnimation, from which each PopUp removes its piece.
 */
#include "games/ruradivove/ingame/ready_controller.h"

#include "games/ruradivove/frame/scene_controller.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/sprite.h"

REFLECT(ReadyController, Component, METHODS(PlayReadyAnimation))
REFLECT(IngameStartButton, Component, FIELDS(Controller), METHODS(OnStartIngame))

static constexpr float BANNER_STEP = 0.047f;  // seconds

void ReadyController::OnCreate() {
    Ready = Object().GetAllInChildren<PictureWidget>(true);
    // Read before the loop below sets the heights to 0, since SetHeight scales from these values.
    for (const Ref<PictureWidget>& piece : Ready) m_readyHeight.push_back(piece->Height());
    for (size_t i = 0; i < Ready.size(); ++i) SetHeight(i, 0);
}

void ReadyController::SetHeight(size_t piece, float part) {
    Ready[piece]->SetHeight(int(std::lround(float(m_readyHeight[piece]) * part)));
}

void ReadyController::PlayReadyAnimation() {
    Animate();
}

Routine ReadyController::Animate() {
    WaitForReadyAnimation = false;
    m_playedAnimation.clear();
    // All pieces are entered before the first pops up, so the wait below can't find the set empty
    // too early.
    for (size_t i = 0; i < Ready.size(); ++i) {
        SetHeight(i, 0);
        m_playedAnimation.insert(i);
    }
    for (size_t i = 0; i < Ready.size(); ++i) {
        PopUp(i);
        co_await Seconds(BANNER_STEP);
    }
    co_await Until([this] { return m_playedAnimation.empty(); });
    co_await Seconds(1);
    for (size_t i = 0; i < Ready.size(); ++i) {
        SetHeight(i, 0);
        co_await Seconds(BANNER_STEP);
    }
    WaitForReadyAnimation = true;
}

Routine ReadyController::PopUp(size_t piece) {
    // It overshoots to 1.2, dips to 0.9 and settles at 1.
    constexpr float HEIGHTS[] = {0, 0.2f, 0.4f, 0.6f, 0.8f, 1, 1.1f, 1.2f, 1.1f, 1, 0.9f, 1};
    for (float height : HEIGHTS) {
        SetHeight(piece, height);
        co_await Seconds(BANNER_STEP);
    }
    m_playedAnimation.erase(piece);
}

void IngameStartButton::OnStartIngame() {
    Controller->GotoNextScene();
}
