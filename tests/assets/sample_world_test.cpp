/*
 * Looks up parts item 1302 in the sample world's tables and steps the bench until the item's asset
 * has arrived with a renderer in it.
 */
#include "support/sample_world.h"

#include <gtest/gtest.h>

#include "assets/asset_bundle_loader.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/stage/renderer.h"
#include "support/bench.h"

// Static, so that both lambdas reach it without a capture.
static bool s_hasShirt;

TEST(SampleWorld, BringsWhatItsTablesName) {
    Bench bench;
    SampleWorld world(bench);
    const PartsInfo* shirt = ItemManager::Item()->GetPartsItem(1302);
    ASSERT_TRUE(shirt);
    s_hasShirt = false;
    AssetBundleLoader& loader = *AssetBundleLoader::Inst();
    loader.LoadEncryptedAsset(shirt->ABInfo, loader.ID(), [](SceneObject* copy, int) {
        s_hasShirt = copy->GetInChildren<Renderer>(true) != nullptr;
    });
    EXPECT_TRUE(bench.StepUntil([] { return s_hasShirt; }));
}
