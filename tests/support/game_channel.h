/*
 * Lets a test drive NetScenario_Ingame by itself and compare the bytes that reach the game server.
 * Handlers set in the constructor sort them into sent by message type; Begin starts afresh, Sent
 * reads them, and Tell sends the other way.
 */
#pragma once
#include <gtest/gtest.h>

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "play/net/net_scenario_ingame.h"
#include "support/heard.h"
#include "support/lobby_world.h"

using Bytes = std::vector<uint8_t>;

// A game's requests without its scene. The server only writes down what it is sent, behind the key.
class GameChannel : public testing::Test {
protected:
    GameChannel() {
        for (uint16_t type : {323, 345, 355, 357}) {
            world.servers.Game.On(type, [this, type](ServerSession&, BodyReader body) {
                // Takes the eight bytes of the key off, so a body of twelve bytes is kept as four.
                body.U64();
                auto rest = body.Raw(body.Left());
                sent[type].emplace_back(rest.begin(), rest.end());
            });
        }
    }

    NetScenario_Ingame& Begin(GAMEMODE mode) {
        // The old object goes a step before the new one comes, and the records are cleared after
        // that step, so nothing it still sent is counted.
        Scene::Destroy(net);
        world.bench.Step();
        Settings::SetInt("GameMode", int(mode));
        sent.clear();
        scores.Forget();
        return *(net = Scene::Create("Game").Add<NetScenario_Ingame>());
    }
    const std::vector<Bytes>& Sent(uint16_t type) {
        // The steps give a request time to arrive; a type that never came yields an empty list.
        world.bench.Step(2);
        return sent[type];
    }
    void Tell(uint16_t type, const BodyWriter& body = {}) {
        world.servers.Tell(world.Account(), type, body);
        world.bench.Step(2);
    }
    static void Watch() { PlayerInfo::Inst()->m_EnterType = ENTER_TYPE::OBSERVER; }

    LobbyWorld world;
    Ref<NetScenario_Ingame> net;
    std::map<uint16_t, std::vector<Bytes>> sent;
    Heard<void(uint32_t, uint32_t, int, MISSION_JUDGE, int, uint32_t)> scores{EventHub::OnRecvScore};
};
