/*
 * Ties the lab's visit to its menu: Prepare waits a limited time until the menu has loaded, and
 * Leave is the menu's GoBack.
 */
#include "games/ruradivove/menu/runner_visit.h"

#include "core/waiting/waits.h"
#include "games/ruradivove/menu/menu_scene_controller.h"

REFLECT(RunnerVisit, LabGame, FIELDS(m_menu))

Routine RunnerVisit::Prepare() {
    co_await Within(LONGEST_WAIT, [this] { return IsReady(); });
}

bool RunnerVisit::IsReady() const {
    return m_menu && m_menu->LoadingComplete;
}

void RunnerVisit::Leave() {
    m_menu->GoBack();
}
