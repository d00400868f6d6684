/*
 * Connects a client to the sample world and gives tests short ways to change what the server
 * knows, to request data and to read the result. SetUp loads the tables, logs the account in, adds
 * the ItemManager and only then names the lobby as the current scene.
 */
#pragma once
#include "app/scene_manager.h"
#include "app/server.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "net/client_fixture.h"
#include "net/login/net_scenario_connect_game_server.h"
#include "server/items/belongings.h"
#include "server/world/game_world.h"
#include "support/every_table.h"
#include "support/heard.h"
#include "support/sample_world.h"

// A player in the lobby of a game server that keeps what players own, with the sample tables.
class RequestTest : public ClientTest {
protected:
    void SetUp() override {
        SampleWorld::LoadTables();
        EnterGame();
        Scene::Create("ItemManager").Add<ItemManager>().Init();
        SceneManager::SetNowScene(SCENE::LOBBY);
    }
    void TearDown() override {
        ItemTable::UnloadItemDataBase();
        ClearTables();
        SceneManager::SetNowScene(SCENE::NONE);
    }

    void EnterGame() {
        PlayerInfo& player = *PlayerInfo::Inst();
        player.m_LoginType = LOGIN_TYPE::GUEST;
        player.m_UDID = "phone-1";
        // The account gets the same device id that the guest player carries, and the player then
        // takes over its uid.
        account = &world.AddAccount(player.m_UDID, "춤꾼", GameAccount::MALE);
        account->level = 7;
        player.m_UID = account->uid;
        auto server = std::make_shared<ServerInfo>();
        server->UID = world.Servers.at(0).number;
        server->IP = world.Servers.at(0).address;
        server->Port = world.Servers.at(0).port;
        Scene::Create("flow").Add<NetScenario_ConnectGameServer>().Connect(server, nullptr, false);
        ASSERT_TRUE(PumpUntil([&] { return manager->m_isConnectGameServer; }));
        Pump(3);
    }

    // Returns the server's own record by reference, so a change made through it shows in the next
    // answer.
    template <class Record = Local::Belongings>
    Record& Own() {
        return world.Of<Record>(*account);
    }
    // A message that nobody asked for.
    void Tell(uint16_t type, const BodyWriter& body) { world.Game.SendAll(type, body); }
    static void Ask(USERINFO_TYPE type) { ItemManager::UpdateUserInfo(type, true); }
    static bool WaitForData() {
        return PumpUntil([] { return !ItemManager::m_isNowUpdating(); });
    }
    // Asks for everything before waiting, so the refetches overlap. The result says only that the
    // updating ended, not that each answer brought data.
    bool Fetch(std::initializer_list<USERINFO_TYPE> types) {
        for (USERINFO_TYPE type : types) Ask(type);
        return WaitForData();
    }
    static InventoryTable& Inventory() { return *ItemManager::Inventory(); }

    GameWorld world;
    GameAccount* account = nullptr;
};
