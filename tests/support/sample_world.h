#pragma once
#include "server/content/file_server.h"

class Bench;

// The whole sample world of content/, which the build packs once for all tests, on a device that is up to date with it:
// every table is loaded, and AssetBundleLoader brings whatever they name. It makes the event hub, the player's info,
// the server's addresses, the table manager and the item manager; there is no interface and no game server.
//
//     Bench bench;
//     SampleWorld world(bench);
//     AssetBundleLoader::Inst()->LoadEncryptedAsset(ItemManager::Item()->GetPartsItem(1302)->ABInfo, ...);
//     bench.StepUntil([&] { return model; });
class SampleWorld {
public:
    explicit SampleWorld(Bench& bench);
    ~SampleWorld();

    // What a content server serves. Tests only read it.
    static std::string Folder();
    // The tables alone, for tests without a bench. ClearTables (every_table.h) takes them away.
    static void LoadTables();

    FileServer content{Folder()};
};
