#pragma once
#include "platform/scene/scene_object.h"

class TextureWidget;

// The player's wallet: a short one, which unfolds into a long one, with a picture that explains bonus cash. The part is
// shop/wallet/wallet.
class WalletView : public Component {
    COMPONENT(WalletView)
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    void UpdateCashInfo();
    void ExtendOn() { ShowLongWallet(true); }
    void ExtendOff() { ShowLongWallet(false); }
    void OpenBonusCashHelp(bool isClose);  // else it is shown and hidden in turn

private:
    void ShowLongWallet(bool isLong);
    Routine LoadBonusCashHelp();
    void OnChangeMoney(int) { UpdateCashInfo(); }
    void OnChangeCoins(uint32_t) { UpdateCashInfo(); }

    Ref<TextureWidget> m_BonusCashHelp;
};
