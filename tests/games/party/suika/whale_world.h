#pragma once
#include "core/rules/game_mode.h"
#include "games/party/suika/ingame_manager_suika.h"
#include "games/party/suika/whale/animal_spawner.h"
#include "games/party/suika/whale/collision_detector.h"
#include "platform/physics/body2d.h"
#include "platform/scene/scene.h"
#include "server/items/belongings.h"
#include "server/suika/merge_game.h"
#include "support/song_world.h"

// A merge game. Nobody has the patience to build up a large pile by drops, so a test lays animals onto the board as if
// it had been played before: they fall, and everything else happens by itself.
struct WhaleWorld : SongWorld {
    explicit WhaleWorld(const Options& options = {.computers = 5}, Start start = Start::AtOnce)
        : SongWorld(ForWhales(options), start) {}

    Local::MergeGame& Whales() { return dynamic_cast<Local::MergeGame&>(*Room().game); }
    static AnimalSpawner& Board() { return *Scene::FindFirst<AnimalSpawner>(); }

    // 0 is a nail. Places are units from the middle of the box's floor.
    Ref<CollisionDetector> Put(int type, glm::vec2 place) {
        return Board().Drop(type, Board().Object().ToWorld({50 + place.x, -266 + place.y, 0}));
    }
    void MakeTheLast() {
        Put(10, {0, 100});
        Put(10, {10, 290});
    }
    void Overfill() {
        for (int i = 0; i < 4; ++i) Put(11, {i % 2 ? 80 : -80, 130 + 190 * i});
    }
    void Begin() {  // the intro is over
        bench.StepUntil([] { return Board().isActive; });
    }

private:
    static Options ForWhales(Options options) {
        options.mode = GAMEMODE::QUIZ_SUIKA_GOLD;
        options.player.prepare = [](LobbyWorld& world) { world.Own<Local::Belongings>().gold = 10'000; };
        return options;
    }
};
