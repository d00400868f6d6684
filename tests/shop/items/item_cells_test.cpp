/*
 * Feeds items to a small item list and reads back what its cells show. The fixture registers a
 * cell template and a list template that nests it, builds the list under a root and steps once.
 * From there each test calls SetItemInfo and looks at cells, pictures and marks through the scene.
 * Icons come some steps later, so a test either waits for one or checks at once that the old one
 * is gone.
 */
#include <gtest/gtest.h>

#include "assets/my_asset_bundle_manager.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "shop/items/item_list_wrap.h"
#include "shop/items/item_picture.h"
#include "shop/items/item_slot.h"
#include "support/bench.h"
#include "support/sample_world.h"

namespace {

constexpr int SHIRT = 1302, FACE = 1102;

// A list of two rows, whose cells show only what every cell has.
class ItemCells : public testing::Test {
protected:
    ItemCells() {
        Scene::Create("Downloads").Add<MyAssetBundleManager>();
        // Both templates have to be registered before Create, as the list takes its cells from
        // "test/cell" by name. Three rows of four make twelve cells; the view is 400 high and the
        // rows are 200 apart, so two rows fit in it.
        Templates::AddText("test/cell", R"({"name": "Cell", "components": [
            {"type": "ItemSlot", "ItemName": "Name", "picture": "/", "DownIcon": "Down"},
            {"type": "ItemPicture", "icon": "Icon", "plainGround": "bare"}], "children": [
            {"name": "Icon", "components": [{"type": "TextureWidget"}, {"type": "TextureAsset"}]},
            {"name": "Name", "components": [{"type": "MoveLabel"}], "children": [{"name": "Text", "components": [{"type": "Label"}]}]},
            {"name": "Down", "components": [{"type": "Sprite"}, {"type": "ItemDownIcon"}]}]})");
        Templates::AddText("test/items", R"({"name": "List", "components": [
            {"type": "Panel", "clipping": "Clip", "clip": [0, 0, 800, 400]}, {"type": "ScrollView"}], "children": [
            {"name": "Rows", "position": [0, 100], "components": [{"type": "ItemListWrap", "itemSize": 200}], "children": [
              {"name": "Row", "repeat": 3, "step": [0, -200], "components": [{"type": "ItemSlotContainer"}, {"type": "Widget"}],
               "children": [{"template": "test/cell", "repeat": 4, "step": [200, 0]}]}]}]})");
        list = Templates::Create("test/items", &Root::Create("Root", "LowerUI", 10).Object());
        wrap = list->GetInChildren<ItemListWrap>();
        bench.Step();
    }
    ItemListWrap::Items Entries(TABLE_TYPE type, std::initializer_list<int> ids) {
        ItemListWrap::Items items;
        for (int id : ids) items.push_back(std::make_shared<ItemTableClass>(type, id));
        return items;
    }
    std::vector<Ref<ItemSlot>> Cells() { return list->GetAllInChildren<ItemSlot>(); }
    TextureWidget& Picture(ItemSlot& cell) { return *cell.Object().FindChild("Icon")->Get<TextureWidget>(); }

    // The order matters: world is built from bench, and both must exist before the constructor's
    // body fills the scene.
    Bench bench;
    SampleWorld world{bench};
    Ref<SceneObject> list;
    Ref<ItemListWrap> wrap;
};

}  // namespace

TEST_F(ItemCells, ARowHidesTheCellsThatAreLeftOver) {
    EXPECT_TRUE(Cells().empty());
    wrap->SetItemInfo(Entries(TABLE_TYPE::PARTS, {1302, 1303, 1304, 1202, 1203, 1204}));
    EXPECT_EQ(Cells().size(), 6u);
    // Six items took a row of four and two cells of the next; three need only part of the first
    // row.
    wrap->SetItemInfo(Entries(TABLE_TYPE::PARTS, {1302, 1303, 1304}));
    EXPECT_EQ(Cells().size(), 3u);
    EXPECT_EQ(Cells()[2]->GetItem()->ID, 1304);
}

TEST_F(ItemCells, AnItemWithoutAnIconDoesNotKeepTheLastOnes) {
    wrap->SetItemInfo(Entries(TABLE_TYPE::PARTS, {SHIRT}));
    ItemSlot& cell = *Cells()[0];
    ASSERT_TRUE(bench.StepUntil([&] { return Picture(cell).MainTexture() != nullptr; }));
    auto shirt = Picture(cell).MainTexture();
    EXPECT_EQ(Picture(cell).Width(), 145);
    // No step follows, so a picture that was dropped and loaded anew would be seen as null here.
    wrap->DataUpdate();
    EXPECT_EQ(Picture(cell).MainTexture(), shirt) << "the same item's picture doesn't blink";

    ItemManager::Item()->GetPartsItem(1303)->IconABInfo = ItemTable::IconAddress("x");
    ItemManager::Item()->GetPartsItem(1303)->IsSmallSizeIcon = true;
    wrap->SetItemInfo(Entries(TABLE_TYPE::PARTS, {1303}));
    // Nothing is stepped since the change: the shirt's picture has to go at once, not when another
    // arrives. The small icon flag makes the width 85 instead of 145.
    EXPECT_EQ(Picture(cell).MainTexture(), nullptr);
    EXPECT_EQ(Picture(cell).Width(), 85);
    wrap->SetItemInfo(Entries(TABLE_TYPE::PARTS, {987654}));
    EXPECT_EQ(cell.Info(), nullptr);
    EXPECT_EQ(cell.Object().FindChild("Name")->GetInChildren<Label>()->Text(), "");
}

TEST_F(ItemCells, AFaceIsReadWhenAllOfItsPicturesHaveCome) {
    wrap->SetItemInfo(Entries(TABLE_TYPE::PARTS, {FACE}));
    ItemSlot& cell = *Cells()[0];
    Sprite& mark = *cell.Object().FindChild("Down")->Get<Sprite>();
    std::vector<std::shared_ptr<ABInfo>> missing;
    MyAssetBundleManager::Inst()->CheckDownload_Face(*ItemManager::Item()->GetPartsItem(FACE), missing);
    // With two or more pictures outstanding, the loop sees the mark while some have come and
    // others haven't; a single one would prove nothing about waiting for the last.
    ASSERT_GE(missing.size(), 2u);
    EXPECT_EQ(mark.SpriteName(), "item_slot_down_down01");
    for (const auto& picture : missing) {
        EXPECT_EQ(mark.SpriteName(), "item_slot_down_down01");
        MyAssetBundleManager::Inst()->LoadedAssetbundle(picture);
    }
    EXPECT_EQ(mark.SpriteName(), "item_slot_down_end01");
    bench.StepSeconds(4);
    EXPECT_EQ(mark.Alpha(), 0);
}
