/*
 * Adds to the common bar what the lobby needs: the server's name, the ways into the shop, the
 * server list and two shop windows. A shop button first runs the base version, then stores the
 * wanted tab in Settings, where it outlasts the change of scene, and loads the shop.
 */
#include "lobby/menu/menu_bar_lobby.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/waiting/waits.h"
#include "core/widgets/slide_window.h"
#include "net/link/network_manager.h"
#include "platform/device/settings.h"
#include "platform/ui/label.h"
#include "shop/dealer/dealer_ui.h"
#include "shop/monthly/monthly_ui.h"

REFLECT(MenuBar_Lobby, MenuBar_Base, FIELDS(m_ServerName), METHODS(ToFamShop, ServerChange, OnDealerShop, OnThanksShop))

void MenuBar_Lobby::OnStart() {
    MenuBar_Base::OnStart();
    RefreshServerName();
}

void MenuBar_Lobby::RefreshServerName() {
    m_ServerName->SetText(NetworkManager::ServerName());
}

// ---- Into the shop

namespace {

// The numbers are what gets stored under "ShopState", Fam as 3 for example, so they must not be
// renumbered here alone.
enum class FirstShopTab { Shop = 0, Closet = 1, Fam = 3, Sale = 6 };

void LeaveForShop(FirstShopTab tab) {
    // Stored before LoadScene, so that the new scene can find it from its first moment.
    Settings::SetInt("ShopState", int(tab));
    if (tab == FirstShopTab::Closet) Settings::SetInt("IsInven", 1);
    SceneManager::Inst()->LoadScene(SCENE::SHOP, true, false);
}

}  // namespace

void MenuBar_Lobby::ShopButton() {
    MenuBar_Base::ShopButton();
    LeaveForShop(FirstShopTab::Shop);
}

void MenuBar_Lobby::ToFamShop() {
    MenuBar_Base::ShopButton();
    LeaveForShop(FirstShopTab::Fam);
}

void MenuBar_Lobby::ToSaleShop() {
    MenuBar_Base::ShopButton();
    LeaveForShop(FirstShopTab::Sale);
}

void MenuBar_Lobby::InvenButton() {
    MenuBar_Base::InvenButton();
    LeaveForShop(FirstShopTab::Closet);
}

// ---- Windows

void MenuBar_Lobby::ServerChange() {
    OpenServerList();
}

// Without fresh counts the list shows the last ones.
Routine MenuBar_Lobby::OpenServerList() {
    SlideWindow::AskFor(UITYPE::SERVER_LIST);
    // The spinner lasts as long as this local, through the wait and the loading of the screen.
    Busy busy = Busy::Spinner();
    Server::Inst()->RefreshServer();
    co_await Within(LONGEST_WAIT, [] { return !Server::Inst()->IsLoading(); });
    // Closed only now, because the player may have opened a menu during the wait.
    UIManager::Inst()->CloseSlideMenu();
    co_await LoadScreen(UITYPE::SERVER_LIST);
}

void MenuBar_Lobby::OnDealerShop() {
    // Shared with OnThanksShop: while either window is being opened, both buttons do nothing.
    if (m_coCreate.IsRunning()) return;
    m_coCreate = DealerUI::Open(*this);
}

void MenuBar_Lobby::OnThanksShop() {
    if (m_coCreate.IsRunning()) return;
    m_coCreate = MonthlyUI::Open(*this);
}
