/*
 * Shows the player's money in a short and a long layout and keeps the figures current. While the
 * component is enabled it listens to five money events; their handlers ignore the amount that
 * comes with the event and refill the labels from PlayerInfo. On creation the short layout is
 * chosen and the bonus help is hidden, while a routine fetches the help picture.
 */
#include "shop/wallet/wallet_view.h"

#include "avatar/model/player_info.h"
#include "core/tables/table_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(WalletView, Component, METHODS(ExtendOn, ExtendOff, OpenBonusCashHelp))

void WalletView::OnCreate() {
    // Comes first, since both help calls below use this reference.
    m_BonusCashHelp = Object().FindChild("BonusHelpTexture")->Get<TextureWidget>();
    OpenBonusCashHelp(true);
    LoadBonusCashHelp();
    ExtendOff();
}

// Nothing is heard while disabled, so the labels are refilled at once. Each Add needs its Remove
// in OnDisable.
void WalletView::OnEnable() {
    EventHub::OnChangeCash.Add(this, &WalletView::OnChangeMoney);
    EventHub::OnChangeSubCash.Add(this, &WalletView::OnChangeMoney);
    EventHub::OnChangeGameMoney.Add(this, &WalletView::OnChangeMoney);
    EventHub::OnChangeGold.Add(this, &WalletView::OnChangeCoins);
    EventHub::OnChangeMileage.Add(this, &WalletView::OnChangeCoins);
    UpdateCashInfo();
}

void WalletView::OnDisable() {
    EventHub::OnChangeCash.Remove(this, &WalletView::OnChangeMoney);
    EventHub::OnChangeSubCash.Remove(this, &WalletView::OnChangeMoney);
    EventHub::OnChangeGameMoney.Remove(this, &WalletView::OnChangeMoney);
    EventHub::OnChangeGold.Remove(this, &WalletView::OnChangeCoins);
    EventHub::OnChangeMileage.Remove(this, &WalletView::OnChangeCoins);
}

// Fills both layouts whichever is shown, so ShowLongWallet only has to switch between them. The
// paths must match the scene's object names, down to the spelling "Lebel".
void WalletView::UpdateCashInfo() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    const std::pair<const char*, int64_t> amounts[] = {
        {"Cash/CashLabel", player.TotalCash()},
        {"Cash/GameMoneyLabel", player.GameMoney()},
        {"ExtendCash/ExtendCashLabel", player.TotalCash()},
        {"ExtendCash/ExtendDefaultCashLebel", player.Cash()},
        {"ExtendCash/ExtendBonusCashLebel", player.SubCash()},
        {"ExtendCash/ExtendGameMoneyLabel", player.GameMoney()},
        {"ExtendCash/ExtendLuckyCoinLabel", player.Mileage()},
        {"ExtendCash/ExtendGoldLabel", player.Gold()},
    };
    for (auto [label, amount] : amounts) Object().FindChild(label)->Get<Label>()->SetText(Culture::Grouped(amount));
}

void WalletView::ShowLongWallet(bool isLong) {
    Object().FindChild("ExtendCash")->SetActive(isLong);
    Object().FindChild("Cash")->SetActive(!isLong);
}

Routine WalletView::LoadBonusCashHelp() {
    constexpr int HELP_PICTURE = 29;
    if (auto picture = TableManager::m_TextureTable.get(HELP_PICTURE))
        m_BonusCashHelp->SetTexture(co_await LoadPicture(picture));
}

// True hides the help whatever its state; false turns hidden into shown and shown into hidden.
void WalletView::OpenBonusCashHelp(bool isClose) {
    SceneObject& help = m_BonusCashHelp->Object();
    help.SetActive(!isClose && !help.IsSelfActive());
}
