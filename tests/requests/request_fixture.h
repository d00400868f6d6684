#pragma once
#include "app/scene_manager.h"
#include "app/server.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "data/xml/table_sheets.h"
#include "net/client_fixture.h"
#include "net/login/net_scenario_connect_game_server.h"
#include "support/every_table.h"
#include "support/heard.h"
#include "support/item_server.h"
#include "support/table_bundle.h"

// A player in the lobby of a game server that keeps what players own, with the sample tables.
class RequestTest : public ClientTest {
protected:
    void SetUp() override {
        static const TableBundle tables = [] {
            TableBundle bundle;
            for (const auto& [name, bytes] : TableSheets::Pack("content/tables")) bundle.Add(name, bytes);
            return bundle;
        }();
        tables.Load();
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
        ServerThread::Run([&] {
            world.Accounts.push_back(std::make_unique<GameAccount>());
            account = world.Accounts.back().get();
            account->uid = 1001;
            account->identity = player.m_UDID;
            account->name = "춤꾼";
            account->gender = 2;
            account->level = 7;
        });
        player.m_UID = account->uid;
        auto server = std::make_shared<ServerInfo>();
        server->UID = world.Servers.at(0).number;
        server->IP = world.Servers.at(0).address;
        server->Port = world.Servers.at(0).port;
        Scene::Create("flow").Add<NetScenario_ConnectGameServer>().Connect(server, nullptr, false);
        ASSERT_TRUE(PumpUntil([&] { return manager->m_isConnectGameServer; }));
        Pump(3);
    }

    void Own(const std::function<void(Belongings&)>& change) {
        ServerThread::Run([&] { change(items.Of(*account)); });
    }
    // A message that nobody asked for.
    void Tell(uint16_t type, const BodyWriter& body) { world.Game.SendAll(type, body); }
    static void Ask(USERINFO_TYPE type) { ItemManager::UpdateUserInfo(type, true, GAMEMODE::NONE); }
    static bool WaitForData() {
        return PumpUntil([] { return !ItemManager::m_isNowUpdating(); });
    }
    bool Fetch(std::initializer_list<USERINFO_TYPE> types) {
        for (USERINFO_TYPE type : types) Ask(type);
        return WaitForData();
    }
    static InventoryTable& Inventory() { return *ItemManager::Inventory(); }

    GameWorld world;
    ItemServer items{world};
    GameAccount* account = nullptr;
};
