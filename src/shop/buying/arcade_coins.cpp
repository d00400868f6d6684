/*
 * Offers the box of arcade coins for sale and, after a purchase, a message that leads to the
 * inventory. The shop scene learns where to open from two saved settings, so these are written
 * before it is loaded.
 */
#include "shop/buying/arcade_coins.h"

#include "app/game_define.h"
#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "platform/device/settings.h"
#include "room/state/waitingroom_state.h"
#include "shop/buying/buying_option_common.h"
#include "shop/scene/menu_bar_shop.h"
#include "shop/shop_state.h"

// The message outlives its scene, and a game may have begun meanwhile.
static void GotoInventory() {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    // Pressing OK does nothing during a game, or in a waiting room that doesn't allow the shop at
    // that moment.
    if (UIManager::IngamePlaying || (room && !room->CheckEnableShop())) return;
    MenuBar_Shop::InitNowGenger();
    Settings::SetInt("ShopState", int(NOWSHOPSTATE::INVEN));
    Settings::SetInt("IsInven", 1);
    SceneManager::Inst()->LoadScene(SCENE::SHOP, true, false);
}

Routine ArcadeCoins::Offer(Component&) {
    constexpr int BOX = GameDefine::ArcadeCoinPackageItemID;
    // Without a completed purchase it ends here, and no message appears.
    if (!co_await BuyingOptionCommon::Offer(TABLE_TYPE::GENERAL, BOX, {.isQuiet = true})) co_return;
    UIManager::Inst()->Popup_OK(TextEnum::GotoInventoryForPackage, &GotoInventory);
}
