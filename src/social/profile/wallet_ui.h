#pragma once
#include "net/request/reply.h"
#include "platform/scene/scene_object.h"

class NetComponent_Dealer;

// The wallet tab of the player's own card: the coins of the special shops, each with a way to where it is spent.
class Wallet_UI : public Component {
    COMPONENT(Wallet_UI)
public:
    void OnCreate() override;
    void Init();  // the tab is opened

    void Click_DealerShop();
    void Click_ThanksShop();
    void Click_NpcShop();
    void Click_WhaleShop();
    void Click_ArcadeShop();
    void Click_PetShop();

private:
    void AddRows();
    void ShowAmounts(int = 0);
    void OpenMonthlyShop(TextEnum closed);

    Ref<SceneObject> m_Res;             // the row that is copied for each coin
    std::vector<std::string> m_sIndex;  // the coins' keys, from the top
    std::map<std::string, Ref<SceneObject>> m_dic;
    std::shared_ptr<NetComponent_Dealer> netDealer;
    Reply m_dealersHours;
};
