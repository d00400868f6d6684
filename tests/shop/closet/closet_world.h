/*
 * Stocks a player's belongings, opens the closet from the shop and offers shortcuts for waiting,
 * finding parts of a cell and using things. The stock is in place before the constructor opens the
 * closet.
 */
#pragma once
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "shop/shop_world.h"

// A player in their closet, with the things that `fill` puts there.
class ClosetWorld : public ShopWorld {
public:
    explicit ClosetWorld(std::function<void(Local::Belongings&, int64_t)> fill)
        : ShopWorld(LobbyWorld::Options{
              .prepare = [fill](LobbyWorld& world) { fill(world.Own<Local::Belongings>(), world.servers.Now()); }}) {
        Open();
    }
    void Open() {
        Touch("InvenButton");
        WaitUntilReady();
    }
    void WaitUntilReady() {
        // A tap can be lost while the avatar loads or touch is closed, so both must be over.
        bench.StepUntil([&] { return !Avatar().IsLoading() && TouchCtrl::IsOpen(); });
    }
    Local::Belongings& Things() { return Own<Local::Belongings>(); }
    std::string Part(const std::string& item, const std::string& child) {
        return Cell(item).Object().Path() + "/" + child;
    }
    std::string TextOf(const std::string& what) { return bench.Get<Label>(what).Text(); }
    void Use(const std::string& item) {
        WaitUntilReady();
        Search("All", item);
        TouchCell(item);
    }
};
