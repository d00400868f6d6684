#pragma once
#include "app/scene_manager.h"
#include "avatar/wardrobe/preview.h"
#include "core/screens/touch_ctrl.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "shop/catalogue/shop_ui.h"
#include "shop/items/item_list_wrap.h"
#include "shop/items/item_slot.h"
#include "support/room_world.h"

// Waits until the shop's scene takes touches.
inline void WaitForShop(LoginWorld& world) {
    world.bench.StepUntil(
        [&] {
            return SceneManager::NowScene() == SCENE::SHOP && !SceneManager::Inst()->Loading() && TouchCtrl::IsOpen() &&
                   !world.bench.Shows("LoadingScene");
        },
        60);
}

// A player who has gone into the shop by the lobby's button.
class ShopWorld : public LobbyWorld {
public:
    ShopWorld() : ShopWorld(Options()) {}
    // With opensBoxesInPreview off, boxes open in windows of their own.
    explicit ShopWorld(const Options& options, const std::string& door = "Shop", bool opensBoxesInPreview = true)
        : LobbyWorld(options) {
        Touch(door);
        bench.StepUntil([] { return bool(Scene::FindFirst<ShopUI>(true)); });
        Scene::FindFirst<ShopUI>(true)->LoadBoxPreview = opensBoxesInPreview;
        WaitForShop(*this);
    }
    Preview& Avatar() { return *Scene::Find("Shop_Char")->Get<Preview>(); }

    // The names in the list that shows, from the top on.
    std::vector<std::string> Listed() {
        std::vector<std::string> names;
        for (const auto& item : Scene::FindFirst<ItemListWrap>()->GetItems())
            names.push_back(ItemManager::Item()->GetItemInfo(item->TableType, item->ID)->ItemName);
        return names;
    }
    // Lists what one kind has with this in its name.
    void Search(const std::string& kind, const std::string& name) {
        ScrollToKind(kind);
        Search("LeftMenu", kind, name);
    }
    void Search(const std::string& menu, const std::string& kind, const std::string& name) {
        Touch(menu + "/View/Rows/" + kind);
        bench.Touch("Tools/Search");
        for (int i = 0; i < 30; ++i) bench.PressKey(Key::Backspace);
        bench.Type(name);
        bench.Step(20);
    }
    void ScrollToKind(const std::string& kind) {
        constexpr float MIDDLE = 320, REACH = 230;
        float menu = bench.PlaceOf("LeftMenu").x;
        for (int drags = 0; drags < 10; ++drags) {
            float away = MIDDLE - bench.PlaceOf("LeftMenu/View/Rows/" + kind).y;
            if (std::abs(away) < REACH + 50) return;
            bench.Drag({menu, MIDDLE}, {menu, MIDDLE + std::clamp(away, -REACH, REACH)});
            bench.StepSeconds(1);
        }
    }
    // One of its cells that are in view. Throws when there is none.
    ItemSlot& Cell(const std::string& name) {
        for (Ref<ItemSlot> cell : Scene::FindAll<ItemSlot>())
            if (cell->Info() && cell->Info()->ItemName == name) return *cell;
        throw Error("no cell shows " + name);
    }
    void TouchCell(const std::string& name) {
        bench.Step(4);  // a list that starts anew is out of sight first
        bench.Touch(Cell(name).Object().Path() + "/Icon");
    }
    bool Wears(int part) {
        bench.StepUntil([&] { return !Avatar().IsLoading() && TouchCtrl::IsOpen(); });
        return Avatar().IsUsed(*ItemManager::Item()->GetEquipInfo(TABLE_TYPE::PARTS, part));
    }
};
