#pragma once
#include "lobby/menu/menu_bar_base.h"

class Label;

// The lobby's menu bar: it also names the game server, changes it, and leads into the shop.
class MenuBar_Lobby : public MenuBar_Base {
    COMPONENT(MenuBar_Lobby)
public:
    void OnStart() override;
    void ShopButton() override;
    void InvenButton() override;
    void ToFamShop();
    void ToSaleShop();
    void ServerChange();
    void OnDealerShop();
    void OnThanksShop();

    void RefreshServerName();
    void RefreshImage() { RefreshNotifySprite(); }

private:
    Routine OpenServerList();

    Ref<Label> m_ServerName;
    Routine m_coCreate;  // the dealer's or the thanks shop's opening
};
