/*
 * Loads two runners and moves them as a mirrored pair. Each TeamDisplay fetches its own figure and
 * hides its model; TeamController polls both and raises LoadingComplete, which EntryAnimation also
 * sets. Initialize comes before EntryAnimation, as it stores where the slide begins.
 */
#include "games/ruradivove/raid/team_display.h"

#include "games/ruradivove/ingame/runner_figure.h"
#include "games/ruradivove/kit/hud_moves.h"
#include "platform/scene/scene_object.h"

REFLECT(TeamDisplay, Component)
REFLECT(TeamController, Component, FIELDS(TeamPlayer1, TeamPlayer2))

void TeamDisplay::OnStart() {
    LoadCharacter(0);
}

Routine TeamDisplay::LoadCharacter(int characterIndex) {
    m_figure = Object().GetOrAdd<RunnerFigure>();
    co_await m_figure->Load(characterIndex);
    if (m_figure->Model()) m_figure->Model()->SetActive(false);
}

bool TeamDisplay::IsLoaded() const {
    // False until LoadCharacter has made the figure, so the wait may begin before this runner has
    // started.
    return m_figure && m_figure->IsLoaded();
}

void TeamController::OnStart() {
    WaitForLoading();
}

Routine TeamController::WaitForLoading() {
    co_await Until([this] { return TeamPlayer1->IsLoaded() && TeamPlayer2->IsLoaded(); });
    LoadingComplete = true;
}

void TeamController::Place(float x) {
    // x is the distance from the middle: 3 puts the first runner at -3 and the second at 3.
    for (auto [player, side] : {std::pair(TeamPlayer1, -1.f), std::pair(TeamPlayer2, 1.f)}) {
        glm::vec3 place = player->Object().LocalPosition();
        player->Object().SetLocalPosition({side * x, place.y, place.z});
    }
}

void TeamController::Initialize(float startX) {
    m_startX = startX;
    Place(startX);
}

Routine TeamController::EntryAnimation(float endX) {
    co_await HudMoves::Slide(*this, m_startX, endX, 1, [this](float x) { Place(x); });
    LoadingComplete = true;
}
