/*
 * Takes a picture of the raid and of the duel with the computer, each three seconds after its
 * screen is created alone, without menu or server.
 */
#include <gtest/gtest.h>

#include "games/ruradivove/lane/lane_keynote_controller.h"
#include "core/screens/ui_manager.h"
#include "run_bench.h"

namespace {

TEST(LanesLook, First) {
    for (UITYPE type : {UITYPE::BEAT_RUNNER_INGAME_PORTRAIT, UITYPE::BEAT_RUNNER_INGAME_VERSUSAI}) {
        bool isRaid = type == UITYPE::BEAT_RUNNER_INGAME_PORTRAIT;
        // The raid needs a portrait screen; the duel takes the default one.
        RunBench world(type, {.screen = isRaid ? Bench::Options{720, 1280} : Bench::Options{}});
        UIManager::Inst()->CreateIndependentUI(type);
        world.bench.AllowErrors("There is no sound"); world.bench.StepSeconds(3);
        world.bench.Look(fmt::format("games/ruradivove/first_{}", int(type)));
    }
}

}  // namespace
