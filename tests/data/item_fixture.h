/*
 * Gives item tests a clean engine, a fixed clock and helpers to fill the catalogue, start the
 * service and own items. Tables and services are reached through static members, so each test
 * clears them at both ends. Rows are added first, Start then brings up ItemManager, and Own works
 * only after that because it needs the inventory.
 */
#pragma once
#include <gtest/gtest.h>

#include "data/catalogue/item_table.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "platform/scene/frame_loop.h"
#include "room/room_records.h"
#include "support/every_table.h"
#include "support/local_clock.h"

// A small catalogue that a test fills before it starts the item service.
class ItemTest : public testing::Test {
protected:
    using Reader = BinaryDataReader;

    // Clears before the test as well, in case something other than an ItemTest ran earlier. The
    // clock stands at noon on 15 June 2024, so comparisons with dates don't depend on the day of
    // the run.
    ItemTest() {
        Engine::Clear();
        UseLocalClock(DateTime(2024, 6, 15, 12));
        ClearTables();
    }
    ~ItemTest() override {
        Engine::Clear();
        ClearTables();
    }

    // Adds a row, with changes that the test makes to it.
    template <class T>
    static T& Add(OrderedMap<int, std::shared_ptr<T>>& table, int id, std::function<void(T&)> change = nullptr) {
        // Callers that pass a lambda must name T, as in Add<GeneralInfo>, because T can't be
        // deduced from a lambda. An id that is there already gets the new row in place of the old
        // one.
        auto row = std::make_shared<T>();
        row->ID = id;
        if (change) change(*row);
        table[id] = row;
        return *row;
    }
    static PartsInfo& AddPart(int id, PARTS_TYPE type, GENDER gender,
                              ITEM_CONDITION condition = ITEM_CONDITION::DEFAULT, FIGURE figure = FIGURE::M1) {
        return Add<PartsInfo>(Reader::dicPartsInfo, id, [&](PartsInfo& part) {
            part.Type = type;
            part.Gender = gender;
            part.Condition = condition;
            part.Figure = figure;
        });
    }
    static AccessoryInfo& AddAccessory(int id, ACCESSORY_TYPE type, GENDER gender = GENDER::NONE) {
        return Add<AccessoryInfo>(Reader::dicAccInfos, id, [&](AccessoryInfo& accessory) {
            accessory.Type = type;
            accessory.Gender = gender;
        });
    }

    ItemTable& Start() {
        // Init is called by hand, since no frame runs here that could do it.
        Scene::Create("ItemManager").Add<ItemManager>().Init();
        return *ItemManager::Item();
    }

    static std::shared_ptr<ItemTableClass> Own(TABLE_TYPE type, int id, int slot, bool isUsed = false,
                                               const std::string& expiration = ItemTableClass::Unlimited) {
        // The expiration is set before AddInven, so the inventory sees the finished entry. The
        // same entry is returned, and tests change it further while it is owned.
        auto item = std::make_shared<ItemTableClass>(type, id, isUsed ? 1 : 0);
        item->Expiration = expiration;
        ItemManager::Inventory()->AddInven(item, slot);
        return item;
    }

    static std::vector<int> Ids(const std::vector<std::shared_ptr<ItemTableClass>>& list) {
        std::vector<int> ids;
        for (const auto& item : list) ids.push_back(item->ID);
        return ids;
    }
    using IdList = std::vector<int>;
};
