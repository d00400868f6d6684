#pragma once
#include "core/rules/custom_function_modes.h"
#include "server/fallen/fallen_game.h"
#include "server/rooms/rooms.h"
#include "support/hardships.h"

// A game in which dancers fall, but nobody does unless the test says so.
class FallenWorld : public SongWorld {
public:
    explicit FallenWorld(const Options& options, Start start = Start::AtOnce) : SongWorld(options, start) {
        if (start == Start::AtOnce) SpareAll();
    }

    // For the hardships: the dancer of the test never falls.
    static bool Play(SongWorld& world, const GameAtRisk::Condition& condition, double limit) {
        const Local::Room* room = world.servers.Get<Local::Rooms>().RoomOf(world.Account());
        if (room && room->game) static_cast<FallenWorld&>(world).SpareAll();
        return GameAtRisk::Dance(world, condition, limit);
    }

    Local::FallenGame& Fallen() { return dynamic_cast<Local::FallenGame&>(Game()); }
    void SpareAll() {
        for (uint32_t mission = 1; mission < 100; ++mission) Fallen().villain[mission] = 0;
    }
    // With their next score.
    void LetFall(const std::function<bool(const Local::Member&)>& chosen) {
        for (const Local::Member& member : Room().members)
            if (chosen(member)) Fallen().fallen.insert(member.Uid());
    }
    void LetOwnFall() {
        LetFall([this](const Local::Member& member) { return member.Uid() == Me().Uid(); });
    }
};
